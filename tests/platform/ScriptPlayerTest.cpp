/*
 * Runs short scripts through `ScriptPlayer` and observes their effect on nodes and clocks.
 * Commands are separated by line breaks, and `play` is true if the player returns 0; its messages
 * go to the standard error stream.
 */
#include <gtest/gtest.h>

#include <iostream>
#include <sstream>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/ScriptPlayer.h"
#include "platform/Shape.h"
#include "platform/Stage.h"

namespace {

bool play(const std::string& commands) {
    std::istringstream script(commands);
    return ScriptPlayer(std::cerr).run(script) == 0;
}

}  // namespace

TEST(ScriptPlayer, PrefersNodesOnTheScreenIfSeveralHaveTheSameName) {
    Screen::setPixelSize({960, 640});
    int taps = 0;
    // The second pebble, which is added last, has its centre above the upper edge of the screen.
    for (const double y : {100, -20}) {
        auto& pebble = Stage::scenes().add<Circle>({.radius = 20});
        pebble.name = "pebble";
        pebble.moveTo({240, y});
        pebble.onTouch = [&](const Touch& touch) { return taps += touch.phase == Touch::Phase::kBegan; };
    }
    EXPECT_TRUE(play("tap pebble"));
    EXPECT_EQ(taps, 1);
    // The touch handlers refer to the local `taps`, so the nodes have to go before the test
    // returns.
    Stage::scenes().clear();
    Frame::advance();
}

TEST(ScriptPlayer, AdvancesOnlyTheWallClockWhileSuspended) {
    double frameTime = 0, wallTime = 0;
    // Subtracting at the start and adding at the end leaves the time that passed in between. The
    // script waits in milliseconds, while the clocks count seconds: 60000 becomes 60.
    const auto suspending = Application::on(Application::Event::kSuspend, [&] {
        frameTime -= Clock::frameTimestamp();
        wallTime -= Clock::wallTime();
    });
    const auto resuming = Application::on(Application::Event::kResume, [&] {
        frameTime += Clock::frameTimestamp();
        wallTime += Clock::wallTime();
    });
    EXPECT_TRUE(play("suspend\nwait 60000\nresume"));
    EXPECT_EQ(frameTime, 0);
    EXPECT_NEAR(wallTime, 60, .001);
}
