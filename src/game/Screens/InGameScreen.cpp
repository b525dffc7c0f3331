#include "game/Screens/InGameScreen.h"

#include <fmt/format.h>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupShop.h"
#include "game/Widgets/ScreenRequests.h"

void InGameScreen::onEnter() {
    EnergyManager::startAutoUpdate();
    ZBAudio::loadSound(kSFXButtonBuy);
    listen(kShowShopPopupNotification,
           [this](std::string_view credit) { popups.pushContentAndStart<PopupShop>(credit); });
    ZBScreen::onEnter();
}

void InGameScreen::onExit() {
    ZBScreen::onExit();
    EnergyManager::stopAutoUpdate();
}

std::string InGameScreen::path() const { return fmt::format("Screens.{0}.{0}", name); }
