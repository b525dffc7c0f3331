// The upgrades tab: improves the hero's energy and life for diamonds.
#pragma once

#include "game/Screens/ScreenWorkshop/TabBox.h"

class TabUpgrades : public TabBox {
public:
    TabUpgrades();
};
