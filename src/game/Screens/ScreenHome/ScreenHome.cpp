#include "game/Screens/ScreenHome/ScreenHome.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenHome/Destination.h"
#include "game/Screens/ScreenHome/Deze.h"
#include "game/Screens/ScreenHome/Diru.h"
#include "game/Screens/ScreenHome/HomeStyles.h"
#include "game/Screens/ScreenInitialCutScene/ScreenInitialCutScene.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenSettings/ScreenSettings.h"
#include "game/Screens/ScreenTutorial/ScreenTutorial.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Screen.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/ZBUtil.h"
#include "zblibrary/motion/UtilsTransitions.h"
#include "zblibrary/prompts/ZBMoreGames.h"
#include "zblibrary/social/ZBFB.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

Scenes::Factory sceneAt(Destination destination) {
    const auto digSite = [](int site) {
        return [site] {
            ContinentLevelsManager::setCurrentDigSite(site);
            return std::make_unique<ScreenGame2>();
        };
    };
    switch (destination) {
        case Destination::kRevive: return [] { return std::make_unique<ScreenRevive>(); };
        case Destination::kIntro: return [] { return std::make_unique<ScreenInitialCutScene>(); };
        case Destination::kForge:
            return [] {
                return std::make_unique<ScreenWorkshop>(ScreenWorkshop::Params{
                    .backToScreen = sceneAt(Destination::kMap), .initialTab = WorkshopTab::kForge});
            };
        case Destination::kMap: return [] { return std::make_unique<ScreenGame>(); };
        case Destination::kFirstDigSite: return digSite(1);
        default: return digSite(2);
    }
}

// Returns how many semitones the destination's music is above the title music. `play` shifts its sound effect
// by the same interval, so that it fits the music that follows.
int semitonesAboveTitle(Destination destination) {
    constexpr int kContinentSemitones[] = {0, 0, -2, 1, 2};
    switch (destination) {
        case Destination::kIntro:
        case Destination::kForge: return 0;
        case Destination::kMap: return kContinentSemitones[ContinentLevelsManager::getLevel().index - 1];
        default: return 1;
    }
}

}  // namespace

ScreenHome::ScreenHome() {
    name = "ScreenHome";
    // Other threads read these images while this thread builds the screen.
    const auto background = Texture::load(HomeStyles::Background.image);
    const auto sheet = Sheet::load(HomeStyles::imageSheet);
    background->preload();
    sheet->texture().preload();
    GeneralStylesheet::preloadSheets();
    ZBAudio::loadSound(kBGMTitle);
    const Rect& screen = Screen::geometry().visible;
    addBackground();
    addTitle();
    deze_ = &content.add<Deze>({.position = {screen.x + 80, 91}});
    diru_ = &content.add<Diru>();

    ButtonWidget& moreGames =
        addButton("btMoreGames", HomeStyles::button::MoreGames, 1, [] { ZBMoreGames::open(); });
    tweens.start(Tween::to(moreGames, UtilsTransitions::swaying({.y = moreGames.y + 5}, 1000)));
    addButton("btSettings", HomeStyles::button::Settings, 3,
              [this] { fadeOutTo([] { return std::make_unique<ScreenSettings>(); }); });
    addButton("btFacebook", HomeStyles::button::Facebook, 0, ZBFB::openFBPage);
    addButton("btTutorial", HomeStyles::button::Tutorial, 2, [] { Scenes::showOverlay<ScreenTutorial>({}); });

    fadeIn();
}

void ScreenHome::addBackground() {
    const Rect& screen = Screen::geometry().visible;
    constexpr double kDrift = 4;
    Image& background = content.add<Image>(HomeStyles::Background);
    background.moveTo(screen.center());
    // The background sways, and its edges must stay outside of the screen. The screen of a wide phone is
    // about as wide as the background or wider, so enlarge the background by at least 5 % there.
    constexpr double kWideScreen = 566;
    background.scaleTo(std::max(screen.width >= kWideScreen ? 1.05 : 1,
                                fillProportion({screen.width + 2 * kDrift, screen.height + 2 * kDrift},
                                               {background.width(), background.height()})));
    tweens.start(Tween::to(background, UtilsTransitions::swaying({.x = background.x + kDrift}, 3000)));
    tweens.start(Tween::to(background, UtilsTransitions::swaying({.y = background.y - kDrift}, 4400)));
    // Runs only for the first touch: the fade that follows blocks all later touches.
    background.onTouch = [this](const Touch&) {
        play();
        return true;
    };
}

void ScreenHome::addTitle() {
    const Rect& screen = Screen::geometry().visible;
    const Point center = screen.center();
    constexpr double kTitleOffsetX = 91;
    content.add<Image>(HomeStyles::Title).moveTo({center.x + kTitleOffsetX, center.y - 88});
    constexpr double kStartInset = 134;
    auto& start = content.add<StyledText>({.style = HomeStyles::Start,
                                           .label = "Touch anywhere to start.",
                                           .position = {screen.right() - kStartInset, center.y + 78}});
    tweens.start(Tween::to(start, UtilsTransitions::swaying({.xScale = 1.1, .yScale = 1.1}, 500)));
}

ButtonWidget& ScreenHome::addButton(const char* id, const ButtonStyle& style, int indexFromRight,
                                    Callback<void()> action) {
    return content.add<ButtonWidget>({.style = style,
                                      .name = id,
                                      .position = Screen::fromBottomRight(34 + 56 * indexFromRight, 36),
                                      .onRelease = [action = std::move(action)] {
                                          ZBAudio::playSound(kSFXButtonIn);
                                          action();
                                      }});
}

void ScreenHome::onStart() {
    if (!ZBSettings::read<bool>(kSettingFirstPlay)) ZBAds::showInterstitialIfNoCredits("HomeScreen");
    diru_->start();
    deze_->start();
    ZBAudio::stopGroup(kGame2BGMGroup);
    ZBAudio::stopGroup(kGameBGMGroup);
    ZBAudio::playSingleSound(kBGMTitle);  // from the beginning, even if it is already playing
    // These sounds aren't needed yet. Load them one frame later, so that the title appears sooner.
    timers.start({.onTick = [] { ZBAudio::loadSoundGroup(kGeneralSoundGroup); }});
    ZBAnalytics::setScreenName("Screens.ScreenHome.ScreenHome");
}

void ScreenHome::onStop() {
    diru_->stop();
    deze_->stop();
    ZBAds::ignorePendingInterstitial();
}

void ScreenHome::play() {
    const Destination destination = nextDestination(ReviveManager::isHeroAlive());
    ZBAudio::playSound(kSFXButtonPlay, {.pitch = std::exp2(semitonesAboveTitle(destination) / 12.0)});
    if (destination != Destination::kRevive)
        EnergyManager::setCostOfAction(tutorialDestination() ? 0 : 1);  // free during the tutorial
    fadeOutTo(sceneAt(destination));
}
