#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/StateButton.h"

namespace {

const ButtonStyle kPlate{
    .look = ButtonStyle::VectorShape{.size = {100, 40}, .fillColor = {Color{1, 0, 0}, Color{0, 1, 0}}}};

constexpr Point kOn{100, 100}, kOff{100, 200};

class Buttons : public testing::Test {
protected:
    Buttons() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    ~Buttons() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    ButtonWidget::Params listening() {
        return {.style = kPlate,
                .label = "Dig",
                .position = kOn,
                .onPress = [this] { heard += "press "; },
                .onRelease = [this] { heard += "release "; },
                .onDrag = [this](const Touch&, bool isInside) { heard += isInside ? "in " : "out "; }};
    }

    Group& scene = Stage::scenes();
    std::string heard;
};

}  // namespace

TEST_F(Buttons, ActOnlyWhenTheThumbLeavesThemOnThem) {
    scene.add<ButtonWidget>(listening());
    const struct {
        const char* what;
        std::vector<Point> way;  // pressed at the first point, released at the last
        const char* heard;
    } cases[] = {
        {"a tap", {kOn, kOn}, "press release "},
        {"dragged off", {kOn, kOff, kOff}, "press out "},
        {"off and back", {kOn, kOff, kOn, kOn}, "press out in release "},
        {"came from elsewhere", {kOff, kOn, kOn}, ""},
    };
    for (const auto& each : cases) {
        heard.clear();
        Touches::press(0, each.way.front());
        for (size_t i = 1; i + 1 < each.way.size(); ++i) Touches::move(0, each.way[i]);
        Touches::release(0, each.way.back());
        EXPECT_EQ(heard, each.heard) << each.what;
    }
    heard.clear();
    Touches::press(0, kOn);
    Touches::cancelAll();  // the phone rings
    EXPECT_EQ(heard, "press ");
}

TEST_F(Buttons, MayBeFoundBesideTheirLook) {
    auto params = listening();
    params.label.clear();
    params.style.touchMargin = 12;
    const ButtonWidget& button = scene.add<ButtonWidget>(std::move(params));
    for (const Point beside : {Point{60, 0}, {0, -30}, {64, 0}}) {
        Touches::press(0, kOn + beside);
        Touches::release(0, kOn + beside);
    }
    EXPECT_EQ(heard, "press release press release ");
    EXPECT_EQ(button.contentBounds(), (Rect{50, 80, 100, 40}));
}

TEST_F(Buttons, TellOfEveryEventThatReachesThem) {
    ButtonWidget::Params params{.style = kPlate, .position = kOn};
    params.onEvent = [this](const Touch& touch) { heard += "bmec"[static_cast<int>(touch.phase)]; };
    scene.add<ButtonWidget>(std::move(params));
    Touches::press(0, kOn);
    Touches::move(0, kOff);
    Touches::release(0, kOff);
    EXPECT_EQ(heard, "bmc");
    heard.clear();
    Touches::press(0, kOff);
    Touches::release(0, kOn);
    EXPECT_EQ(heard, "e");
}

TEST_F(Buttons, MayEndDisabledOrRemovedByTheirOwnRelease) {
    WeakRef<ButtonWidget> button;
    int releases = 0;
    auto params = ButtonWidget::Params{.style = kPlate, .position = kOn, .onRelease = [&] {
                                           if (++releases == 1)
                                               button->setEnabled(false);
                                           else
                                               button->remove();
                                       }};
    button = scene.add<ButtonWidget>(std::move(params));
    const auto tap = [] {
        Touches::press(0, kOn);
        Touches::release(0, kOn);
    };
    tap();
    tap();
    EXPECT_EQ(releases, 1);
    button->setEnabled(true);
    tap();
    tap();
    EXPECT_EQ(releases, 2);
    EXPECT_FALSE(button);
}

TEST_F(Buttons, KeepTouchesFromWhatLiesBeneathThemAlsoWhenDisabled) {
    scene.add<ButtonWidget>(listening());
    scene.add<ButtonWidget>({.style = kPlate, .position = kOn, .isEnabled = false});
    Touches::press(0, kOn);
    Touches::release(0, kOn);
    EXPECT_EQ(heard, "");
}

