// The energy bar of the HUD. A thin bar below it shows the time until the next unit of energy.
#pragma once

#include "game/Player/EnergyManager.h"
#include "zblibrary/screens/ZBGameObject.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/LoadingBar.h"

class EnergyMeter : public Group, public ZBGameObject {
public:
    struct Params {
        Point position;
    };
    explicit EnergyMeter(const Params& params);

    const Node& icon() const { return icon_; }
    ButtonWidget& iapButton() { return iapButton_; }

    std::string_view kind() const override { return "energy meter"; }

private:
    void onStart() override;
    void show(const EnergyNotificationInfo& energy, bool animated);

    LoadingBar& recoverBar_;
    LoadingBar& bar_;
    StyledText& label_;
    Image& icon_;
    ButtonWidget& iapButton_;
    int maximum_ = 0;
};
