#include "game/Screens/ScreenWorkshop/TabUpgrades.h"

#include "game/Configs/UpgradableConfig.h"

namespace {
constexpr double kUpgradeStep = 73;
}

TabUpgrades::TabUpgrades() {
    double middle = -kUpgradeStep;
    for (const std::string_view upgradable :
         {kUpgradableEnergyAmount, kUpgradableEnergyTime, kUpgradableLife}) {
        cells_.push_back(&box.add<ListCellUpgradable>(upgradable));
        cells_.back()->y = middle;
        middle += kUpgradeStep;
    }
}

void TabUpgrades::onStart() {
    for (ListCellUpgradable* cell : cells_) cell->start();
}

void TabUpgrades::onStop() {
    for (ListCellUpgradable* cell : cells_) cell->stop();
}
