#include <gtest/gtest.h>

#include <string>

#include "platform/Frame.h"
#include "platform/Tween.h"

namespace {

class Box : public Node {
public:
    Rect box() const override { return {0, 0, 20, 10}; }
    std::string_view kind() const override { return "box"; }
};

std::unique_ptr<Node> independentNode;  // destroyed at exit, while a tween still runs

// Tests a tween of `box`, and records its callbacks in `calls`.
class Tweens : public testing::Test {
protected:
    Tween::Params recordingCalls(Tween::Params params) {
        const auto record = [this](const char* what) { return [=, this] { calls += what; }; };
        params.onStart = record("start ");
        params.onLoop = record("loop ");
        params.onStop = record("stop ");
        params.onCancel = record("cancel ");
        params.onComplete = record("complete ");
        return params;
    }
    static void runFor(double ms) {
        for (; ms > 0; ms -= 10) Frame::advance(10);
    }

    Group stage;
    Box& box = stage.add<Box>();
    std::string calls;
    Tween tween;
};

}  // namespace

TEST_F(Tweens, EndExactlyAtTheTargetValues) {
    box.moveTo({40, 7});
    tween = Tween::to(
        box,
        recordingCalls(
            {.x = 100, .width = 30, .yScale = 0.1, .alpha = 0, .tint = Color{1, 0, 0.5f, 1}, .time = 100}));
    runFor(50);
    EXPECT_DOUBLE_EQ(box.x, 70);
    EXPECT_DOUBLE_EQ(box.width(), 25);
    EXPECT_EQ(calls, "start ");
    runFor(50);
    EXPECT_EQ(box.position(), (Point{100, 7}));
    EXPECT_EQ(box.width(), 30);
    EXPECT_EQ(box.yScale, 0.1);
    EXPECT_EQ(box.alpha, 0);
    EXPECT_EQ(box.tint, (Color{1, 0, 0.5f, 1}));
    EXPECT_EQ(calls, "start stop complete ");
    EXPECT_TRUE(tween.isOver());
}

TEST_F(Tweens, AddToTheCurrentValuesWithDelta) {
    box.moveTo({40, 0});
    tween = Tween::to(box, {.x = 100, .delta = true, .time = 0});
    EXPECT_EQ(box.x, 40);
    runFor(10);
    EXPECT_EQ(box.x, 140);
}

TEST_F(Tweens, StartAtTheGivenValuesWithFrom) {
    tween = Tween::from(box, {.y = 100, .alpha = 0.5, .delta = true, .time = 100});
    EXPECT_EQ(box.y, 100);
    EXPECT_EQ(box.alpha, 1.5);
    runFor(100);
    EXPECT_EQ(box.y, 0);
    EXPECT_EQ(box.alpha, 1);
}

TEST_F(Tweens, DelayOnlyTheFirstPass) {
    tween = Tween::to(box, recordingCalls({.x = 100, .time = 100, .delay = 300, .loops = 2}));
    runFor(300);
    EXPECT_EQ(calls, "");
    runFor(150);
    EXPECT_DOUBLE_EQ(box.x, 50);
    EXPECT_EQ(calls, "start loop ");
    runFor(150);
    EXPECT_EQ(box.x, 100);
    EXPECT_EQ(calls, "start loop loop stop complete ");
}

TEST_F(Tweens, RunBackwardsEveryOtherPassWithBounce) {
    std::string marks;
    tween =
        Tween::to(box, {.x = 100,
                        .time = 100,
                        .easing = Easing::inQuad,
                        .loops = Tween::kForever,
                        .bounce = true,
                        .marks = {{0.25, [&] { marks += std::to_string(static_cast<int>(box.x)) + " "; }}}});
    runFor(120);
    EXPECT_DOUBLE_EQ(box.x, 64);  // 0.8²
    runFor(100);
    EXPECT_DOUBLE_EQ(box.x, 4);
    runFor(80);
    EXPECT_EQ(marks, "4 9 4 ");  // x before the steps at 30, 180 and 230 ms, which pass the mark
}

