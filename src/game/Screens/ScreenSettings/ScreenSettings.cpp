#include "game/Screens/ScreenSettings/ScreenSettings.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/ExperienceManager.h"
#include "game/Screens/ScreenHome/ScreenHome.h"
#include "game/Screens/ScreenSettings/SettingsStyles.h"
#include "game/World/GameManager.h"
#include "platform/Screen.h"
#include "platform/Touch.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/ZBLocalNotifications.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/widgets/StateButton.h"

namespace {
// Centres of the two columns, relative to the middle of the screen.
constexpr double kSwitchesX = -100, kButtonsX = 108;
}  // namespace

ScreenSettings::ScreenSettings(const Params& params) : params_(params) {
    name = "ScreenSettings";
    ZBAudio::loadSoundGroup(kGeneralSoundGroup);
    const Rect& screen = Screen::geometry().visible;
    content.insert(newBackground(GeneralStylesheet::background::Beige))
        .blockTouches();  // so that touches don't reach the game below
    content.add<BoxGroup>({.style = GeneralStylesheet::box::BrownBox,
                           .position = screen.center(),
                           .size = {screen.width - 20, screen.height - 20}});

    addSwitches();
    addButtons();

    fadeIn();
    if (params_.coveredContent) params_.coveredContent->visible = false;
}

void ScreenSettings::addSwitches() {
    struct Entry {
        const char* icon;
        const char* label;
        bool isOn;
        Callback<void(bool)> set;
    };
    const std::vector<Entry> entries{
        {"icon_music", "Music", ZBAudio::getEnableBgm(),
         [this](bool isOn) {
             ZBAudio::setEnableBgm(isOn);
             ZBAudio::playSound(kSFXCheckbox);
             ZBAudio::playSound(params_.BGMSound ? *params_.BGMSound : kBGMTitle);
         }},
        {"icon_sound", "Sound", ZBAudio::getEnableSfx(),
         [](bool isOn) {
             ZBAudio::setEnableSfx(isOn);
             ZBAudio::playSound(kSFXCheckbox);
         }},
        {"icon_notifications", "Notifications", ZBLocalNotifications::getEnableLocalNotifications(),
         [](bool isOn) {
             ZBLocalNotifications::setEnableLocalNotifications(isOn);
             ZBAudio::playSound(kSFXCheckbox);
         }},
    };

    constexpr double kHeight = 160, kMaxRowHeight = 70;  // kHeight: largest distance from first to last row
    const double gaps = static_cast<double>(entries.size() - 1);
    const double rowHeight = std::min(kMaxRowHeight, kHeight / gaps);
    Point rowCenter = Screen::geometry().visible.center() + Point{kSwitchesX, -rowHeight * gaps / 2};
    for (const Entry& entry : entries) {
        const auto rowIndex = static_cast<int>(content.children().size());
        content.add<Image>({.image = SettingsStyles::imageSheet, .frame = entry.icon})
            .moveTo(rowCenter + Point{-78, -2});
        content.add<StyledText>({.style = GeneralStylesheet::text::WhiteText,
                                 .label = entry.label,
                                 .position = rowCenter + Point{-61, -2},
                                 .anchor = {0, 0.5}});
        const std::string id = std::string("bt") + entry.label;
        auto& checkbox = content.add<StateButton<bool>>(
            {.states = {{true, {.style = SettingsStyles::CheckboxOn, .name = id}},
                        {false, {.style = SettingsStyles::CheckboxOff, .name = id}}},
             .initialState = entry.isOn,
             .position = rowCenter + Point{77, -1},
             .onSwitch = entry.set});
        const auto toggle = [&checkbox, set = entry.set] {
            checkbox.goToNextState();
            set(checkbox.currentState());
        };
        ButtonWidget::Params row{.style = SettingsStyles::Row, .position = rowCenter, .onRelease = toggle};
        content.insert(std::make_unique<ButtonWidget>(std::move(row)), rowIndex);
        rowCenter.y += rowHeight;
    }
}

void ScreenSettings::addButtons() {
    struct Entry {
        const char* label;
        Callback<void()> action;
    };
    std::vector<Entry> entries{{"Back to Title", [this] { backToTitle(); }},
                               {"Restore Purchases",
                                [] {
                                    ZBAudio::playSound(kSFXButtonIn);
                                    ZBShop::restore();
                                }},
                               {"Delete game data", [this] {
                                    ZBAudio::playSound(kSFXButtonIn);
                                    askToReset();
                                }}};
    if (params_.inGame) entries.insert(entries.begin(), {"Back to Game", [this] { backToGame(); }});

    constexpr double kRowHeight = 50;
    const Point center = Screen::geometry().visible.center();
    double buttonY = center.y - kRowHeight * static_cast<double>(entries.size() - 1) / 2;
    for (Entry& entry : entries) {
        ButtonWidget& button = content.add<ButtonWidget>({.style = SettingsStyles::Wide,
                                                          .label = entry.label,
                                                          .position = {center.x + kButtonsX, buttonY},
                                                          .onRelease = std::move(entry.action)});
        if (params_.inGame && !backToGameButton_) backToGameButton_ = &button;
        buttonY += kRowHeight;
    }
}

void ScreenSettings::onBackKey() {
    const bool hasGame = backToGameButton_ && backToGameButton_->visible;
    hasGame ? backToGame() : backToTitle();
}

void ScreenSettings::backToGame() {
    ZBAudio::playSound(kSFXButtonOut);
    if (params_.coveredContent) params_.coveredContent->visible = true;
    Scenes::hideOverlay({.effect = Scenes::Effect::kSlideDown, .time = 400});
}

void ScreenSettings::backToTitle() {
    ZBAudio::stopGroup(kGameSoundGroup);
    ZBAudio::playSound(kSFXButtonOut);
    fadeOutTo([] { return std::make_unique<ScreenHome>(); });
}

void ScreenSettings::askToReset() {
    popups.pushContentAndStart<PopupGeneric>(
        {.style = GeneralStylesheet::popup::Square,
         .title = "WARNING",
         .titleStyle = GeneralStylesheet::text::RedText,
         .buttons = {{"Yes", GeneralStylesheet::button::Red}, {"No", GeneralStylesheet::button::Green}},
         .size = {250, 150},
         .addContent =
             [](Group& box) {
                 box.add<StyledText>({.style = GeneralStylesheet::text::YellowText,
                                      .label = "This will reset your game.\nAre you sure?",
                                      .width = 230,
                                      .align = Text::Align::kCenter})
                     .scaleTo(0.9);
             },
         .callback =
             [this](int button) {
                 if (button == 1) reset();
             },
         .backButtonIndex = 2});
}

void ScreenSettings::reset() {
    ZBAnalytics::sendEventHit("InGame", "resetted game", {}, ExperienceManager::getCurrentLevel());
    GameManager::reset();
    if (backToGameButton_) backToGameButton_->visible = false;  // the old game no longer exists
}
