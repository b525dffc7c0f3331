#include "game/Screens/ScreenInitialCutScene/ScreenInitialCutScene.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ContentFade.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Screen.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

ScreenInitialCutScene::ScreenInitialCutScene()
    : content_(add<Group>()),
      film_(content_.add<SkeletonFigure>({.json = "assets/ScreenInitialCutScene/cs_intro.json",
                                          .position = Screen::geometry().visible.center()})),
      skipButton_(content_.add<StyledText>(
          {.style = GeneralStylesheet::text::WhiteText,
           .label = "Skip",
           .position = {Screen::geometry().visible.x + 40, Screen::geometry().visible.bottom() - 24}})),
      contentStack_(add<ZBContentStack>()) {
    name = "ScreenInitialCutScene";
    ZBAudio::loadSoundGroup({&kSFXHardRock, &kSFXSoftRock});
    film_.onComplete = [this](int) { goToDigSite(); };
    film_.onEvent = [](const std::string& event) {
        ZBAudio::playSound(event == "strike" ? kSFXHardRock : kSFXSoftRock);
    };
    film_.onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kEnded) offerToSkip();
        return true;
    };
    skipButton_.visible = false;
    skipButton_.onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kEnded) skip();
        return true;
    };
    film_.start();
    contentStack_.start();
    ContentFade::enter(contentStack_, content_, 1000);
}

void ScreenInitialCutScene::onEnter() {
    film_.setAnimationByName("animation");
    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::playSound(kBGMIntroCutScene);
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this] {
        const bool isOffered = skipButton_.visible && skipButton_.alpha == 1;
        isOffered ? skip() : offerToSkip();
    });
}

void ScreenInitialCutScene::onExit() {
    ZBAudio::stopWithFadeOut(kBGMIntroCutScene, 1000);
    film_.stop();
    backKey_.end();
}

void ScreenInitialCutScene::offerToSkip() {
    skipButton_.visible = true;
    skipButton_.alpha = 1;
    skipFading_ = Tween::to(skipButton_, {.alpha = 0, .time = 3000, .delay = 2000, .onComplete = [this] {
                                              skipButton_.visible = false;
                                          }});
}

void ScreenInitialCutScene::skip() {
    film_.stop();
    goToDigSite();
}

void ScreenInitialCutScene::goToDigSite() {
    ContinentLevelsManager::getLevel().savedInfos.currentDigSite = 1;
    contentStack_.pushContentAndStart<ContentFade>(
        {.fadeInTime = 200,
         .onFadeIn = [this] { content_.visible = false; },
         .fadeOutAlpha = 1,
         .onFadeOut =
             [] {
                 Scenes::goTo<ScreenGame2>(
                     ScreenGame2::Params{.fadeOutTime = 2000, .fadeColor = GeneralStylesheet::colors::white});
             },
         .color = GeneralStylesheet::colors::white});
}
