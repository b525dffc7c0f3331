#include "game/Screens/ScreenLevelSelection/ScreenLevelSelection.h"

#include <fmt/format.h>

#include "game/Configs/Fanfares.h"
#include "game/Configs/UpgradableConfig.h"
#include "game/Player/ExperienceManager.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenLevelSelection/LevelSelectionStyles.h"
#include "game/Widgets/MeterRow.h"
#include "platform/Screen.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/screens/PopupGeneric.h"

ScreenLevelSelection::ScreenLevelSelection() {
    name = "ScreenLevelSelection";
    addSea();
    addPages();
    content.add<MeterRow>({});
    previousButton_ = &addArrow("btPrev", -1);
    nextButton_ = &addArrow("btNext", 1);
    showArrows(*pages_->getFocusedItem());
    fadeIn();
}

// The sea moves by one tile, then starts again, so that it seems endless.
void ScreenLevelSelection::addSea() {
    const Rect& screen = Screen::geometry().visible;
    const Size tile = getImageSize(LevelSelectionStyles::Ocean);
    auto& sea = content.add<TiledImage>(
        {.image = LevelSelectionStyles::Ocean,
         .tiling = {
             .width = screen.width + 2 * tile.width, .height = screen.height, .constrainScale = true}});
    sea.moveTo({screen.center().x + tile.width / 2, screen.center().y});
    tweens.start(Tween::to(sea, {.x = sea.x - tile.width, .time = 9000, .loops = Tween::kForever}));
}

void ScreenLevelSelection::addPages() {
    const int balloonLevel = ZBUpgradable(balloonUpgradable()).getLevel();
    pages_ = &content.add<ScrollList>(
        {.style = {.orientation = TableViewStyle::Orientation::kHorizontal,
                   .gap = 20,
                   .dragThreshold = 20,
                   .dragArea = Screen::geometry().visible},  // the player can also drag beside the list
         .numItems = static_cast<int>(continentLevels().size()),
         .itemCallback =
             [this, balloonLevel](int index) {
                 const auto& continent = *ContinentLevelsManager::getLevelForIndex(index + 1);
                 return std::make_unique<ContinentPage>(
                     ContinentPage::Params{.continent = continent,
                                           .isLocked = balloonLevel < continent.level->balloonUnlockID,
                                           .onTap = [this](ContinentPage& page) { select(page); }});
             },
         .center = Screen::geometry().visible.center(),
         .initialFocus = ContinentLevelsManager::getLevel().index - 1,
         .onFocus =
             [this](Node& page, bool hasFocus) {
                 if (!hasFocus || !nextButton_) return;  // no sound while the screen is being built
                 ZBAudio::playSound(kSFXSwipe);
                 showArrows(page);
             }});
}

ButtonWidget& ScreenLevelSelection::addArrow(const char* id, int step) {
    const Rect& screen = Screen::geometry().visible;
    const double inset = 25 * screen.width / Screen::content().width;
    ButtonWidget& arrow = content.add<ButtonWidget>(
        {.style = LevelSelectionStyles::RightArrow,
         .name = id,
         .position = {step > 0 ? screen.right() - inset : screen.x + inset, screen.center().y},
         .onRelease = [this, step] {
             const auto* page = static_cast<ContinentPage*>(pages_->getFocusedItem());
             const int next = page ? page->continent().index - 1 + step : -1;
             if (next >= 0 && next < static_cast<int>(continentLevels().size()))
                 pages_->focusOnItem(next, ScrollList::kFocusTime);
         }});
    arrow.xScale = step;
    return arrow;
}

void ScreenLevelSelection::showArrows(const Node& page) {
    const int index = static_cast<const ContinentPage&>(page).continent().index;
    previousButton_->visible = index > 1;
    nextButton_->visible = index < static_cast<int>(continentLevels().size());
}

void ScreenLevelSelection::onStart() {
    ZBNotification::announce(kSceneEnterNotification, path(), this);
    ZBAnalytics::setScreenName(path());
}

void ScreenLevelSelection::onExit() {
    InGameScreen::onExit();
    ZBNotification::announce(kSceneExitNotification, path(), this);
}

void ScreenLevelSelection::onBackKey() {
    ZBAudio::playSound(kSFXButtonOut);
    goToMap();
}

void ScreenLevelSelection::select(ContinentPage& page) {
    pages_->focusOnItem(page);
    const auto& continent = page.continent();
    if (page.isLocked()) return showBalloonFor(*continent.level);

    playFanfare(kSFXButtonLevelSelect, *kGameBGMGroup.at(continent.index - 1));
    if (continent.index != ContinentLevelsManager::getLevel().index) ZBAudio::stopGroup(kGameBGMGroup);
    ZBAnalytics::sendEventHit("InGame", "entered continent",
                              fmt::format("continent{} {}", continent.index, continent.level->label),
                              ExperienceManager::getCurrentLevel());
    ContinentLevelsManager::setLevel(continent.index);
    goToMap();
}

void ScreenLevelSelection::showBalloonFor(const ContinentLevel& continent) {
    const auto addContent = [&continent](Group& box) {
        const BalloonLevelInfo balloon =
            *ZBUpgradable(balloonUpgradable()).getInfoForLevel(continent.balloonUnlockID);
        constexpr double kReasonScale = 0.88;
        auto& reason = box.add<StyledText>({.style = GeneralStylesheet::text::PopupDescription,
                                            .label = std::string(continent.lockedDescription),
                                            .position = {0, -104},
                                            .anchor = {0.5, 0},
                                            .width = 196,
                                            .align = Text::Align::kCenter});
        reason.scaleTo(kReasonScale);
        Picture& picture = box.add<Picture>({.image = Sheets::balloonImageSheet, .frame = balloon.imageName});
        picture.y = -8;
        picture.scaleTo(1.6);
        constexpr double kNameHeight = 60;
        box.add<Image>({.image = LevelSelectionStyles::imageSheet, .frame = "balloonname_holder"}).y =
            kNameHeight;
        box.add<StyledText>({.style = LevelSelectionStyles::BalloonName,
                             .label = balloon.title,
                             .position = {0, kNameHeight},
                             .maxWidth = 106});
    };
    popups.pushContentAndStart<PopupGeneric>({.style = GeneralStylesheet::popup::Square,
                                              .buttons = {"Ok"},
                                              .size = {200, 250},
                                              .addContent = addContent});
}

void ScreenLevelSelection::goToMap() {
    fadeOutTo([] { return std::make_unique<ScreenGame>(); });
}
