#include "game/Screens/ScreenFinalCutScene/ScreenFinalCutScene.h"

#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Screen.h"
#include "zblibrary/screens/ContentFade.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr auto kLastTutorialState = "kTutorialManagerStep62";

constexpr auto kFarewell =
    "Diru and Deze are home,\n"
    "and their story ends\n"
    "just in time for supper.\n"
    "But Rubblewick may hide more.\n"
    "Can you find all the places,\n"
    "complete all relic collections\n"
    "and craft all the equipment?\n"
    "Have fun exploring,\n"
    "and thanks for playing!";

void addFarewell(Group& box) {
    constexpr double kTitleHeight = -90;
    Image& holder = box.add<Image>({.image = Sheets::blueprintImageSheet, .frame = "new_item_holder"});
    holder.moveTo({0, kTitleHeight});
    holder.scaleTo(1.15);
    box.add<StyledText>({.style = GeneralStylesheet::text::BlueprintTypeText,
                         .label = "Congratulations",
                         .position = {0, kTitleHeight - 1}});
    box.add<StyledText>({.style = GeneralStylesheet::text::PopupDescription,
                         .label = kFarewell,
                         .width = 220,
                         .align = Text::Align::kCenter});
}

}  // namespace

ScreenFinalCutScene::ScreenFinalCutScene()
    : film_(content.add<SkeletonFigure>({.json = "assets/ScreenFinalCutScene/cs_ending.json",
                                         .position = Screen::geometry().visible.center()})) {
    name = "ScreenFinalCutScene";
    ZBAudio::loadSoundGroup({&kSFXBalloonMove, &kSFXBombExplosion});
    film_.onComplete = [this](int) { congratulate(); };
    film_.onEvent = [](const std::string& event) {
        event == "rocket" ? ZBAudio::playSound(kSFXBombExplosion, {.volume = 0.1})
                          : ZBAudio::playSound(kSFXBalloonMove);
    };
    film_.start();
    content.visible = false;
    popups.pushContentAndStart<ContentFade>({.initialAlpha = 1,
                                             .fadeInTime = 800,
                                             .onFadeIn = [this] { content.visible = true; },
                                             .fadeOutTime = 1000,
                                             .color = GeneralStylesheet::colors::white});
}

void ScreenFinalCutScene::onStart() {
    film_.setAnimationByName("animation");
    ZBAudio::stopGroup(kGameBGMGroup);
    ZBAudio::playSound(kBGMEndCutScene);
    ZBSettings::write(kSettingGameFinished, true);  // saved now, because the player may quit before the end
}

void ScreenFinalCutScene::onStop() {
    film_.stop();
    ZBAudio::stopSound(kBGMEndCutScene);
}

void ScreenFinalCutScene::congratulate() {
    ZBSettings::write(kSettingTutorialState, kLastTutorialState);
    popups.pushContentAndStart<PopupGeneric>(
        {.style = GeneralStylesheet::popup::Square,
         .buttons = {"Ok"},
         .size = {240, 240},
         .addContent = addFarewell,
         .callback = [this](int) { fadeOutTo([] { return std::make_unique<ScreenHome>(); }); }});
}
