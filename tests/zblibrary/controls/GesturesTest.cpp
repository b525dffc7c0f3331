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

constexpr const char* kNames[] = {"tap",   "left",         "upper left", "up",         "upper right",
                                  "right", "bottom right", "down",       "bottom left"};

// A field under two fingers.
class Gestures : public testing::Test {
protected:
    Gestures() {
        Screen::setPixelSize({960, 640});
        field = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    }
    ~Gestures() override {
        Touches::cancelAll();
        field->remove();
    }

    // Moves there in one step after `ms`, and lifts the finger.
    static void swipe(Point way, double ms) {
        Touches::press(0, {200, 150});
        Frame::advanceFor(ms);
        Touches::move(0, Point{200, 150} + way);
        Touches::release(0, Point{200, 150} + way);
    }

    WeakRef<TouchArea> field;
    std::string heard;
};

TEST_F(Gestures, SwipesAreToldByTheirSpeedOrTheirWay) {
    int beneath = 0;
    const auto on = [&](Swipe swipe, const Touch&) { heard += "lrud"[static_cast<int>(swipe)]; };
    auto swipes = listenForSwipes(*field, on);
    field->onTouch = [&](const Touch&) { return ++beneath > 0; };
    const struct {
        Point way;
        double ms;
        const char* expected;
    } cases[] = {
        {{60, 0}, 400, "r"}, {{30, 0}, 400, ""}, {{-80, -70}, 100, "lu"}, {{0, 5}, 0, "d"}, {{0, 0}, 0, ""}};
    for (const auto& [way, ms, expected] : cases) {
        heard.clear();
        swipe(way, ms);
        EXPECT_EQ(heard, expected) << way.x << ' ' << way.y;
    }
    EXPECT_EQ(beneath, 15) << "the field's own listener hears all of it";

    heard.clear();
    swipes = listenForSwipes(*field, on, {.xLimit = 50});
    Touches::press(0, {200, 150});
    Touches::move(0, {149, 150});
    EXPECT_EQ(heard, "l");
    Touches::move(0, {100, 150});
    Touches::release(0, {100, 150});
    EXPECT_EQ(heard, "l");
    Touches::press(0, {50, 150});  // beside the field
    Touches::move(0, {110, 150});
    Touches::release(0, {110, 150});
    EXPECT_EQ(heard, "lr");
    swipes.cancel();
    swipe({-100, 0}, 0);
    EXPECT_EQ(heard, "lr");
}

TEST_F(Gestures, ASwipeMayRemoveWhatItWasMadeOn) {
    auto& page = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    const auto swipes = listenForSwipes(page, [&](Swipe swipe, const Touch&) {
        heard += "lrud"[static_cast<int>(swipe)];
        page.remove();
    });
    swipe({-80, -70}, 100);
    EXPECT_EQ(heard, "l");
}

TEST_F(Gestures, AreToldOnceAllFingersAgree) {
    Point start;
    GestureRecognizer gestures(
        {.parentGroup = Stage::top(), .group = *field, .callback = [&](Gesture gesture, const auto& fingers) {
             heard += kNames[static_cast<int>(gesture)] + std::to_string(fingers.size()) + " ";
             start = fingers.front().start;
         }});
    auto& ground = Stage::top().add<TouchArea>(Rect{0, 0, 480, 320});
    ground.toBack();
    gestures.start();
    EXPECT_TRUE(Touches::isMultitouch());
    const auto move = [&](std::initializer_list<Point> ways) {
        Touches::press(0, {200, 150});
        for (const Point way : ways) Touches::move(0, Point{200, 150} + way);
        Touches::release(0, Touches::positionOf(0));
    };
    move({{35, 5}});
    move({{35, 25}, {35, 35}, {0, 0}});
    move({{5, -8}});
    move({{12, 0}});
    move({{-40, -31}});
    EXPECT_EQ(heard, "right1 bottom right1 tap1 upper left1 ");

    heard.clear();
    Touches::press(0, {150, 150});
    Touches::press(1, {250, 150});
    Touches::move(0, {150, 110});
    EXPECT_EQ(heard, "");
    Touches::move(1, {250, 110});
    EXPECT_EQ(heard, "up2 ");
    EXPECT_EQ(start, Point(150, 150));
    Touches::release(0, {150, 110});
    Touches::release(1, {250, 110});
    EXPECT_EQ(heard, "up2 ");

    heard.clear();
    Touches::press(0, {200, 150});
    Touches::cancelAll();         // the phone rings
    Touches::press(0, {20, 20});  // outside
    Touches::move(0, {80, 20});
    Touches::release(0, {80, 20});
    gestures.stop();
    EXPECT_FALSE(Touches::isMultitouch());
    move({{35, 5}});
    EXPECT_EQ(heard, "");
    ground.remove();
}

