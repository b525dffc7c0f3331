#include "game/Screens/ScreenGame2/Hud2.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Clock.h"
#include "platform/Screen.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/motion/UtilsTransitions.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

using namespace GeneralStylesheet;
using Phase = Game2NotificationInfo::Phase;

constexpr double kPopTime = 300;    // ms to enlarge the counter after a find, and the same to shrink it
constexpr double kHintDelay = 500;  // ms between two hints, so that a double tap uses only one

}  // namespace

Hud2::Hud2(Game2& game) : PlayerHud(game.grid().pickups()), game_(game), site_(game.site()) {
    const Rect& screen = Screen::geometry().visible;
    auto& overlay = add<Image>({.image = hudImageSheet, .frame = "lowlife_overlay"});
    overlay.moveTo(screen.center());
    overlay.setWidth(screen.width);
    overlay.setHeight(screen.height);
    overlay.blend = Blend::kAdditive;
    overlay.visible = false;
    lowLifeOverlay_ = &overlay;

    addDigSiteInfo();
    addConsumables(game);
    addMeters();
    addExitButton();
    addWorkshopButton();
    if (LifeManager::isLifeLow()) startPotionAnimation();
    updateConsumables();
    listen();
}

void Hud2::addDigSiteInfo() {
    digSiteInfo_ = &addPlate(site_.configuration().digSiteName);
    findings_ = &digSiteInfo_->add<FoundCount>({.icon = "icon_findings",
                                                .style = GeneralStylesheet::text::LevelItemInfo,
                                                .countPosition = {14, 0},
                                                .gap = 11});
    findings_->x = 71;
    updateFindings();
}

void Hud2::updateFindings() {
    const SpecialCollectibles& found = site_.configuration().specialCollectibles;
    findings_->show(found.collected(), found.total());
}

void Hud2::addConsumables(Game2& game) {
    constexpr double kGap = 50;
    consumableHolder_ = &add<Group>();
    consumableHolder_->blockTouches();
    hideDuringDialogue(*consumableHolder_);
    consumableHolder_->moveTo(Screen::fromBottomRight(28, 134));
    consumableHolder_->add<Image>({.image = hudImageSheet, .frame = "holder_consum"});
    potionButton_ = &consumableHolder_->add<ConsumableButton>(
        {.credit = kCreditPotion, .framePrefix = "cons_health", .onUse = [&game] { game.usePotion(); }});
    potionButton_->y = -kGap;
    bombButton_ = &consumableHolder_->add<ConsumableButton>({.credit = kCreditBomb,
                                                             .framePrefix = "cons_bomb",
                                                             .activeImage = "cons_bomb_cancel",
                                                             .onUse = [&game] { game.showBombCursor(); },
                                                             .onCancel = [&game] { game.hideBombCursor(); }});
    hintButton_ = &consumableHolder_->add<ConsumableButton>(
        {.credit = kCreditHints, .framePrefix = "cons_eye", .onUse = [this, &game] {
             // A fight may have started while the player was holding the button.
             if (game.isLocked() || Clock::frameTimestamp() < nextHintTime_) return;
             nextHintTime_ = Clock::frameTimestamp() + kHintDelay;
             ZBNotification::announce(kHintUsedNotification);
             game.useHint();
         }});
    hintButton_->y = kGap;
}

void Hud2::addExitButton() {
    const auto buttonStyle = [](const char* normal, const char* pressed) {
        return ButtonStyle{.look = ButtonStyle::Frames{hudImageSheet, normal, pressed}};
    };
    exitButton_ = &add<StateButton<Exit>>(
        {.states = {{Exit::kUnlocked,
                     {.style = buttonStyle("bt_exitsite_notpressed", "bt_exitsite_pressed"),
                      .name = "btExit",
                      .onRelease =
                          [] {
                              ZBAudio::playSound(kSFXButtonOut);
                              ZBNotification::announce(kGoToContinentNotification);
                          }}},
                    {Exit::kLocked, {.style = buttonStyle("bt_exitsite_off", "bt_exitsite_off")}}},
         .position = Screen::fromBottomLeft(28, 28)});
    hideDuringDialogue(*exitButton_);
}

void Hud2::listen() {
    subscriptions_.push_back(
        ZBNotification::listen(kGame2Notification, [this](auto& event) { handle(event); }));
    subscriptions_.push_back(
        ZBNotification::listen(kLifeManagerNotication, [this](auto& life) { handle(life); }));
    for (const std::string_view credit : {kCreditPotion, kCreditBomb, kCreditHints})
        subscriptions_.push_back(
            ZBNotification::listenFor(kCreditChanged, credit, [this](auto&) { updateConsumables(); }));
}

void Hud2::handle(const Game2NotificationInfo& event) {
    switch (event.phase) {
        case Phase::kUsedHint: ZBAudio::playSound(kSFXUseHint); break;
        case Phase::kUsedPotion: ZBAudio::playSound(kSFXUsePotion); break;
        case Phase::kUsedBomb: ZBAudio::playSound(kSFXBombExplosion); break;
        case Phase::kSpecialCollectibleCollected:
            updateFindings();
            pop(*findings_, kPopTime);
            break;
        case Phase::kChestDestroyed: break;
    }
    updateConsumables();
}

void Hud2::updateConsumables() {
    const SpecialCollectibles& found = site_.configuration().specialCollectibles;
    hintButton_->update(found.collected() < found.total());
    potionButton_->update(!LifeManager::isLifeMaxed());
    bombButton_->update(true, game_.hasBombCursor());
}

void Hud2::handle(const LifeNotificationInfo& life) {
    potionButton_->update(!LifeManager::isLifeMaxed());
    const bool isLow = LifeManager::isLifeLow();
    if (isLow == lowLifeOverlay_->visible) return;
    if (!isLow) return stopPotionAnimation();
    if (!ZBSettings::read<bool>(kSettingLowLifeAlertShown)) {
        ZBSettings::write(kSettingLowLifeAlertShown, true);
        if (life.lifeAmount > 0)
            ZBNotification::announce(
                kShowDialoguePopupNotification,
                {{"Deze", "Diru, be careful! You're almost out of health!\nUse a potion!"}});
    }
    startPotionAnimation();
}

void Hud2::startPotionAnimation() {
    lowLifeOverlay_->visible = true;
    UtilsTransitions::fadeLoop(tweens_, *lowLifeOverlay_, "lowLifeOverlayAnimation",
                               {.time = 300, .initialAlpha = 0, .loops = Tween::kForever});
    UtilsTransitions::scaleLoop(tweens_, *potionButton_, "potionAnimation",
                                {.time = 200, .xScale = 1.1, .yScale = 1.1, .loops = Tween::kForever});
}

void Hud2::stopPotionAnimation() {
    tweens_.cancel("lowLifeOverlayAnimation");
    lowLifeOverlay_->visible = false;
    tweens_.start("potionAnimation", Tween::to(*potionButton_, {.xScale = 1, .yScale = 1, .time = 200}));
}

void Hud2::backButtonEvent() {
    if (exitButton_->visible && exitButton_->currentState() == Exit::kUnlocked) {
        ZBAudio::playSound(kSFXButtonOut);
        ZBNotification::announce(kGoToContinentNotification);
    } else {
        ZBBackKeyListeners::confirmExitApp();
    }
}
