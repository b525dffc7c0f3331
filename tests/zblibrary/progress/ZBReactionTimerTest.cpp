#include <fmt/format.h>
#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "zblibrary/progress/ZBReactionTimer.h"

namespace {

struct ReactionTimer : testing::Test {
    std::string received;
    Subscription listening = ZBNotification::listen(kReactionTimerEvent, [this](auto& event) {
        received += event.phase == ReactionTimerEvent::Phase::kStop
                        ? fmt::format("{:.0f} ", event.reactionTime)
                    : event.phase == ReactionTimerEvent::Phase::kGoal ? "goal "
                                                                      : "start ";
    });
    static void wait(double ms) { Frame::advance(ms); }
};

}  // namespace

TEST_F(ReactionTimer, MeasuresHowLateOrEarlyThePlayerWas) {
    ZBReactionTimer timer({.timegoal = 1000, .timeout = 2000});
    timer.stop();  // ignored: it isn't running
    timer.start();
    wait(200);
    timer.stop();
    EXPECT_EQ(std::exchange(received, ""), "start -800 ");

    timer.start();
    wait(1000);
    wait(300);
    timer.stop();
    EXPECT_EQ(std::exchange(received, ""), "start goal 300 ");

    timer.start();
    timer.strikeGoal();
    wait(2000);
    // The time-out stops the timer. The reaction time counts from the planned goal, not from `strikeGoal`.
    EXPECT_EQ(std::exchange(received, ""), "start goal 1000 ");

    timer.start();
    timer.reset();
    wait(5000);
    EXPECT_EQ(received, "start ");
    EXPECT_EQ(timer.reactionTime(), 0);
}

TEST_F(ReactionTimer, MayBeDestroyedByAListener) {
    using enum ReactionTimerEvent::Phase;
    for (const auto phase : {kStart, kGoal, kStop}) {
        auto timer =
            std::make_unique<ZBReactionTimer>(ZBReactionTimer::Params{.timegoal = 100, .timeout = 100});
        const Subscription destroying = ZBNotification::listen(kReactionTimerEvent, [&](auto& event) {
            if (event.phase == phase) timer.reset();
        });
        timer->start();
        for (int i = 0; i < 3; ++i) wait(100);
        EXPECT_FALSE(timer);
    }
}

TEST_F(ReactionTimer, DoesNotCountPauses) {
    ZBReactionTimer timer({.timegoal = 1000});
    timer.start();
    for (int i = 0; i < 2; ++i) {  // one pause before the goal, one after it
        wait(500);
        timer.pause();
        wait(9000);
        timer.stop();  // ignored while paused
        timer.resume();
        wait(500);
    }
    timer.stop();
    EXPECT_EQ(received, "start goal 1000 ");
}
