#include "game/Screens/ScreenWorkshop/TabUpgrades.h"

#include "game/Screens/ScreenWorkshop/ListCellUpgradable.h"

namespace {
constexpr double kUpgradeStep = 73;
}

TabUpgrades::TabUpgrades() {
    double cellY = -kUpgradeStep;
    for (const std::string_view upgradable :
         {kUpgradableEnergyAmount, kUpgradableEnergyTime, kUpgradableLife}) {
        panel.add<ListCellUpgradable>(upgradable).y = cellY;
        cellY += kUpgradeStep;
    }
}
