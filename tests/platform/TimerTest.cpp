#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <vector>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"
#include "platform/Timer.h"

namespace {

// Records the times of the ticks and of the end, in ms since the start of the test.
class Timers : public testing::Test {
protected:
    void start(double duration, int count = 1) {
        timer = Timer({.duration = duration,
                       .count = count,
                       .onTick = [this] { ticks.push_back(std::round(Clock::frameTimestamp() - startTime)); },
                       .onEnd = [this] { end = std::round(Clock::frameTimestamp() - startTime); }});
    }
    static void runFor(double ms) {
        for (; ms > 0; ms -= 10) Frame::advance(10);
    }

    const double startTime = Clock::frameTimestamp();
    std::vector<double> ticks;
    double end = -1;
    Timer timer;
};

using Times = std::vector<double>;

}  // namespace

TEST_F(Timers, TickTheRequestedNumberOfTimes) {
    start(100, 3);
    runFor(1000);
    EXPECT_EQ(ticks, (Times{100, 200, 300}));
    EXPECT_EQ(end, 300);
    EXPECT_TRUE(timer.isOver());

    start(100, kEndlessCount);
    runFor(1000);
    EXPECT_EQ(ticks.size(), 3 + 10u);
    EXPECT_EQ(end, 300);
}

TEST_F(Timers, AreNotDelayedByRoundingErrors) {
    for (int duration = 10; duration < 5000; duration += 37) {
        ticks.clear();
        start(duration);
        Frame::advanceFor(duration);
        EXPECT_EQ(ticks.size(), 1u) << duration;
    }
}

TEST_F(Timers, KeepTheRemainingTimeWhilePaused) {
    start(1000, 3);
    runFor(1300);
    timer.pause();
    runFor(500);
    timer.pause();
    timer.resume();
    timer.resume();
    runFor(5000);
    EXPECT_EQ(ticks, (Times{1000, 2500, 3500}));
    EXPECT_EQ(end, 3500);
}

TEST_F(Timers, WaitAFullIntervalIfPausedInOnTick) {
    timer = Timer({.duration = 100, .count = kEndlessCount, .onTick = [this] {
                       ticks.push_back(std::round(Clock::frameTimestamp() - startTime));
                       timer.pause();
                   }});
    Frame::advance(130);
    timer.resume();
    runFor(200);
    EXPECT_EQ(ticks, (Times{130, 230}));
}

TEST_F(Timers, UseTheGlobalIntervalScale) {
    Timer::setIntervalScale(Timer::kSlow);
    start(1000);
    runFor(600);
    timer.pause();
    timer.resume();
    runFor(5000);
    Timer::setIntervalScale(Timer::kNormal);
    EXPECT_EQ(ticks, Times{2000});
}

TEST_F(Timers, NeverTickInTheFrameInWhichTheyStart) {
    int ticksOfSecond = 0;
    Timer second;
    timer = Timer({.onTick = [&] { second = Timer({.onTick = [&] { ++ticksOfSecond; }}); }});
    Frame::advance(10);
    EXPECT_EQ(ticksOfSecond, 0);
    Frame::advance(10);
    EXPECT_EQ(ticksOfSecond, 1);
}

TEST_F(Timers, TickOnceInALongFrameAndKeepTheirSchedule) {
    start(100, kEndlessCount);
    Frame::advance(250);
    runFor(150);
    EXPECT_EQ(ticks, (Times{250, 300, 400}));
}

TEST_F(Timers, MayCancelOrReplaceThemselvesAndDestroyTheirOwner) {
    struct Owner {
        Timer timer;
        std::vector<int> memory = {1, 2, 3};
    };
    auto owner = std::make_unique<Owner>();
    int calls = 0;
    owner->timer = Timer({.onTick =
                              [&] {
                                  owner.reset();
                                  ++calls;
                              },
                          .onEnd = [&] { calls += 100; }});
    runFor(50);
    EXPECT_EQ(calls, 1);  // no `onEnd`, because the timer was destroyed

    int ticksLeft = 2;
    timer = Timer({.duration = 10, .count = kEndlessCount, .onTick = [&] {
                       if (--ticksLeft == 0) timer.cancel();
                   }});
    runFor(100);
    EXPECT_EQ(ticksLeft, 0);

    int replaced = 0;
    timer = Timer({.duration = 10, .count = 5, .onTick = [&] {
                       const int captured = 7;  // must still exist after the timer is replaced
                       timer = Timer({.duration = 10, .onTick = [&] { ++replaced; }});
                       replaced += captured;
                   }});
    runFor(100);
    EXPECT_EQ(replaced, 8);
}

TEST_F(Timers, ContinueNextToATimerWithAnInvalidDuration) {
    const Timer invalid({.duration = std::nan(""), .count = kEndlessCount});
    start(100, 2);
    runFor(1000);
    EXPECT_EQ(ticks, (Times{100, 200}));
}

TEST_F(Timers, ContinueAfterAnExceptionInACallback) {
    std::string reported;
    const auto listening = Errors::onUnhandled([&](const std::string& text) { reported = text; });
    start(20);
    const Timer failing({.duration = 10, .onTick = [] { throw std::runtime_error("lost pick"); }});
    runFor(50);
    EXPECT_NE(reported.find("lost pick"), std::string::npos);
    EXPECT_EQ(ticks, Times{20});
}

TEST_F(Timers, ArePausedAndCancelledTogetherExceptServiceTimers) {
    start(100, kEndlessCount);
    int serviceTicks = 0;
    const ServiceTimer service({.duration = 100, .count = kEndlessCount, .onTick = [&] { ++serviceTicks; }});
    runFor(50);
    Timer::pauseAll();
    runFor(500);
    Timer::resumeAll();
    runFor(100);
    EXPECT_EQ(ticks, Times{600});
    Timer::cancelAll();
    runFor(500);
    EXPECT_EQ(ticks.size(), 1u);
    EXPECT_EQ(serviceTicks, 11);
}

TEST(Frame, DurationsAddUpToExactlyOneSecond) {
    for (const int rate : {60, 120, 30}) {
        Frame::setRate(rate);
        const Timer timer({.duration = 1000});
        for (int frame = 1; frame < rate; ++frame) Frame::advance();
        EXPECT_FALSE(timer.isOver()) << rate;
        Frame::advance();
        EXPECT_TRUE(timer.isOver()) << rate;
    }
}
