// What makes the hero himself better, for diamonds.
#pragma once

#include "game/Screens/ScreenWorkshop/TabBox.h"

class TabUpgrades : public TabBox {
public:
    TabUpgrades();
};
