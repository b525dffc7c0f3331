/*
 * Checks the chronometer by the events it sends and the entity by the callbacks it receives. Both
 * work through `ZBNotification`: the fixture listens to the chronometer and writes a log, while
 * `Monster` logs what the game notifications cause. Time passes only through `Frame::advanceFor`.
 * Several tests stop, pause or destroy an object from within its own callback, so the code that
 * calls back must not use the object afterwards without care.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "platform/Callback.h"
#include "platform/Frame.h"
#include "zblibrary/screens/ZBChronometer.h"
#include "zblibrary/screens/ZBEntity.h"

namespace {

// Logs "t" and the time for each change, and "up" at the limit.
class ZBChronometerTest : public testing::Test {
protected:
    // Declared before the subscription, whose listener writes to it, so it is destroyed after the
    // subscription.
    std::string log;
    Subscription subscription =
        ZBNotification::listen(kChronometerEvent, [this](const ChronometerEvent& event) {
            log += event.phase == ChronometerEvent::Phase::kTimeUp
                       ? "up "
                       : fmt::format("t{} ", std::round(event.time));
        });
};

TEST_F(ZBChronometerTest, CountsDownAndRepeatsTimeUpUntilItIsStopped) {
    ZBChronometer chronometer({.countdown = true, .initialTime = 3});
    chronometer.start();
    Frame::advanceFor(5100);
    // The constructor already sends t3. The ticks at 1 and 2 s give t2 and t1, and those at 3, 4
    // and 5 s give the three "up"; the extra 100 ms leave room for the frames.
    EXPECT_EQ(log, "t3 t2 t1 up up up ") << "or one tick more, by the frames";
    EXPECT_EQ(chronometer.time(), 0);
    chronometer.stop();
    log.clear();
    Frame::advanceFor(2000);
    EXPECT_EQ(log, "");
}

TEST_F(ZBChronometerTest, CountsOnlyWhileItRuns) {
    ZBChronometer chronometer({.tick = -500, .maxTime = 60});
    Frame::advanceFor(3000);
    chronometer.start();
    Frame::advanceFor(1200);
    chronometer.pause();
    const double before = chronometer.time();
    EXPECT_NEAR(before, 1.2, 0.05);
    EXPECT_TRUE(chronometer.isPaused() && !chronometer.isStoped());
    Frame::advanceFor(3000);
    chronometer.update();
    chronometer.resume();
    EXPECT_EQ(chronometer.time(), before);
    // The negative tick of -500 works like 500: in 1200 ms there are ticks at 500 and 1000. The
    // rest of 200 ms is added by `pause` without being a tick.
    EXPECT_EQ(chronometer.tickCount(), 2);
    log.clear();
    chronometer.setTime(65);
    EXPECT_EQ(log, "up ");
    EXPECT_EQ(chronometer.time(), 60);
    // `setTime` is cut from 65 to the limit of 60, but the time that has really run stays as it
    // was.
    EXPECT_NEAR(chronometer.elapsedTime(), 1.2, 0.05);
}

TEST_F(ZBChronometerTest, IncludesTheTimeSinceTheLastTickWhenStopped) {
    ZBChronometer chronometer({.maxTime = 3.5});
    for (int run = 0; run < 3; ++run) {
        chronometer.start();
        Frame::advanceFor(900);
        // A second `start` must not lose the time that has run since the first.
        if (run == 1) chronometer.start();
        chronometer.stop();
        Frame::advanceFor(2000);
    }
    // Three runs of 0.9 s, each shorter than a tick, add up to 2.7 s. The next full tick would
    // pass the limit of 3.5, so "up" is the first event after that.
    EXPECT_NEAR(chronometer.time(), 2.7, 0.1);
    const Subscription stopping =
        ZBNotification::listen(kChronometerEvent, [&](const ChronometerEvent&) { chronometer.stop(); });
    chronometer.start();
    log.clear();
    Frame::advanceFor(5000);
    EXPECT_EQ(log, "up ") << "a listener that stops it is called once";
}

TEST_F(ZBChronometerTest, CanBePausedOrDestroyedByAListener) {
    auto chronometer =
        std::make_unique<ZBChronometer>(ZBChronometer::Params{.countdown = true, .initialTime = 2});
    // Removes the t2 that the constructor has sent.
    log.clear();
    const Subscription pausing =
        ZBNotification::listen(kChronometerEvent, [&](const ChronometerEvent& event) {
            if (event.phase == ChronometerEvent::Phase::kTimeUp) chronometer->pause();
        });
    chronometer->start();
    Frame::advanceFor(5000);
    EXPECT_EQ(log, "t1 up up ") << "the second event comes from pause(), which updates the time";
    chronometer->resume();
    const Subscription destroying =
        ZBNotification::listen(kChronometerEvent, [&](const ChronometerEvent&) { chronometer.reset(); });
    chronometer->pause();
    EXPECT_FALSE(chronometer);
}

class Monster : public ZBEntity {
public:
    std::string log;
    // Either may stay empty. They are called after the log entry, because they may destroy the
    // monster and its log.
    Callback<void()> inInit, inFinish;

private:
    void onInit() override {
        log += "init ";
        inInit();
    }
    void onPause() override { log += "pause "; }
    void onResume() override { log += "resume "; }
    void onFinish() override {
        log += "finish ";
        inFinish();
    }
};

TEST(ZBEntity, FollowsTheGameNotifications) {
    Monster monster;
    ZBNotification::notify(kPauseNotification);
    monster.init();
    monster.init();
    ZBNotification::notify(kPauseNotification);
    ZBNotification::notify(kResumeNotification);
    // Restarting a running entity finishes it and initializes it again. After the game is over,
    // neither a restart nor `init` brings it back.
    ZBNotification::notify(kRestartNotification);
    ZBNotification::notify(kGameOverNotification);
    ZBNotification::notify(kRestartNotification);
    monster.init();
    EXPECT_EQ(monster.log, "init pause resume finish init finish ");
}

TEST(ZBEntity, CanBeDestroyedInOnFinish) {
    // A restart would go on to `init` after `onFinish`, so this case also shows that it notices
    // the destruction.
    for (const auto* end : {&kGameOverNotification, &kRestartNotification}) {
        auto monster = std::make_unique<Monster>();
        monster->init();
        monster->inFinish = [&] {
            monster->finish();  // no effect: already finished
            monster.reset();
        };
        ZBNotification::notify(*end);
        EXPECT_FALSE(monster);
    }
}

TEST(ZBEntity, InitializesOnceAndCanBeDestroyedInOnInit) {
    auto monster = std::make_unique<Monster>();
    // Calling `init` from within `onInit` must do nothing, or the two would call each other
    // without end.
    monster->inInit = [&] { monster->init(); };
    monster->init();
    EXPECT_EQ(monster->log, "init ");
    monster->inInit = [&] { monster.reset(); };
    ZBNotification::notify(kRestartNotification);
    EXPECT_FALSE(monster);
}

}  // namespace