TEST_F(Buttons, KeepTheEdgeOfTheirLabel) {
    const struct {
        Text::Align align;
        double anchor;
        double place;  // of the anchor, from the left edge
    } cases[] = {{Text::Align::kLeft, 0, 13}, {Text::Align::kCenter, 0.5, 53}, {Text::Align::kRight, 1, 93}};
    for (const auto& each : cases) {
        ButtonStyle style = kPlate;
        style.label = {.offset = {3, 0}, .align = each.align};
        ButtonWidget& button = scene.add<ButtonWidget>({.style = style, .label = "1"});
        const Node& label = *button.children()[2];
        for (const char* text : {"1", "1 000 000"}) {
            button.setLabel(text);
            const Rect place = label.toParent().boundsOf(label.box());
            EXPECT_NEAR(place.x + each.anchor * place.width, each.place, 1e-6) << text;
        }
    }
}

TEST_F(Buttons, StretchTheirLabelAsTheirLookSays) {
    ButtonStyle style = kPlate;
    style.label.scale = {{2, 1}, Point{1, 3}};
    ButtonWidget& button = scene.add<ButtonWidget>({.style = style, .label = "Dig", .position = kOn});
    const Node& label = *button.children()[2];
    const Rect natural = label.box();
    EXPECT_EQ(Size(label.width(), label.height()), Size(2 * natural.width, natural.height));
    Touches::press(0, kOn);
    EXPECT_EQ(Size(label.width(), label.height()), Size(natural.width, 3 * natural.height));
}

TEST_F(Buttons, ShowOneStateAtATime) {
    auto& button = scene.add<StateButton<bool>>({.states = {{true, listening()}, {false, {.style = kPlate}}},
                                                 .initialState = false,
                                                 .position = kOn});
    const auto tap = [] {
        Touches::press(0, kOn);
        Touches::release(0, kOn);
    };
    tap();
    EXPECT_EQ(heard, "");
    button.goToNextState();
    EXPECT_TRUE(button.currentState());
    tap();
    EXPECT_EQ(heard, "press release ");
    button.goToPreviousState();
    EXPECT_FALSE(button.currentState());
}

TEST_F(Buttons, DoNothingMoreWhenTheyGoOutOfSightWhileTheyAreHeld) {
    Group& screen = scene.add<Group>();
    auto& potion = screen.add<StateButton<bool>>(
        {.states = {{true, listening()}, {false, {.style = kPlate}}}, .initialState = true});
    std::string events;
    ButtonWidget::Params params{.style = kPlate, .position = kOff};
    params.onEvent = [&](const Touch& touch) { events += "bmec"[static_cast<int>(touch.phase)]; };
    screen.add<ButtonWidget>(std::move(params));

    potion.moveTo(kOn);
    Touches::press(0, kOn);
    potion.setState(false);
    Touches::release(0, kOn);
    EXPECT_EQ(heard, "press ");

    Touches::press(0, kOff);
    screen.visible = false;
    Touches::release(0, kOff);
    EXPECT_EQ(events, "bc");
}

TEST_F(Buttons, ShowNothingWithoutStatesAndTheLaterOfTwo) {
    StateButton<bool> empty({.initialState = true});
    empty.goToNextState();
    empty.goToPreviousState();
    empty.setState(false);
    EXPECT_TRUE(empty.currentState());
    EXPECT_EQ(empty.getButtonForState(true), nullptr);

    const StateButton<bool> twice(
        {.states = {{true, {.label = "old"}}, {false, {}}, {true, {.label = "new"}}}, .initialState = true});
    EXPECT_EQ(twice.currentStateButton().getLabel(), "new");
    EXPECT_EQ(twice.getButtonForState(true)->getLabel(), "new");
}

TEST_F(Buttons, TellTheTouchToWhoeverAsksForIt) {
    scene.add<ButtonWidget>({.style = kPlate, .position = kOn, .onRelease = [this](const Touch& touch) {
                                 heard += touch.position == kOn ? "here" : "elsewhere";
                             }});
    scene.add<ButtonWidget>({.style = kPlate, .position = kOff, .onRelease = Callback<void()>()});
    for (const Point place : {kOn, kOff}) {
        Touches::press(0, place);
        Touches::release(0, place);
    }
    EXPECT_EQ(heard, "here");
}
