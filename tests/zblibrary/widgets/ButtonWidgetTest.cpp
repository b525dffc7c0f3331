#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "zblibrary/widgets/ButtonWidget.h"
#include "zblibrary/widgets/StateButton.h"

namespace {

const ButtonStyle kStyle{
    .look = ButtonStyle::VectorShape{.size = {100, 40}, .fillColor = {Color{1, 0, 0}, Color{0, 1, 0}}}};

constexpr Point kOnButton{100, 100}, kOffButton{100, 200};

class ButtonWidgetTest : public testing::Test {
protected:
    ButtonWidgetTest() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    ~ButtonWidgetTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    ButtonWidget::Params loggingParams() {
        return {.style = kStyle,
                .label = "Dig",
                .position = kOnButton,
                .onPress = [this] { log += "press "; },
                .onRelease = [this] { log += "release "; },
                .onDrag = [this](const Touch&, bool isInside) { log += isInside ? "in " : "out "; }};
    }

    Group& scene = Stage::scenes();
    std::string log;
};

}  // namespace

TEST_F(ButtonWidgetTest, CallsOnReleaseOnlyIfTheTouchBeginsAndEndsOnIt) {
    scene.add<ButtonWidget>(loggingParams());
    const struct {
        const char* description;
        std::vector<Point> path;  // pressed at the first point, released at the last
        const char* expectedLog;
    } cases[] = {
        {"a tap", {kOnButton, kOnButton}, "press release "},
        {"dragged off", {kOnButton, kOffButton, kOffButton}, "press out "},
        {"off and back", {kOnButton, kOffButton, kOnButton, kOnButton}, "press out in release "},
        {"came from elsewhere", {kOffButton, kOnButton, kOnButton}, ""},
    };
    for (const auto& each : cases) {
        log.clear();
        Touches::press(0, each.path.front());
        for (size_t i = 1; i + 1 < each.path.size(); ++i) Touches::move(0, each.path[i]);
        Touches::release(0, each.path.back());
        EXPECT_EQ(log, each.expectedLog) << each.description;
    }
    log.clear();
    Touches::press(0, kOnButton);
    Touches::cancelAll();  // for example during a phone call
    EXPECT_EQ(log, "press ");
}

TEST_F(ButtonWidgetTest, AcceptsTouchesWithinItsTouchMargin) {
    auto params = loggingParams();
    params.label.clear();
    params.style.touchMargin = 12;
    const ButtonWidget& button = scene.add<ButtonWidget>(std::move(params));
    for (const Point offset : {Point{60, 0}, {0, -30}, {64, 0}}) {
        Touches::press(0, kOnButton + offset);
        Touches::release(0, kOnButton + offset);
    }
    EXPECT_EQ(log, "press release press release ");
    EXPECT_EQ(button.contentBounds(), (Rect{50, 80, 100, 40}));
}

TEST_F(ButtonWidgetTest, PassesEveryTouchEventToOnEvent) {
    ButtonWidget::Params params{.style = kStyle, .position = kOnButton};
    params.onEvent = [this](const Touch& touch) { log += "bmec"[static_cast<int>(touch.phase)]; };
    scene.add<ButtonWidget>(std::move(params));
    Touches::press(0, kOnButton);
    Touches::move(0, kOffButton);
    Touches::release(0, kOffButton);
    EXPECT_EQ(log, "bmc");
    log.clear();
    Touches::press(0, kOffButton);
    Touches::release(0, kOnButton);
    EXPECT_EQ(log, "e");
}