TEST_F(Tweens, ChangeNothingWhilePaused) {
    tween = Tween::to(box, {.x = 100, .time = 100, .delay = 50});
    runFor(30);
    tween.pause();
    runFor(2000);
    tween.resume();
    runFor(70);
    EXPECT_DOUBLE_EQ(box.x, 50);
}

TEST_F(Tweens, CallBackWhenCancelledButNotWhenDestroyed) {
    tween = Tween::to(box, recordingCalls({.x = 100}));
    runFor(10);
    tween.cancel();
    tween.cancel();
    EXPECT_EQ(calls, "start stop cancel ");
    tween = Tween::to(box, recordingCalls({.x = 100}));
    tween = {};
    runFor(1000);
    EXPECT_EQ(calls, "start stop cancel ");
    EXPECT_EQ(box.x, 2);
}

TEST_F(Tweens, AreCancelledWhenTheirNodeIsRemoved) {
    const struct {
        bool isSceneChange;  // the node is removed at the end of a frame
        const char* calls;
    } cases[] = {{false, "start stop cancelled at 10"}, {true, "start stop cancelled at 20"}};
    for (const auto& each : cases) {
        Group& screen = stage.add<Group>();
        Box& inside = screen.add<Box>();
        Tween::Params params = recordingCalls({.x = 100, .time = 100});
        params.onCancel = [&, again = params] {
            calls += "cancelled at " + std::to_string(static_cast<int>(inside.x));  // the node still exists
            tween = Tween::to(inside, again);  // does nothing: the node is removed
        };
        calls.clear();
        tween = Tween::to(inside, params);
        runFor(10);
        if (each.isSceneChange)
            Frame::atEnd([&] { screen.remove(); });
        else
            screen.remove();
        runFor(500);
        EXPECT_EQ(calls, each.calls);
    }
}

TEST_F(Tweens, CallNothingOnceTheirNodeIsDestroyed) {
    Tween::to(box, recordingCalls({.x = 100, .time = 100})).detach();
    runFor(50);
    box.remove();
    runFor(500);
    EXPECT_EQ(calls, "start ");

    Box& other = stage.add<Box>();
    auto count = std::make_shared<int>();
    tween = Tween::to(other, {.x = 100, .onStop = [count] { ++*count; }});
    tween.pause();
    other.remove();
    runFor(10);
    EXPECT_TRUE(tween.isOver());
    tween = {};
    runFor(10);
    EXPECT_EQ(count.use_count(), 1);
    EXPECT_EQ(*count, 0);

    // A node without a parent is destroyed at once, not at the end of the frame.
    independentNode = std::make_unique<Box>();
    tween = Tween::to(*independentNode, {.x = 100, .onStop = [count] { ++*count; }});
    runFor(10);
    independentNode.reset();
    runFor(10);
    EXPECT_TRUE(tween.isOver());
    independentNode = std::make_unique<Box>();
    tween = Tween::to(
        *independentNode,
        {.time = 0, .onStop = [] { independentNode.reset(); }, .onComplete = [count] { ++*count; }});
    runFor(10);
    EXPECT_EQ(*count, 0);
    independentNode = std::make_unique<Box>();
    Tween({.time = 1e9}).detach();  // still runs at exit
}

TEST_F(Tweens, SurviveCallbacksThatRemoveTheNodeOrReplaceTheTween) {
    Group& screen = stage.add<Group>();
    const auto removeScreen = [&] { screen.remove(); };
    std::vector<Tween> owned;
    for (int i = 0; i < 6; ++i) {
        Tween::Params params{.x = 1, .time = 20, .loops = i == 1 ? 1 : 0};
        if (i == 0) params.onStart = removeScreen;
        if (i == 1) params.onLoop = removeScreen;
        if (i == 2) params.onStep = [&](double) { removeScreen(); };
        if (i == 3) params.marks = {{0.5, removeScreen}};
        if (i == 4) params.onStop = removeScreen;
        if (i == 5) params.onComplete = removeScreen;
        owned.push_back(Tween::to(screen.add<Box>(), std::move(params)));
    }
    runFor(100);

    tween = Tween::to(
        box, {.x = 5, .time = 20, .onStop = [this] { tween = Tween::to(box, {.x = 9, .time = 20}); }});
    runFor(100);
    EXPECT_EQ(box.x, 9);
}

