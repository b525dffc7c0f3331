#include "game/Screens/ScreenGame/ScreenGame.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenFinalCutScene/ScreenFinalCutScene.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Screens/ScreenGame/Hud.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenLevelSelection/ScreenLevelSelection.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr double kAppearTime = 300;  // ms; fade-in of the screen

}  // namespace

ScreenGame::ScreenGame() {
    name = "ScreenGame";
    const int continent = ContinentLevelsManager::getLevel().index;
    music_ = kGameBGMGroup.at(continent - 1);
    ZBAudio::loadSound(*music_);
    // The alert icon for a new continent disappears when the player visits this continent.
    if (ZBSettings::read<int>(kSettingNewLevelUnlocked) == continent)
        ZBSettings::remove(kSettingNewLevelUnlocked);
    game_ = &content.add<Game>();
    hud_ = &content.add<Hud>(game_->pickups());
    ZBNotification::announce(kContinentCreatedNotification, this);
    fadeIn({.time = kAppearTime});
}

void ScreenGame::onStart() {
    listenToRequests();
    ZBNotification::announce(kSceneEnterNotification, path(), this);
    ZBNotification::announce(kContinentEnterNotification, this);

    changeMusic(kGame2BGMGroup, *music_);
    ZBAudio::playSound(kSFXBalloonLoop);
    ZBAnalytics::setScreenName(kContinents[ContinentLevelsManager::getLevel().index - 1]);
}

void ScreenGame::listenToRequests() {
    listen(kGoToWorldNotification,
           [this] { fadeOutTo([] { return std::make_unique<ScreenLevelSelection>(); }); });
    listen(kGoToDigSiteNotification, [this] { fadeOutTo([] { return std::make_unique<ScreenGame2>(); }); });
    listen(kGoToWorkshopNotification, [this](WorkshopTab) {  // ignores the tab: always opens the first one
        fadeOutTo([] {
            return std::make_unique<ScreenWorkshop>(
                ScreenWorkshop::Params{.backToScreen = [] { return std::make_unique<ScreenGame>(); }});
        });
    });
    listen(kGoToSettingsNotification, [this] { showSettings(); });
}

void ScreenGame::onStop() { game_->teardown(); }
void ScreenGame::saveVisit() { game_->save(); }

void ScreenGame::goToFinalCutScene() {
    fadeOutTo([] { return std::make_unique<ScreenFinalCutScene>(); },
              {.time = 1000, .color = GeneralStylesheet::colors::white});
}

// Starts the balloon's sound again. It has stopped if the player switched sound off and on in the settings.
void ScreenGame::onOverlayEnded() {
    CellMapScreen::onOverlayEnded();
    ZBAudio::playMusic(kSFXBalloonLoop);
}

void ScreenGame::showSettings() {
    ZBNotification::announce(kDeactivateMultitouchNotification);
    Scenes::showOverlay<ScreenSettings>(
        {.effect = Scenes::Effect::kSlideUp},
        ScreenSettings::Params{.inGame = true, .coveredContent = content, .BGMSound = music_});
}
