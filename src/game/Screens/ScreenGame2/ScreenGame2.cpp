#include "game/Screens/ScreenGame2/ScreenGame2.h"

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/RewardPopups.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Widgets/UtilsAudio.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/life/ZBTouchLocker.h"
#include "zblibrary/stores/ZBCredits.h"

namespace {

constexpr double kDeathFade = 1000;  // ms

void announceWallet() {
    ZBNotification::notify(kUpdateDiamondsAmount);
    ZBNotification::notify(kUpdateCoinsAmount);
    ZBNotification::notify(kUpdateConsumablesAmount);
}

}  // namespace

ScreenGame2::ScreenGame2(const Params& params) {
    name = "ScreenGame2";
    ZBAudio::loadSoundGroup(kGame2BGMGroup);
    game_ = &content_.add<Game2>({.screen = *this, .onCollected = [this](Collectible& pickup, bool animated) {
                                      const int blueprint = pickup.item.blueprint;
                                      hud_->collect(pickup, animated);
                                      if (blueprint > 0)
                                          contentStack_.pushContentAndStart<PopupBlueprint>(blueprint);
                                  }});
    hud_ = &content_.add<Hud2>(*game_);
    contentStack_.start();
    ZBNotification::notify(kDigSiteCreatedNotification, this);
    content_.visible = false;
    contentStack_.pushContentAndStart<ContentFade>({.initialAlpha = 1,
                                                    .onFadeIn = [this] { content_.visible = true; },
                                                    .fadeOutTime = params.fadeOutTime,
                                                    .color = params.fadeColor});
}

void ScreenGame2::onEnter() {
    PlayingScreen::onEnter();
    listen();
    ZBNotification::notify(kDigSiteEnterNotification, this);

    ZBAudio::stopGroup(kGameBGMGroup);
    UtilsAudio::playMusic(game_->site().configuration().isRuin() ? kBGMRuin : kBGMDigSite);
    ZBAnalytics::setScreenName(ContinentLevelsManager::getCurrentDigSite().configurationFilePath());
}

void ScreenGame2::listen() {
    on(kGoToContinentNotification,
       [this] { leaveWithPickupsFor([] { return std::make_unique<ScreenGame>(); }); });
    on(kGoToWorkshopNotification, [this](std::optional<WorkshopTab> tab) {
        leaveWithPickupsFor([tab] {
            return std::make_unique<ScreenWorkshop>(
                ScreenWorkshop::Params{.backToScreen = [] { return std::make_unique<ScreenGame2>(); },
                                       .initialTab = tab.value_or(WorkshopTab::kEquip)});
        });
    });
    on(kReviveManagerNotication, [this](const ReviveNotificationInfo& revive) {
        if (revive.phase == ReviveNotificationInfo::Phase::kDied) die();
    });
    on(kExperienceManagerNotication, [this](const ExperienceNotificationInfo& experience) {
        if (experience.initialLevel < experience.finalLevel) levelUp();
    });
    on(kGame2Notification, [this](const Game2NotificationInfo& event) {
        if (event.phase == Game2NotificationInfo::Phase::kChestDestroyed) openChest(event.chestContent);
    });
}

void ScreenGame2::onBackKey() {
    if (!game_->isLocked()) hud_->backButtonEvent();
}

// Whoever leaves takes along what still lies about.
void ScreenGame2::save() {
    game_->grid().collectAllCollectibles();
    game_->save();
}

void ScreenGame2::close() { game_->save(); }

// A blueprint among the last pickups is shown first; the player then asks again.
void ScreenGame2::leaveWithPickupsFor(Scenes::Maker next) {
    game_->grid().collectAllCollectibles();
    if (contentStack_.isEmpty()) leaveFor(std::move(next));
}

void ScreenGame2::die() {
    ZBTouchLocker::lockGlobalTouch(*this, 8);
    ZBAudio::playSound(kSFXPlayerDie);
    game_->grid().collectAllCollectibles();
    ZBNotification::notify(kDeactivateMultitouchNotification);
    ContentFade::leave(
        contentStack_, content_, [] { Scenes::goTo<ScreenRevive>(); }, kDeathFade);
    ZBAnalytics::sendEventHit("InGame", "hero died", {}, ExperienceManager::getCurrentLevel());
}

void ScreenGame2::levelUp() {
    const int level = ExperienceManager::getCurrentLevel();
    const CreditEntry reward = levelReward(level);
    ZBCredits::addCredits(reward.name, reward.quantity);
    announceWallet();
    ZBAudio::playSound(kSFXLevelUp);
    RewardPopups::showLevelUp(contentStack_, level, reward);
}

void ScreenGame2::openChest(const std::string& content) {
    announceWallet();
    if (const ChestReward* reward = chestReward(content))
        RewardPopups::showChest(contentStack_, *reward,
                                [content] { ZBNotification::notify(kChestFoundNotification, content); });
}