TEST_F(Tweens, ChangeTheNumbersInExtraGoals) {
    double offset = 1;
    std::vector<int> shown;
    tween = Tween(
        {.extraGoals = {{&offset, 3}}, .time = 40, .easing = Easing::outQuad, .onStep = [&](double done) {
             shown.push_back(static_cast<int>(done * 1000));
         }});
    runFor(40);
    EXPECT_EQ(offset, 3);
    EXPECT_EQ(shown, (std::vector{437, 750, 937, 1000}));
}

TEST(Easing, MatchesThePublishedFormulas) {
    struct Case {
        const char* name;
        double (*curve)(double);
        double atQuarter, atHalf, atThreeQuarters;
    };
    // Results of the published formulas, for a change of 1 in a time of 1.
    const Case cases[] = {
        {"inCubic", Easing::inCubic, 0.015625, 0.125, 0.421875},
        {"outQuint", Easing::outQuint, 0.762695, 0.96875, 0.999023},
        {"inOutQuart", Easing::inOutQuart, 0.03125, 0.5, 0.96875},
        {"outExpo", Easing::outExpo, 0.823223, 0.96875, 0.994476},
        {"inSine", Easing::inSine, 0.076120, 0.292893, 0.617317},
        {"inOutSine", Easing::inOutSine, 0.146447, 0.5, 0.853553},
        {"inCirc", Easing::inCirc, 0.031754, 0.133975, 0.338562},
        {"outElastic", Easing::outElastic, 0.911612, 1.015625, 1.005524},
        {"inOutElastic", Easing::inOutElastic, 0.011969, 0.5, 0.988031},
        {"inBack", Easing::inBack, -0.064137, -0.087698, 0.182590},
        {"inOutBack", Easing::inOutBack, -0.099682, 0.5, 1.099682},
        {"outBounce", Easing::outBounce, 0.472656, 0.765625, 0.972656},
        {"inBounce", Easing::inBounce, 0.027344, 0.234375, 0.527344},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(c.curve(0), 0) << c.name;
        EXPECT_EQ(c.curve(1), 1) << c.name;
        EXPECT_NEAR(c.curve(0.25), c.atQuarter, 1e-5) << c.name;
        EXPECT_NEAR(c.curve(0.5), c.atHalf, 1e-5) << c.name;
        EXPECT_NEAR(c.curve(0.75), c.atThreeQuarters, 1e-5) << c.name;
    }
}

TEST_F(Tweens, CallOnlyOnStopWhenStopped) {
    tween = Tween::to(box, recordingCalls({.x = 100, .time = 100}));
    runFor(50);
    tween.stop();
    tween.cancel();
    runFor(50);
    EXPECT_EQ(calls, "start stop ");
    EXPECT_DOUBLE_EQ(box.x, 50);
}

TEST_F(Tweens, JumpToTheEndWhenCompleted) {
    const struct {
        double passed;
        bool bounce;
        double end;
        const char* calls;
    } cases[] = {
        {20, false, 100, "mark stop complete "},  // during the delay
        {100, false, 100, "start mark stop complete "},
        {200, true, 0, "start mark loop mark stop complete "},  // while running backwards
    };
    for (const auto& each : cases) {
        calls.clear();
        box.x = 0;
        Tween::Params params = recordingCalls({.x = 100, .time = 100, .delay = 50, .bounce = each.bounce});
        params.loops = each.bounce ? Tween::kForever : 0;
        params.marks = {{0.75, [this] { calls += "mark "; }}};
        tween = Tween::to(box, params);
        runFor(each.passed);
        tween.pause();
        tween.complete();
        tween.complete();
        EXPECT_EQ(box.x, each.end) << each.calls;
        EXPECT_EQ(calls, each.calls);
    }
    tween = Tween::to(box, {.x = 50, .onStep = [this](double) { tween.complete(); }});
    runFor(10);
    EXPECT_EQ(box.x, 50);
    EXPECT_TRUE(tween.isOver());

    calls.clear();
    Tween::Params completing = recordingCalls({.x = 70, .completesOnCancelAll = true});
    completing.onStep = [](double) { Tween::cancelAll(); };
    tween = Tween::to(box, completing);
    runFor(10);
    EXPECT_EQ(calls, "start stop complete ");
}

