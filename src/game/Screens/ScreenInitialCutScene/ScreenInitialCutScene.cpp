#include "game/Screens/ScreenInitialCutScene/ScreenInitialCutScene.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Screen.h"

ScreenInitialCutScene::ScreenInitialCutScene()
    : film_(content.add<SkeletonFigure>({.json = "assets/ScreenInitialCutScene/cs_intro.json",
                                         .position = Screen::geometry().visible.center()})),
      skipButton_(content.add<StyledText>({.style = GeneralStylesheet::text::WhiteText,
                                           .label = "Skip",
                                           .position = Screen::fromBottomLeft(40, 24)})) {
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
    fadeIn({.time = 1000});
}

void ScreenInitialCutScene::onStart() {
    film_.setAnimationByName("animation");
    ZBAudio::stopSound(kBGMTitle);
    ZBAudio::playSingleSound(kBGMIntroCutScene);  // from the beginning, even if the film was shown before
}

void ScreenInitialCutScene::onStop() {
    ZBAudio::stopWithFadeOut(kBGMIntroCutScene, 400);
    film_.stop();
}

void ScreenInitialCutScene::onBackKey() {
    const bool isOffered = skipButton_.visible && skipButton_.alpha == 1;
    isOffered ? skip() : offerToSkip();
}

void ScreenInitialCutScene::offerToSkip() {
    skipButton_.visible = true;
    skipButton_.alpha = 1;
    tweens.start("skip",
                 Tween::to(skipButton_, {.alpha = 0, .time = 3000, .delay = 2000, .onComplete = [this] {
                                             skipButton_.visible = false;
                                         }}));
}

void ScreenInitialCutScene::skip() {
    film_.stop();
    goToDigSite();
}

void ScreenInitialCutScene::goToDigSite() {
    ContinentLevelsManager::setCurrentDigSite(1);
    using GeneralStylesheet::colors::white;
    fadeOutTo([] { return std::make_unique<ScreenGame2>(ScreenFade{.time = 2000, .color = white}); },
              {.color = white});
}
