// An upgrade of the hero: its level, its description, and the price of the next level.
#pragma once

#include "game/Configs/UpgradableConfig.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/DiscreteIndicator.h"

class ListCellUpgradable : public Group {
public:
    explicit ListCellUpgradable(std::string_view upgradable);

private:
    void update();
    void buy();

    ZBUpgradable<UpgradeLevelInfo> upgradable_;
    StyledText* description_;
    DiscreteIndicator* bullets_;
    Group* offer_;  // hidden at the highest level
    ButtonWidget* buyButton_;
    Subscription upgradeSubscription_;
};
