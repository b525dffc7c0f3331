#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <limits>

#include "platform/Clock.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/Reminders.h"
#include "zblibrary/device/ZBLocalNotifications.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

constexpr double kHour = 3600;
constexpr double kNoon = 1'700'049'600;  // 15 November 2023, 12:00 UTC

class ZBLocalNotificationsTest : public testing::Test {
protected:
    ZBLocalNotificationsTest() {
        setenv("TZ", "UTC", 1);
        tzset();
        Clock::replaceWallTime([] { return kNoon; });
        ZBSettings::start({});
    }
    ~ZBLocalNotificationsTest() override {
        ZBSettings::stop();
        Reminders::cancelAll();
        Clock::replaceWallTime({});
    }
    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(ZBLocalNotificationsTest, MovesNotificationsIntoTheTimeWindow) {
    struct Case {
        double hoursFromNow;
        bool dontReschedule;
        OccurrenceReport expected;
    };
    for (const Case& c :
         {Case{3, false, {true, false, 3 * kHour}}, Case{10.5, false, {true, true, 21 * kHour}},
          Case{19.25, false, {true, true, 21 * kHour}}, Case{10.5, true, {false, true, 21 * kHour}}}) {
        Reminders::cancelAll();
        const auto result = ZBLocalNotifications::registerAlways(
            {.alert = "Come!", .timeWindow = TimeWindow{9, 21, c.dontReschedule}}, c.hoursFromNow * kHour);
        ASSERT_EQ(result.occurrences.size(), 1);
        EXPECT_EQ(result.scheduled, c.expected.scheduled) << c.hoursFromNow;
        EXPECT_EQ(result.occurrences[0].rescheduled, c.expected.rescheduled) << c.hoursFromNow;
        EXPECT_EQ(result.occurrences[0].secondsFromNow, c.expected.secondsFromNow) << c.hoursFromNow;
        EXPECT_EQ(Reminders::scheduled().size(), c.expected.scheduled ? 1 : 0);
    }
}

TEST_F(ZBLocalNotificationsTest, SchedulesAllOccurrencesOrNone) {
    const auto result =
        ZBLocalNotifications::registerAlways({.alert = "Come!", .timeWindow = TimeWindow{9, 21, true}}, kHour,
                                             {.times = 3, .afterSeconds = 6 * kHour});
    EXPECT_FALSE(result.scheduled);
    EXPECT_EQ(result.occurrences.size(), 4);
    EXPECT_TRUE(Reminders::scheduled().empty());
    constexpr int kForever = std::numeric_limits<int>::max();
    EXPECT_THROW(ZBLocalNotifications::registerAlways({}, kHour, {.times = kForever}), std::invalid_argument);
}

TEST_F(ZBLocalNotificationsTest, SchedulesNothingWhileDisabled) {
    EXPECT_TRUE(ZBLocalNotifications::registerIfEnabled({.alert = "Come!"}, 60).scheduled);
    EXPECT_EQ(Reminders::scheduled(), (std::vector<Reminder>{{.alert = "Come!", .time = kNoon + 60}}));
    ZBLocalNotifications::setEnableLocalNotifications(false);
    EXPECT_TRUE(Reminders::scheduled().empty());
    EXPECT_FALSE(ZBLocalNotifications::registerIfEnabled({.alert = "Come!"}, 60).scheduled);
    EXPECT_TRUE(Reminders::scheduled().empty());

    // Disabling again keeps reminders that other code has scheduled, unless it is forced.
    Reminders::schedule({.alert = "Come!"});
    ZBLocalNotifications::setEnableLocalNotifications(false);
    EXPECT_FALSE(Reminders::scheduled().empty());
    ZBLocalNotifications::setEnableLocalNotifications(false, true);
    EXPECT_TRUE(Reminders::scheduled().empty());
}

TEST_F(ZBLocalNotificationsTest, ForwardsToThePlugin) {
    struct Phone : ReminderPlugin {
        void askPermission() override { calls += "ask "; }
        void schedule(const Reminder& reminder) override { calls += reminder.alert + " "; }
        void cancelAll() override { calls += "cancel "; }
        void setBadge(int number) override { calls += std::to_string(number); }
        std::string calls;
    };
    const auto phone = std::make_shared<Phone>();
    NativePlugin<ReminderPlugin>::provide("reminders", phone);
    ZBLocalNotifications::start();
    ZBLocalNotifications::registerIfEnabled({.alert = "Come!"}, 60);
    ZBLocalNotifications::unregisterAll();
    ZBLocalNotifications::clearBadge();
    EXPECT_EQ(phone->calls, "ask Come! cancel 0");
    NativePlugin<ReminderPlugin>::withdraw("reminders");
}

TEST_F(ZBLocalNotificationsTest, HandlesUtcDatesInOtherTimeZones) {
    setenv("TZ", "Asia/Tokyo", 1);
    tzset();
    const UTCDate noon{.year = 2023, .month = 11, .day = 15, .hour = 12};
    EXPECT_EQ(ZBLocalNotifications::getUTCDate(), noon);
    ZBLocalNotifications::registerUTC({.alert = "Come!", .timeWindow = TimeWindow{1, 2, true}},
                                      ZBLocalNotifications::formatUTCDate(kNoon + 90));
    EXPECT_EQ(Reminders::scheduled(), (std::vector<Reminder>{{.alert = "Come!", .time = kNoon + 90}}));
}

}  // namespace
