#include "game/Screens/GameScreen.h"

#include <fmt/format.h>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupShop.h"
#include "game/Widgets/Requests.h"
#include "platform/Dialog.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/life/ZBTouchLocker.h"

void GameScreen::onEnter() {
    EnergyManager::startAutoUpdate();
    ZBAudio::loadSound(kSFXButtonBuy);
    listen(kShowShopPopupNotification,
           [this](std::string_view credit) { popups.pushContentAndStart<PopupShop>(credit); });
    listen(kNotificationDidBuy, [this](auto&) { rest(); });
    ZBScreen::onEnter();
}

void GameScreen::onExit() {
    ZBScreen::onExit();
    EnergyManager::stopAutoUpdate();
}

void GameScreen::rest() {
    if (popups.isEmpty()) return;
    ZBTouchLocker::lockGlobalTouch(lockLayer_);
    timers.start("rest", {.duration = Dialog::kReadingTime,
                          .onTick = [this] { ZBTouchLocker::unlockTouch(lockLayer_); }});
}

std::string GameScreen::path() const { return fmt::format("Screens.{0}.{0}", name); }
