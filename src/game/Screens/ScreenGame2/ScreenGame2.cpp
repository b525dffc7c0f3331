#include "game/Screens/ScreenGame2/ScreenGame2.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/RewardPopups.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Frame.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/screens/ZBTouchLocker.h"

namespace {

constexpr double kDeathFade = 1000;  // ms; fade to the revive screen

}  // namespace

ScreenGame2::ScreenGame2(const ScreenFade& appearance) {
    name = "ScreenGame2";
    ZBAudio::loadSoundGroup(kGame2BGMGroup);
    game_ = &content.add<Game2>(*this);
    hud_ = &content.add<Hud2>(*game_);
    ZBNotification::announce(kDigSiteCreatedNotification, this);
    fadeIn(appearance);
}

void ScreenGame2::onStart() {
    listenToRequests();
    ZBNotification::announce(kSceneEnterNotification, path(), this);
    ZBNotification::announce(kDigSiteEnterNotification, this);

    changeMusic(kGameBGMGroup, game_->site().configuration().isRuin() ? kBGMRuin : kBGMDigSite);
    ZBAnalytics::setScreenName(ContinentLevelsManager::getCurrentDigSite().analyticsName());
}

void ScreenGame2::listenToRequests() {
    listen(kGoToContinentNotification,
           [this] { leaveWithPickupsFor([] { return std::make_unique<ScreenGame>(); }); });
    listen(kGoToWorkshopNotification, [this](WorkshopTab tab) {
        const auto workshop = [tab] {
            return std::make_unique<ScreenWorkshop>(ScreenWorkshop::Params{
                .backToScreen = [] { return std::make_unique<ScreenGame2>(); }, .initialTab = tab});
        };
        leaveWithPickupsFor(workshop, tab == WorkshopTab::kForge);
    });
    listen(game_->grid().pickups().onCollected.add([this](const Collectible& pickup, bool) {
        if (pickup.item.blueprintId > 0) popups.pushContentAndStart<PopupBlueprint>(pickup.item.blueprintId);
    }));
    listen(kReviveManagerNotication, [this](const ReviveNotificationInfo& revive) {
        if (revive.phase == ReviveNotificationInfo::Phase::kDied) die();
    });
    listen(kExperienceManagerNotication, [this](const ExperienceNotificationInfo& experience) {
        if (experience.finalLevel > experience.initialLevel)
            RewardPopups::showLevelUp(popups, experience.finalLevel);
    });
    listen(kGame2Notification, [this](const Game2NotificationInfo& event) {
        if (event.phase == Game2NotificationInfo::Phase::kChestDestroyed)
            RewardPopups::showChest(popups, event.chest);
    });
}

void ScreenGame2::onBackKey() {
    if (!game_->isLocked()) hud_->backButtonEvent();
}

void ScreenGame2::saveVisit() {
    game_->grid().pickups().collectAll();
    game_->save();
}

// Collects all pickups and opens the next screen. But if a popup is open, such as the one for a collected
// blueprint, the player first has to close the popup and then tap the exit or workshop button again. With
// `waitForPopups`, the next screen opens automatically when the last popup is closed.
void ScreenGame2::leaveWithPickupsFor(Scenes::Factory next, bool waitForPopups) {
    if (game_->isLocked()) return;  // a fight may have started while the player was holding the button
    game_->grid().pickups().collectAll();
    if (popups.isEmpty()) return fadeOutTo(std::move(next));
    if (!waitForPopups) return;
    leaveSubscription_ = Frame::onEach([this, next = std::move(next)] {
        if (!popups.isEmpty()) return;
        leaveSubscription_.cancel();
        leaveWithPickupsFor(next, true);
    });
}

void ScreenGame2::die() {
    ZBTouchLocker::lockGlobalTouch(*this);
    ZBAudio::playSound(kSFXPlayerDie);
    fadeOutTo([] { return std::make_unique<ScreenRevive>(); }, {.time = kDeathFade});
    ZBAnalytics::sendEventHit("InGame", "hero died", {}, ExperienceManager::getCurrentLevel());
}