TEST_F(Tweens, UseTheirTimeScale) {
    tween = Tween::to(box, {.x = 100, .time = 100, .delay = 50});
    tween.setTimeScale(0.5);
    runFor(140);
    EXPECT_DOUBLE_EQ(box.x, 20);
    tween.setTimeScale(2);
    runFor(30);
    EXPECT_DOUBLE_EQ(box.x, 80);
}

TEST_F(Tweens, PauseAllSkipsPopupsAndResumeAllResumesEverything) {
    Group& popup = stage.add<Group>();
    popup.ignoresPauseAll = true;
    tween = Tween::to(box, {.x = 100, .time = 100});
    const Tween opening = Tween::to(popup, {.x = 100, .time = 100});
    Tween::pauseAll();
    runFor(50);
    EXPECT_EQ(box.x, 0);
    EXPECT_DOUBLE_EQ(popup.x, 50);
    popup.adopt(box);
    Tween::resumeAll();
    runFor(50);
    EXPECT_DOUBLE_EQ(box.x, 50);
}

TEST_F(Tweens, FollowACurve) {
    const auto curve = [](double time) { return Point{time, time * time}; };
    tween = Tween::to(box, {.x = 500,
                            .alpha = 0,
                            .parametrizedCurve = {.startT = 10, .curve = curve},
                            .time = 100,
                            .easing = Easing::inQuad,
                            .loops = 1,
                            .bounce = true});
    runFor(50);
    EXPECT_EQ(box.position(), curve(60));
    runFor(70);
    EXPECT_EQ(box.position(), curve(30)) << "the curve always runs forward";
    runFor(80);
    EXPECT_EQ(box.position(), curve(110));
    EXPECT_EQ(box.alpha, 1);

    Point target;
    tween =
        Tween({.parametrizedCurve = {.curve = curve, .moveTo = [&](Point position) { target = position; }},
               .time = 20});
    runFor(20);
    EXPECT_EQ(target, curve(20));
}

TEST_F(Tweens, ChangeNumbersThroughAccessors) {
    double speed = 10;
    const Tween::Accessor accessor{.read = [&] { return speed / 2; },
                                   .write = [&](double value) { speed = value * 2; }};
    tween = Tween({.extraGoals = {{accessor, 25}}, .time = 100});
    runFor(50);
    EXPECT_DOUBLE_EQ(speed, 30);
    runFor(50);
    EXPECT_EQ(speed, 50);
}

TEST_F(Tweens, AreCancelledWhenTheirFunctionsThrow) {
    const auto fail = [](double) -> double { throw std::runtime_error("no such stone"); };
    tween = Tween(recordingCalls({.extraGoals = {{Tween::Accessor{[] { return 0.; }, fail}, 1}}}));
    Tween easing = Tween::to(box, {.x = 100, .time = 100, .easing = fail});
    const auto moveTo = [](Point) { throw std::runtime_error("no such way"); };
    Tween moving(
        {.parametrizedCurve = {.curve = [](double) { return Point{}; }, .moveTo = moveTo}, .time = 1000});
    Tween next = Tween::to(box, {.y = 100, .time = 100});
    runFor(100);
    EXPECT_EQ(calls, "start stop cancel ");
    EXPECT_TRUE(easing.isOver());
    EXPECT_TRUE(moving.isOver());
    EXPECT_EQ(box.y, 100);
}
