// One of the player's improvements: its level, what the next one brings, and what it costs.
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
    Group* offer_;  // while there is a next level
    ButtonWidget* buyButton_;
    Subscription upgradeSubscription_;
};