TEST_F(ButtonWidgetTest, CanBeDisabledOrRemovedInOnRelease) {
    WeakRef<ButtonWidget> button;
    int releases = 0;
    auto params = ButtonWidget::Params{.style = kStyle, .position = kOnButton, .onRelease = [&] {
                                           if (++releases == 1)
                                               button->setEnabled(false);
                                           else
                                               button->remove();
                                       }};
    button = scene.add<ButtonWidget>(std::move(params));
    const auto tap = [] {
        Touches::press(0, kOnButton);
        Touches::release(0, kOnButton);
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

TEST_F(ButtonWidgetTest, BlocksTouchesBelowItEvenWhenDisabled) {
    scene.add<ButtonWidget>(loggingParams());
    scene.add<ButtonWidget>({.style = kStyle, .position = kOnButton, .isEnabled = false});
    Touches::press(0, kOnButton);
    Touches::release(0, kOnButton);
    EXPECT_EQ(log, "");
}

TEST_F(ButtonWidgetTest, KeepsTheAlignedEdgeOfItsLabelInPlace) {
    const struct {
        Text::Align align;
        double anchor;
        double position;  // x of the label's anchor, from the left edge of the button
    } cases[] = {{Text::Align::kLeft, 0, 13}, {Text::Align::kCenter, 0.5, 53}, {Text::Align::kRight, 1, 93}};
    for (const auto& each : cases) {
        ButtonStyle style = kStyle;
        style.label = {.offset = {3, 0}, .align = each.align};
        ButtonWidget& button = scene.add<ButtonWidget>({.style = style, .label = "1"});
        const Node& label = *button.children()[2];
        for (const char* text : {"1", "1 000 000"}) {
            button.setLabel(text);
            const Rect position = label.toParent().boundsOf(label.box());
            EXPECT_NEAR(position.x + each.anchor * position.width, each.position, 1e-6) << text;
        }
    }
}

TEST_F(ButtonWidgetTest, ScalesItsLabelAsTheStyleSays) {
    ButtonStyle style = kStyle;
    style.label.scale = {{2, 1}, Point{1, 3}};
    ButtonWidget& button = scene.add<ButtonWidget>({.style = style, .label = "Dig", .position = kOnButton});
    const Node& label = *button.children()[2];
    const Rect natural = label.box();
    EXPECT_EQ(Size(label.width(), label.height()), Size(2 * natural.width, natural.height));
    Touches::press(0, kOnButton);
    EXPECT_EQ(Size(label.width(), label.height()), Size(natural.width, 3 * natural.height));
}

TEST_F(ButtonWidgetTest, StateButtonShowsOneStateAtATime) {
    auto& button =
        scene.add<StateButton<bool>>({.states = {{true, loggingParams()}, {false, {.style = kStyle}}},
                                      .initialState = false,
                                      .position = kOnButton});
    const auto tap = [] {
        Touches::press(0, kOnButton);
        Touches::release(0, kOnButton);
    };
    tap();
    EXPECT_EQ(log, "");
    button.goToNextState();
    EXPECT_TRUE(button.currentState());
    tap();
    EXPECT_EQ(log, "press release ");
    button.goToPreviousState();
    EXPECT_FALSE(button.currentState());
}

TEST_F(ButtonWidgetTest, DoesNotCallOnReleaseIfHiddenDuringTheTouch) {
    Group& screen = scene.add<Group>();
    auto& potion = screen.add<StateButton<bool>>(
        {.states = {{true, loggingParams()}, {false, {.style = kStyle}}}, .initialState = true});
    std::string events;
    ButtonWidget::Params params{.style = kStyle, .position = kOffButton};
    params.onEvent = [&](const Touch& touch) { events += "bmec"[static_cast<int>(touch.phase)]; };
    screen.add<ButtonWidget>(std::move(params));

    potion.moveTo(kOnButton);
    Touches::press(0, kOnButton);
    potion.setState(false);
    Touches::release(0, kOnButton);
    EXPECT_EQ(log, "press ");

    Touches::press(0, kOffButton);
    screen.visible = false;
    Touches::release(0, kOffButton);
    EXPECT_EQ(events, "bc");
}

TEST_F(ButtonWidgetTest, StateButtonSupportsNoStatesAndDuplicateStates) {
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

TEST_F(ButtonWidgetTest, PassesTheTouchToCallbacksThatTakeIt) {
    scene.add<ButtonWidget>({.style = kStyle, .position = kOnButton, .onRelease = [this](const Touch& touch) {
                                 log += touch.position == kOnButton ? "on button" : "elsewhere";
                             }});
    scene.add<ButtonWidget>({.style = kStyle, .position = kOffButton, .onRelease = Callback<void()>()});
    for (const Point position : {kOnButton, kOffButton}) {
        Touches::press(0, position);
        Touches::release(0, position);
    }
    EXPECT_EQ(log, "on button");
}
