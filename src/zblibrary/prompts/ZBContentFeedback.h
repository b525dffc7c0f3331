// A popup that asks the player for one to five stars. By default, players who give at least four stars are
// then asked to rate the game in its store. The others are asked to send feedback by mail or, in games for
// children, only thanked.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/screens/ZBContent.h"
#include "zblibrary/style/Background.h"
#include "zblibrary/widgets/StateButton.h"
#include "zblibrary/widgets/StateImage.h"

// Positions are relative to the centre of the popup.
struct ZBContentFeedbackStylesheet {
    // Must contain the frames "box_rating", "ratingstar_on" and "ratingstar_off", and those of the buttons.
    std::string imageSheet = "zblibrary/ZBAssets/ZBContentFeedback/ZBContentFeedback-sheet.png";
    BackgroundStyle background{Color{0, 0, 0, 0.75}};
    TextStyle title{.size = 15, .color = {0, 0, 0}};
    TextStyle starsText{.size = 15, .color = {0, 0, 0}};  // text for the chosen stars, such as "Great!"
    ButtonStyle later{
        .look = ButtonStyle::Frames{imageSheet, "bt_zumbrelshort_notpressed", "bt_zumbrelshort_pressed"},
        .label = {.size = 15, .color = {Color{0, 0, 0}, Color{0, 0, 0, 0.75}}}};
    ButtonStyle confirmEnabled{
        .look = ButtonStyle::Frames{imageSheet, "bt_zumbrellong_notpressed", "bt_zumbrellong_pressed"},
        .label = {.size = 15, .color = {Color{0, 0, 0}, Color{0, 0, 0, 0.75}}}};
    ButtonStyle confirmDisabled{.look = ButtonStyle::Frames{imageSheet, "bt_zumbrellong_pressed", {}},
                                .label = {.size = 15, .color = {Color{0, 0, 0}, {}}}};

    Point titlePosition{0, -55};
    Point starsPosition{0, -15};  // centre of the row of stars
    Point starsOffset{40, 0};     // from one star to the next
    Point starsTextPosition{0, 17};
    Point laterPosition{-65, 53};
    Point confirmPosition{65, 53};
};

class ZBContentFeedback : public ZBContent {
public:
    struct Star {
        std::string label;        // shown when the player has chosen this number of stars
        Callback<void()> action;  // called after "Vote", when the popup has closed
    };
    struct Params {
        std::string title = "Hi! How would you rate your experience in this game so far?";
        std::vector<Star> stars{};  // default: five stars; their labels and actions also have defaults
        ZBContentFeedbackStylesheet stylesheet{};
    };
    ZBContentFeedback(ZBContentStack& stack, Params params);

    void selectIndex(size_t number);  // chooses this number of stars

private:
    void addStars();
    void addButtons();
    void later();
    void vote();

    void onOpening() override;
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override;
    void onBackKey() override { later(); }

    Params params_;
    size_t selectedIndex_ = 0;
    Group& box_;
    std::vector<StateImage<bool>*> stars_;
    StyledText* starText_ = nullptr;
    StateButton<bool>* confirmButton_ = nullptr;  // its state is true if the player has chosen stars
};
