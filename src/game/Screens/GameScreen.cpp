#include "game/Screens/GameScreen.h"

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
