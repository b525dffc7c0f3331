#include "game/Screens/GameScreen.h"

#include <fmt/format.h>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupShop.h"
#include "game/Widgets/Requests.h"

void GameScreen::onEnter() {
    EnergyManager::startAutoUpdate();
    ZBAudio::loadSound(kSFXButtonBuy);
    listen(kShowShopPopupNotification,
           [this](std::string_view credit) { popups.pushContentAndStart<PopupShop>(credit); });
    ZBScreen::onEnter();
}

void GameScreen::onExit() {
    ZBScreen::onExit();
    EnergyManager::stopAutoUpdate();
}

std::string GameScreen::path() const { return fmt::format("Screens.{0}.{0}", name); }
