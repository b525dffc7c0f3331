#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "zblibrary/controls/GestureRecognizer.h"
#include "zblibrary/controls/Swipe.h"
#include "zblibrary/controls/TiltControl.h"
#include "zblibrary/controls/TouchControl.h"

namespace {

constexpr const char* kGestureNames[] = {"tap",   "left",         "upper left", "up",         "upper right",
                                         "right", "bottom right", "down",       "bottom left"};

// Touches on a field of 200 by 100 units.
class GesturesTest : public testing::Test {
protected:
    GesturesTest() {
        Screen::setPixelSize({960, 640});
        field = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    }
    ~GesturesTest() override {
        Touches::cancelAll();
        field->remove();
    }

    // Presses the centre of the field, moves by `delta` in one step after `ms`, and releases.
    static void swipe(Point delta, double ms) {
        Touches::press(0, {200, 150});
        Frame::advanceFor(ms);
        Touches::move(0, Point{200, 150} + delta);
        Touches::release(0, Point{200, 150} + delta);
    }

    WeakRef<TouchArea> field;
    std::string log;
};

TEST_F(GesturesTest, SwipesAreRecognizedBySpeedOrDistance) {
    int fieldTouches = 0;
    const auto on = [&](Swipe swipe, const Touch&) { log += "lrud"[static_cast<int>(swipe)]; };
    auto swipes = listenForSwipes(*field, on);
    field->onTouch = [&](const Touch&) { return ++fieldTouches > 0; };
    const struct {
        Point delta;
        double ms;
        const char* expected;
    } cases[] = {
        {{60, 0}, 400, "r"}, {{30, 0}, 400, ""}, {{-80, -70}, 100, "lu"}, {{0, 5}, 0, "d"}, {{0, 0}, 0, ""}};
    for (const auto& [delta, ms, expected] : cases) {
        log.clear();
        swipe(delta, ms);
        EXPECT_EQ(log, expected) << delta.x << ' ' << delta.y;
    }
    EXPECT_EQ(fieldTouches, 15) << "onTouch of the field still receives every event";

    log.clear();
    swipes = listenForSwipes(*field, on, {.xLimit = 50});
    Touches::press(0, {200, 150});
    Touches::move(0, {149, 150});
    EXPECT_EQ(log, "l");
    Touches::move(0, {100, 150});
    Touches::release(0, {100, 150});
    EXPECT_EQ(log, "l");
    Touches::press(0, {50, 150});  // outside the field
    Touches::move(0, {110, 150});
    Touches::release(0, {110, 150});
    EXPECT_EQ(log, "lr");
    swipes.cancel();
    swipe({-100, 0}, 0);
    EXPECT_EQ(log, "lr");
}

TEST_F(GesturesTest, ANodeCanBeRemovedInOnSwipe) {
    auto& page = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    const auto swipes = listenForSwipes(page, [&](Swipe swipe, const Touch&) {
        log += "lrud"[static_cast<int>(swipe)];
        page.remove();
    });
    TouchControl control(page);
    control.activate();
    const Subscription ends = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        if (touch.isOver()) log += " end";
    });
    swipe({-80, -70}, 100);
    EXPECT_EQ(log, "l end");
}

TEST_F(GesturesTest, AListenerCanEndItselfOrRemoveItsNode) {
    auto swipes = std::make_unique<Subscription>();
    *swipes = listenForSwipes(*field, [&](Swipe, const Touch&) {
        log += "swipe ";
        swipes.reset();
    });
    swipe({-80, -70}, 100);  // two swipes at once: left and up
    EXPECT_EQ(log, "swipe ");

    TouchControl control(*field);
    control.activate();
    const Subscription removing =
        ZBNotification::listen(kTouchControl, [&](const Touch&) { field->remove(); });
    const Subscription later = listenForSwipes(*field, [&](Swipe, const Touch&) { log += "never "; });
    auto& newField = Stage::top().add<TouchArea>(Rect{300, 200, 10, 10});
    Touches::press(0, {200, 150});
    EXPECT_FALSE(field);
    EXPECT_EQ(log, "swipe ");
    field = newField;  // removed by the destructor
}

TEST_F(GesturesTest, RecognizerCallsBackOnceAllFingersMakeTheSameGesture) {
    Point start;
    GestureRecognizer gestures(
        {.parentGroup = Stage::top(), .group = *field, .callback = [&](Gesture gesture, const auto& fingers) {
             log += kGestureNames[static_cast<int>(gesture)] + std::to_string(fingers.size()) + " ";
             start = fingers.front().start;
         }});
    auto& background = Stage::top().add<TouchArea>(Rect{0, 0, 480, 320});
    background.toBack();
    gestures.start();
    EXPECT_TRUE(Touches::isMultitouch());
    const auto move = [&](std::initializer_list<Point> deltas) {
        Touches::press(0, {200, 150});
        for (const Point delta : deltas) Touches::move(0, Point{200, 150} + delta);
        Touches::release(0, Touches::positionOf(0));
    };
    move({{35, 5}});
    move({{35, 25}, {35, 35}, {0, 0}});
    move({{5, -8}});
    move({{12, 0}});
    move({{-40, -31}});
    EXPECT_EQ(log, "right1 bottom right1 tap1 upper left1 ");

    log.clear();
    Touches::press(0, {150, 150});
    Touches::press(1, {250, 150});
    Touches::move(0, {150, 110});
    EXPECT_EQ(log, "");
    Touches::move(1, {250, 110});
    EXPECT_EQ(log, "up2 ");
    EXPECT_EQ(start, Point(150, 150));
    Touches::release(0, {150, 110});
    Touches::release(1, {250, 110});
    EXPECT_EQ(log, "up2 ");

    log.clear();
    Touches::press(0, {200, 150});
    Touches::cancelAll();         // for example during a phone call
    Touches::press(0, {20, 20});  // outside the field
    Touches::move(0, {80, 20});
    Touches::release(0, {80, 20});
    gestures.stop();
    EXPECT_FALSE(Touches::isMultitouch());
    move({{35, 5}});
    EXPECT_EQ(log, "");
    background.remove();
}