TEST_F(Gestures, GoOnAfterAFingerFromOutside) {
    GestureRecognizer gestures(
        {.parentGroup = *field, .group = *field, .callback = [&](Gesture gesture, const auto& fingers) {
             heard += kNames[static_cast<int>(gesture)] + std::to_string(fingers.size()) + " ";
         }});
    gestures.start();
    Touches::press(0, {200, 150});
    Touches::press(1, {50, 150});
    Touches::move(1, {110, 150});
    Touches::move(1, {50, 150});
    Touches::release(1, {50, 150});
    Touches::release(0, {200, 150});
    swipe({35, 5}, 0);
    EXPECT_EQ(heard, "tap1 right1 ");
}

TEST_F(Gestures, HaveSeveralFingersAsLongAsAnyOfThemNeedsThem) {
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

TEST_F(Gestures, MayEndWhenTheyAreTold) {
    std::optional<GestureRecognizer> gestures;
    gestures.emplace(
        GestureRecognizer::Params{.parentGroup = *field,
                                  .group = *field,
                                  .callback = [&, told = std::string("once ")](Gesture, const auto&) {
                                      gestures.reset();
                                      heard += told;
                                  }});
    gestures->start();
    Touches::press(0, {200, 150});
    auto& above = Stage::top().add<TouchArea>(Rect{100, 100, 200, 100});
    above.onTouch = [&](const Touch&) { return (heard += "above "), true; };
    Touches::move(0, {240, 150});
    Touches::move(0, {241, 150});
    EXPECT_EQ(heard, "once above ") << "the finger is free again";
    above.remove();
}

TEST_F(Gestures, TheLatestFingerSteers) {
    const auto severalFingers = Touches::requestMultitouch();
    Point way;
    const auto listening = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        heard +=
            "bmec"[static_cast<int>(touch.phase)] + std::to_string(static_cast<int>(touch.position.x)) + " ";
        if (touch.phase == Touch::Phase::kMoved) way = touch.position - touch.start;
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
    EXPECT_EQ(heard, "b110 m230 m130 e130 ");
    EXPECT_EQ(way, Point(20, 0)) << "from where that finger came down";

    heard.clear();
    Touches::press(0, {110, 150});
    control.deactivate();
    Touches::move(0, {120, 150});
    EXPECT_EQ(heard, "b110 e110 ");

    heard.clear();
    const auto onlyOnce = ZBNotification::listen(kTouchControl, [&](const Touch& touch) {
        if (touch.isOver()) control.deactivate();
    });
    control.activate();
    Touches::press(2, {110, 150});
    Touches::release(2, {110, 150});
    EXPECT_EQ(heard, "b110 e110 ");
}

TEST(TiltControl, PutsTheTiltBetweenItsBounds) {
    using enum Accelerometer::Orientation;
    TiltControl control({.bounds = {0, 0, 100, 200}, .supportedOrientations = {kPortrait, kLandscapeRight}});
    const auto at = [&](Point gravity) {
        Accelerometer::notifyReading({.gravity = gravity, .instant = {}});
        return control.position();
    };
    control.calibrate();  // nothing has been read yet
    EXPECT_EQ(at({0.5, 0}), (Point{50, 100})) << "not active yet";
    control.activate();
    EXPECT_EQ(at({0, 0}), (Point{50, 100}));
    EXPECT_EQ(at({0.5, -0.5}), (Point{100, 200}));
    EXPECT_EQ(at({-2, 0.25}), (Point{0, 50}));
    Accelerometer::notifyOrientation(kPortraitUpsideDown);  // not one of its own
    EXPECT_EQ(at({-0.25, 0}), (Point{25, 100}));
    Accelerometer::notifyOrientation(kLandscapeRight);
    EXPECT_EQ(at({0, -0.25}), (Point{75, 100}));
    control.calibrate();
    EXPECT_EQ(at({0, -0.25}), (Point{50, 100}));
    control.deactivate();
    Accelerometer::notifyOrientation(kOther);
}

}  // namespace
