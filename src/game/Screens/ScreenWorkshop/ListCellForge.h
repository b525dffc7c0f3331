// A blueprint in the forge: the materials that it needs, its progress, and the button for the next step.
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

    // Call this when the player's materials or level may have changed.
    void updateStatus();

    // For the tutorial: stops the forging and shows `timeLeft` seconds as the remaining time, until the
    // player pays a diamond to finish the item.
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
    Group& statusGroup_;  // everything that depends on the status
    Node* button_ = nullptr;
    CraftMeter* meter_ = nullptr;
    double craftTapTime_ = -1e9;  // time of the last tap on "Craft"; ms, frame clock
    bool isClaimed_ = false;
};
