#include "game/Screens/ScreenGame/ScreenGame.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/ScreenFinalCutScene/ScreenFinalCutScene.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Screens/ScreenGame/Hud.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenLevelSelection/ScreenLevelSelection.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/Widgets/UtilsAudio.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/GameManager.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

constexpr double kAppearTime = 300;  // ms

const SoundInfo& musicOf(int continent) {
    static const SoundInfo* const kMusic[] = {&kBGMContinent1, &kBGMContinent2, &kBGMContinent3,
                                              &kBGMContinent4, &kBGMContinent5};
    return *kMusic[continent - 1];
}

}  // namespace

ScreenGame::ScreenGame() {
    name = "ScreenGame";
    const int continent = ContinentLevelsManager::getLevel().index;
    music_ = &musicOf(continent);
    ZBAudio::loadSound(*music_);
    if (ZBSettings::read<int>(kSettingNewLevelUnlocked) == continent)
        ZBSettings::remove(kSettingNewLevelUnlocked);  // he has come to see it
    game_ =
        &content_.add<Game>([this](Collectible& pickup, bool animated) { hud_->collect(pickup, animated); });
    hud_ = &content_.add<Hud>();
    contentStack_.start();
    ZBNotification::notify(kContinentCreatedNotification, this);
    ContentFade::enter(contentStack_, content_, kAppearTime);
}

void ScreenGame::onEnter() {
    PlayingScreen::onEnter();
    listen();
    ZBNotification::notify(kContinentEnterNotification, this);

    ZBAudio::stopGroup(kGame2BGMGroup);
    ZBAudio::playSound(kSFXBalloonLoop);
    UtilsAudio::playMusic(*music_);
    ZBAnalytics::setScreenName(kContinents[ContinentLevelsManager::getLevel().index - 1]);
}

void ScreenGame::listen() {
    on(kGoToWorldNotification, [this] { leaveFor([] { return std::make_unique<ScreenLevelSelection>(); }); });
    on(kGoToDigSiteNotification, [this] { leaveFor([] { return std::make_unique<ScreenGame2>(); }); });
    on(kGoToWorkshopNotification, [this](auto&) {
        leaveFor([] {
            return std::make_unique<ScreenWorkshop>(
                ScreenWorkshop::Params{.backToScreen = [] { return std::make_unique<ScreenGame>(); }});
        });
    });
    on(kGoToSettingsNotification, [this] { showSettings(); });
    on(kGameDataResetedNotification, [this] { wasReset_ = true; });
}

void ScreenGame::save() {
    if (!wasReset_) game_->save();
}

void ScreenGame::close() {
    save();
    game_->teardown();
}

void ScreenGame::goToFinalCutScene() {
    ZBNotification::notify(kDeactivateMultitouchNotification);
    contentStack_.pushContentAndStart<ContentFade>({.fadeInTime = 1000,
                                                    .onFadeIn = [this] { content_.visible = false; },
                                                    .fadeOutAlpha = 1,
                                                    .onFadeOut = [] { Scenes::goTo<ScreenFinalCutScene>(); },
                                                    .color = GeneralStylesheet::colors::white});
}

void ScreenGame::showSettings() {
    ZBNotification::notify(kDeactivateMultitouchNotification);
    blockedBackKey_ = ZBBackKeyListeners::insertBackKeyListener([] {});
    Scenes::showOverlay<ScreenSettings>(
        {.effect = Scenes::Effect::kSlideUp},
        ScreenSettings::Params{.inGame = true, .content = content_, .BGMSound = music_});
}
