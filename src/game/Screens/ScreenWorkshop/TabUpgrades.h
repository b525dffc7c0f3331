// What makes the hero himself better, for diamonds.
#pragma once

#include <vector>

#include "game/Screens/ScreenWorkshop/ListCellUpgradable.h"
#include "game/Screens/ScreenWorkshop/TabBox.h"

class TabUpgrades : public TabBox {
public:
    TabUpgrades();

private:
    void onStart() override;
    void onStop() override;

    std::vector<ListCellUpgradable*> cells_;
};