TEST_F(GesturesTest, RecognizerStillWorksAfterATouchFromOutside) {
    GestureRecognizer gestures(
        {.parentGroup = *field, .group = *field, .callback = [&](Gesture gesture, const auto& fingers) {
             log += kGestureNames[static_cast<int>(gesture)] + std::to_string(fingers.size()) + " ";
         }});
    gestures.start();
    Touches::press(0, {200, 150});
    Touches::press(1, {50, 150});
    Touches::move(1, {110, 150});
    Touches::move(1, {50, 150});
    Touches::release(1, {50, 150});
    Touches::release(0, {200, 150});
    swipe({35, 5}, 0);
    EXPECT_EQ(log, "tap1 right1 ");
}

TEST_F(GesturesTest, MultitouchStaysOnWhileAnyRecognizerNeedsIt) {
    const GestureRecognizer::Params params{.parentGroup = *field, .group = *field, .callback = {}};
    std::optional<GestureRecognizer> before(std::in_place, params), after(std::in_place, params);
    before->start();
    after->start();
    before.reset();
    EXPECT_TRUE(Touches::isMultitouch());
    after->stop(true);
    EXPECT_TRUE(Touches::isMultitouch());
    after.reset();
    EXPECT_FALSE(Touches::isMultitouch());
}

TEST_F(GesturesTest, RecognizerCanBeDestroyedInItsCallback) {
    std::optional<GestureRecognizer> gestures;
    gestures.emplace(
        GestureRecognizer::Params{.parentGroup = *field,
                                  .group = *field,
                                  .callback = [&, text = std::string("once ")](Gesture, const auto&) {
                                      gestures.reset();
                                      log += text;
                                  }});
    gestures->start();
    Touches::press(0, {200, 150});
    auto& above = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    above.onTouch = [&](const Touch&) { return (log += "above "), true; };
    Touches::move(0, {240, 150});
    Touches::move(0, {241, 150});
    EXPECT_EQ(log, "once above ") << "the recognizer has released the focus of the touch";
    above.remove();
}

TEST_F(GesturesTest, TouchControlFollowsTheLatestFinger) {
    const auto multitouch = Touches::requestMultitouch();
    Point delta;
    const auto subscription = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        log +=
            "bmec"[static_cast<int>(touch.phase)] + std::to_string(static_cast<int>(touch.position.x)) + " ";
        if (touch.phase == Touch::Phase::kMoved) delta = touch.position - touch.start;
    });
    TouchControl control(*field);
    EXPECT_FALSE(control.position());
    control.activate();
    Touches::press(0, {110, 150});
    Touches::press(1, {220, 150});
    Touches::move(0, {120, 150});
    Touches::move(1, {230, 150});
    Touches::release(1, {230, 150});
    EXPECT_EQ(control.position(), (Point{120, 150})) << "where the first finger is";
    Touches::move(0, {130, 150});
    Touches::release(0, {130, 150});
    EXPECT_EQ(log, "b110 m230 m130 e130 ");
    EXPECT_EQ(delta, Point(20, 0)) << "relative to the start of the same finger";

    log.clear();
    Touches::press(0, {110, 150});
    control.deactivate();
    Touches::move(0, {120, 150});
    EXPECT_EQ(log, "b110 e110 ");

    log.clear();
    const auto onlyOnce = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        if (touch.isOver()) control.deactivate();
    });
    control.activate();
    Touches::press(2, {110, 150});
    Touches::release(2, {110, 150});
    EXPECT_EQ(log, "b110 e110 ");
}

TEST(TiltControl, MapsTheTiltToAPointWithinItsBounds) {
    using enum Accelerometer::Orientation;
    TiltControl control({.bounds = {0, 0, 100, 200}, .supportedOrientations = {kPortrait, kLandscapeRight}});
    const auto at = [&](Point gravity) {
        Accelerometer::notifyReading({.gravity = gravity, .instant = {}});
        return control.position();
    };
    control.calibrate();  // no reading yet
    EXPECT_EQ(at({0.5, 0}), (Point{50, 100})) << "not active yet";
    control.activate();
    EXPECT_EQ(at({0, 0}), (Point{50, 100}));
    EXPECT_EQ(at({0.5, -0.5}), (Point{100, 200}));
    EXPECT_EQ(at({-2, 0.25}), (Point{0, 50}));
    Accelerometer::notifyOrientation(kPortraitUpsideDown);  // ignored: not in supportedOrientations
    EXPECT_EQ(at({-0.25, 0}), (Point{25, 100}));
    Accelerometer::notifyOrientation(kLandscapeRight);
    EXPECT_EQ(at({0, -0.25}), (Point{75, 100}));
    control.calibrate();
    EXPECT_EQ(at({0, -0.25}), (Point{50, 100}));
    control.deactivate();
    Accelerometer::notifyOrientation(kOther);
}

}  // namespace
