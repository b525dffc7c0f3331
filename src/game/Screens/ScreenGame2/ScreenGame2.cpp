#include "game/Screens/ScreenGame2/ScreenGame2.h"

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/LevelsConfig.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Managers/ContinentLevelsManager.h"
#include "game/Managers/EnergyManager.h"
#include "game/Managers/ExperienceManager.h"
#include "game/Managers/ReviveManager.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/Popups/PopupBlueprint.h"
#include "game/Screens/Popups/PopupDialogue.h"
#include "game/Screens/Popups/PopupEnergyOffer.h"
#include "game/Screens/Popups/PopupShop.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/RewardPopups.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Utils/UtilsAudio.h"
#include "platform/Application.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/core/ZBBackKeyListeners.h"
#include "zblibrary/life/ZBTouchLocker.h"
#include "zblibrary/social/ZBAnalytics.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

constexpr double kDeathFade = 1000;  // ms
constexpr double kTalkDelay = 400;

void announceWallet() {
    ZBNotification::notify(kUpdateDiamondsAmount);
    ZBNotification::notify(kUpdateCoinsAmount);
    ZBNotification::notify(kUpdateConsumablesAmount);
}

}  // namespace

ScreenGame2::ScreenGame2(const Params& params)
    : content_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    name = "ScreenGame2";
    ZBAudio::loadSoundGroup(kGameSoundGroup);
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
    ZBSettings::write(kSettingFirstPlay, false);
    EnergyManager::startAutoUpdate();
    Touches::setMultitouch(true);
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] {
        if (!game_->isLocked()) hud_->backButtonEvent();
    });
    listen();
    ZBNotification::notify(kDigSiteEnterNotification, this);

    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::stopGroup(kGameBGMGroup);
    UtilsAudio::playMusic(game_->site().configuration().isRuin() ? kBGMRuin : kBGMDigSite);
    ZBAnalytics::setScreenName(ContinentLevelsManager::getCurrentDigSite().configurationFilePath());
}

void ScreenGame2::listen() {
    const auto on = [this](const auto& notification, auto listener) {
        listening_.push_back(ZBNotification::listen(notification, std::move(listener)));
    };
    on(kGoToContinentNotification, [this] { leaveFor([] { return std::make_unique<ScreenGame>(); }); });
    on(kGoToWorkshopNotification, [this](std::optional<WorkshopTab> tab) {
        leaveFor([tab] {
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
    on(kShowDialoguePopupNotification, [this](const std::vector<DialogueLine>& lines) {
        auto& popup = contentStack_.pushContentAndStart<PopupDialogue>();
        popup.startDialogue(
            {.lines = lines, .startDelay = kTalkDelay, .onFinish = [&popup] { popup.finish(); }});
    });
    on(kShowShopPopupNotification,
       [this](std::string_view credit) { contentStack_.pushContentAndStart<PopupShop>(credit); });
    on(kNotificationShowInterstitialBanner, ZBAds::showInterstitialIfNoCredits);
    on(kEnergyOfferNotification, [this] { contentStack_.pushContentAndStart<PopupEnergyOffer>(); });
    for (const auto event : {Application::Event::kSuspend, Application::Event::kExit})
        listening_.push_back(Application::on(event, [this] { saveWithPickups(); }));
}

void ScreenGame2::onExit() {
    ZBAds::ignorePendingInterstitial();
    Touches::setMultitouch(false);
    listening_.clear();
    backKey_.end();
    game_->save();
    EnergyManager::stopAutoUpdate();
    contentStack_.stop();
    ZBAudio::stopGroup(kGameSoundGroup);
}

// Whoever leaves takes along what still lies about.
void ScreenGame2::saveWithPickups() {
    game_->grid().collectAllCollectibles();
    game_->save();
}

// A blueprint among the last pickups is shown first; the player then asks again.
void ScreenGame2::leaveFor(Scenes::Maker next) {
    game_->grid().collectAllCollectibles();
    if (!contentStack_.isEmpty()) return;
    ZBNotification::notify(kDeactivateMultitouchNotification);
    ContentFade::leave(contentStack_, content_, [next = std::move(next)] { Scenes::change(next); });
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
