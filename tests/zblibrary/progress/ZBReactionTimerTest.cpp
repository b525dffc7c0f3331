#include <fmt/format.h>
#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "zblibrary/progress/ZBReactionTimer.h"

namespace {

struct ReactionTimer : testing::Test {
    std::string heard;
    Subscription listening = ZBNotification::listen(kReactionTimerEvent, [this](auto& event) {
        heard += event.phase == ReactionTimerEvent::Phase::kStop ? fmt::format("{:.0f} ", event.reactionTime)
                 : event.phase == ReactionTimerEvent::Phase::kGoal ? "goal "
                                                                   : "start ";
    });
    static void wait(double ms) { Frame::advance(ms); }
};

}  // namespace

TEST_F(ReactionTimer, TellsHowLateOrEarlyThePlayerWas) {
    ZBReactionTimer timer({.timegoal = 1000, .timeout = 2000});
    timer.stop();  // it doesn't run
    timer.start();
    wait(200);
    timer.stop();
    EXPECT_EQ(std::exchange(heard, ""), "start -800 ");

    timer.start();
    wait(1000);
    wait(300);
    timer.stop();
    EXPECT_EQ(std::exchange(heard, ""), "start goal 300 ");

    timer.start();
    timer.strikeGoal();
    wait(2000);
    EXPECT_EQ(std::exchange(heard, ""), "start goal 1000 ");  // stopped by itself, seen from the planned goal

    timer.start();
    timer.reset();
    wait(5000);
    EXPECT_EQ(heard, "start ");
    EXPECT_EQ(timer.reactionTime(), 0);
}

TEST_F(ReactionTimer, MayBeDestroyedByWhoeverHearsOfIt) {
    using enum ReactionTimerEvent::Phase;
    for (const auto phase : {kStart, kGoal, kStop}) {
        auto timer =
            std::make_unique<ZBReactionTimer>(ZBReactionTimer::Params{.timegoal = 100, .timeout = 100});
        const Subscription ending = ZBNotification::listen(kReactionTimerEvent, [&](auto& event) {
            if (event.phase == phase) timer.reset();
        });
        timer->start();
        for (int i = 0; i < 3; ++i) wait(100);
        EXPECT_FALSE(timer);
    }
}

TEST_F(ReactionTimer, NeverCountsAPause) {
    ZBReactionTimer timer({.timegoal = 1000});
    timer.start();
    for (int i = 0; i < 2; ++i) {  // before the goal, and after it
        wait(500);
        timer.pause();
        wait(9000);
        timer.stop();  // a paused timer can't be stopped
        timer.resume();
        wait(500);
    }
    timer.stop();
    EXPECT_EQ(heard, "start goal 1000 ");
}
