// A blueprint in the forge: what it needs, how far it is, and the button for the next step.
#pragma once

#include "game/Forge/Forge.h"
#include "game/Screens/ScreenWorkshop/CraftMeter.h"
#include "platform/Callback.h"
#include "zblibrary/screens/ZBGameObject.h"

class ListCellForge : public Group, public ZBGameObject {
public:
    struct Params {
        Blueprint blueprint;
        ZBRealWorldClocks& clocks;
        Callback<void(ListCellForge&)> onUsedUp;
    };
    explicit ListCellForge(Params params);

    const Blueprint& blueprint() const { return params_.blueprint; }

    // Due when materials or levels may have changed.
    void updateStatus();

    // For the tutorial: the craft waits, with that many seconds left, for a diamond.
    void pauseCraft(double timeLeft);
    void updateToReady() { show(Forge::Status::kReady); }

    const Node& button() const { return *button_; }

    Rect box() const override { return {-144, -37, 288, 74}; }

private:
    void onStart() override;
    void show(Forge::Status status);
    void addButton();
    void addDescription();
    void addMaterials();

    void craft();
    void hurry();
    void claim();

    Params params_;
    Forge::Status status_;
    Group& statusGroup_;  // all that changes with it
    Node* button_ = nullptr;
    CraftMeter* meter_ = nullptr;
    double craftTapTime_ = -1e9;  // when "Craft" was pressed; ms, frame clock
    bool isClaimed_ = false;
};
