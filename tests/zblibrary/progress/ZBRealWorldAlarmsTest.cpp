#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/progress/ZBRealWorldAlarms.h"

namespace {

const Notification<double, std::string> kAlarm{"alarm"};

class RealWorldAlarms : public testing::Test {
protected:
    RealWorldAlarms() {
        Clock::replaceWallTime([this] { return wallTime; });
    }
    ~RealWorldAlarms() override { Clock::replaceWallTime({}); }

    void wait(int seconds) {
        for (int i = 0; i < seconds; ++i) {
            ++wallTime;
            Frame::advance(1000);
        }
    }
    std::string takeReceived() { return std::exchange(received, ""); }

    double wallTime = 1000;
    std::string received;
    Subscription listening = ZBNotification::listen(
        kAlarm, [this](double time, auto& what) { received += fmt::format("{}@{} ", what, time); });
    TemporaryFolder documents{Files::Folder::kDocuments};
    const ZBRealWorldAlarms::Params params{.notification = kAlarm};
};

}  // namespace

TEST_F(RealWorldAlarms, AreAnnouncedInOrderOfTime) {
    ZBRealWorldAlarms alarms(params);
    alarms.start();
    alarms.newAlarm("late", 9000);
    alarms.newAlarm("first", 5000);
    alarms.newAbsoluteAlarm("second", 1005);
    alarms.newAbsoluteAlarm("too late", 990);
    EXPECT_THROW(alarms.newAlarm("never", std::nan("")), std::invalid_argument);
    wait(4);
    EXPECT_EQ(takeReceived(), "");
    Subscription broken =
        ZBNotification::listen(kAlarm, [](double, auto&) { throw std::runtime_error("broken listener"); });
    wait(2);
    EXPECT_EQ(takeReceived(), "first@1005 second@1005 ");
    broken.cancel();
    alarms.cancelAllAlarmsOf("late");
    wait(9);
    EXPECT_EQ(takeReceived(), "");

    alarms.notifyPastAlarmsOf("first");  // past alarms stay until they are cleaned
    EXPECT_EQ(takeReceived(), "first@1005 ");
    alarms.newAlarm("first", 0);
    alarms.cleanAlarmsOf("first");
    EXPECT_EQ(alarms.schedule().size(), 3);
    alarms.notifyPastAlarmsOf("first");
    EXPECT_EQ(takeReceived(), "first@1015 ");
}

TEST_F(RealWorldAlarms, AreAnnouncedLateAfterSuspendSleepOrPause) {
    ZBRealWorldAlarms alarms(params);
    alarms.start();
    for (const int minute : {3, 1, 2, 60}) alarms.newAlarm(std::to_string(minute), minute * 60'000);
    wallTime += 200;  // no frames while the game is suspended
    Application::emit(Application::Event::kResume);
    Frame::advance();
    EXPECT_EQ(takeReceived(), "1@1060 2@1120 3@1180 ");
    alarms.newAlarm("slept", 3'600'000);
    wallTime += 7200;  // the computer has slept, without a suspend event
    Frame::advanceFor(6000);
    EXPECT_EQ(takeReceived(), "60@4600 slept@4800 ");

    alarms.pause();
    alarms.newAlarm("soon", 1000);
    wait(5);
    EXPECT_EQ(takeReceived(), "");
    alarms.resume();
    Frame::advance();
    EXPECT_EQ(takeReceived(), "soon@8401 ");
}

TEST_F(RealWorldAlarms, AreNotAnnouncedAfterAListenerCancelsOrDestroysThem) {
    for (const bool isDestroyed : {false, true}) {
        auto alarms = std::make_unique<ZBRealWorldAlarms>(params);
        alarms->start();
        const Subscription cancelling = ZBNotification::listen(kAlarm, [&](double, auto&) {
            if (isDestroyed)
                alarms.reset();
            else
                alarms->cancelAllAlarms();
        });
        for (const char* what : {"x", "y"}) alarms->newAlarm(what, 1000);
        wait(2);
        EXPECT_EQ(takeReceived(), fmt::format("x@{} ", wallTime - 1));
    }
}

TEST_F(RealWorldAlarms, SurviveARestart) {
    {
        ZBRealWorldAlarms alarms(params);
        alarms.start();
        alarms.newAlarm("past", 10'000);
        alarms.newAlarm("next", 60'000);
        alarms.stop();
    }
    ZBRealWorldAlarms alarms(params);
    alarms.newAlarm("new", 70'000);  // before `start`; must not overwrite the saved alarms
    wallTime += 20;
    alarms.start();
    wait(60);
    EXPECT_EQ(takeReceived(), "next@1060 new@1070 ");
    alarms.notifyPastAlarmsOf("past");
    EXPECT_EQ(takeReceived(), "past@1010 ");
}
