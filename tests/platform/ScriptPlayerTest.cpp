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

bool isPlayed(const std::string& commands) {
    std::istringstream script(commands);
    return ScriptPlayer(std::cerr).run(script) == 0;
}

}  // namespace

TEST(ScriptPlayer, TapsWhatIsOnTheScreenWhileAnotherOfItsNameIsComingIn) {
    Screen::setPixelSize({960, 640});
    int taps = 0;
    for (const double y : {100, -20}) {
        auto& pebble = Stage::scenes().add<Circle>({.radius = 20});
        pebble.name = "pebble";
        pebble.moveTo({240, y});
        pebble.onTouch = [&](const Touch& touch) { return taps += touch.phase == Touch::Phase::kBegan; };
    }
    EXPECT_TRUE(isPlayed("tap pebble"));
    EXPECT_EQ(taps, 1);
    Stage::scenes().clear();
    Frame::advance();
}

TEST(ScriptPlayer, LetsOnlyTheWallClockRunWhileSuspended) {
    double clock = 0, wallTime = 0;
    const auto left = Application::on(Application::Event::kSuspend, [&] {
        clock -= Clock::frameTimestamp();
        wallTime -= Clock::wallTime();
    });
    const auto back = Application::on(Application::Event::kResume, [&] {
        clock += Clock::frameTimestamp();
        wallTime += Clock::wallTime();
    });
    EXPECT_TRUE(isPlayed("suspend\nwait 60000\nresume"));
    EXPECT_EQ(clock, 0);
    EXPECT_NEAR(wallTime, 60, .001);
}
