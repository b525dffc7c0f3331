#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "platform/Errors.h"
#include "platform/Journal.h"
#include "support/LocalServer.h"
#include "support/StorageTest.h"
#include "zblibrary/analytics/ZBAnalytics.h"

namespace {

class ZBAnalyticsTest : public StorageTest {
protected:
    ZBAnalyticsTest() {
        Journal::startRecording();
        Journal::takeNotes();
    }
    ~ZBAnalyticsTest() override { ZBAnalytics::stop(); }

    static int countLines(const std::string& message) {
        const auto notes = Journal::takeNotes();
        return static_cast<int>(std::ranges::count_if(notes, [&](const std::string& note) {
            return note.ends_with("ZBAnalytics :: debug :: " + message);
        }));
    }
};

TEST_F(ZBAnalyticsTest, ReportsTheInstallationOnce) {
    const std::string hit = "Sending event hit \tZB-General\tInstall\tWindows Phone\t";
    ZBAnalytics::start({.propertyId = {.microsoft = "id"}}, ZBStore::kMicrosoft);
    EXPECT_EQ(countLines(hit), 0) << "only sent after all services have started";
    testing::internal::CaptureStderr();
    Frame::advance();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "ZBAnalytics :: debug :: " + hit + "\n");
    EXPECT_EQ(countLines(hit), 1);

    restart();
    ZBAnalytics::start({.propertyId = {.microsoft = "id"}}, ZBStore::kMicrosoft);
    Frame::advance();
    EXPECT_EQ(countLines(hit), 0);
}

TEST_F(ZBAnalyticsTest, ReportsErrorsWithoutAConfiguration) {
    ZBAnalytics::start({}, ZBStore::kMicrosoft);
    for (int frame = 0; frame < 3; ++frame)
        Errors::protect([] { throw std::runtime_error("ZBAnalyticsTest: expected error"); });
    EXPECT_EQ(countLines("Sending error hit \tZBAnalyticsTest: expected error"), 1);
}

TEST_F(ZBAnalyticsTest, ReadsTheSampleRateFromTheServer) {
    const LocalServer server({LocalServer::okResponse("{\"sampleRate\": 25}"), LocalServer::okResponse("{}"),
                              LocalServer::okResponse("")});
    for (const std::string expected : {"Setting sample rate to \t25", "Setting sample rate to \t100",
                                       "ZBAnalytics :: Error ::  Download of analytics information failed"}) {
        ZBAnalytics::start({.propertyId = {.microsoft = "id"}, .url = server.url()}, ZBStore::kMicrosoft);
        EXPECT_TRUE(LocalServer::waitUntil([&] {
            const auto notes = Journal::takeNotes();
            return std::ranges::any_of(notes,
                                       [&](const std::string& note) { return note.ends_with(expected); });
        })) << expected;
    }
}

TEST_F(ZBAnalyticsTest, SendsTheSegmentOfAValueAsLabel) {
    ZBAnalytics::start({}, ZBStore::kMicrosoft);
    const std::vector<double> segments = ZBAnalytics::buildSegments(10, 35);
    EXPECT_EQ(segments, (std::vector<double>{10, 20, 30}));
    EXPECT_TRUE(ZBAnalytics::buildSegments(10, 5).empty());
    const std::vector<double> fineSegments = ZBAnalytics::buildSegments(0.1, 0.3);
    struct Case {
        const std::vector<double>& segments;
        double value;
        const char* label;
    };
    for (const auto& [given, value, label] :
         {Case{segments, 9, "<10"}, Case{segments, 10, "10~20"}, Case{segments, 29.5, "20~30"},
          Case{segments, 30, ">30"}, Case{segments, 45, ">30"}, Case{fineSegments, 0.25, "0.2~0.3"},
          Case{fineSegments, 0.3, ">0.3"}}) {
        ZBAnalytics::sendSegmentedValueHit("c", "a", given, value);
        EXPECT_EQ(countLines(fmt::format("Sending event hit \tc\ta\t{}\t{}", label, value)), 1) << value;
    }
}

TEST_F(ZBAnalyticsTest, SendsSocialHitsAsEventsAndLevelsAsScreens) {
    ZBAnalytics::start({}, ZBStore::kMicrosoft);
    ZBAnalytics::sendSocialHit("Chirps", "ZB-Post");
    EXPECT_EQ(countLines("Sending event hit \tZB-Social\tChirps\tZB-Post\t"), 1);
    ZBAnalytics::setGameLevel(3);
    EXPECT_EQ(countLines("Setting screen name: \tGameLevel-Level3"), 1);
    ZBAnalytics::setGameLevel(2, 5);
    EXPECT_EQ(countLines("Setting screen name: \tGameLevel-Pack2-Level5"), 1);
}

TEST_F(ZBAnalyticsTest, SendsEarlyHitsToTheTrackerAfterTheStart) {
    struct : AnalyticsTracker {
        void newTracker(std::string_view id) override { log += fmt::format("new {}, ", id); }
        void sendErrorHit(std::string_view description) override { log += description; }
        std::string log;
    } tracker;
    ZBAnalytics::stop();
    ZBAnalytics::start({}, ZBStore::kApple);  // removes stored hits of other tests
    ZBAnalytics::stop();
    ZBAnalytics::sendErrorHit(std::string("a damaged ") + "file");
    const auto returnTracker = [&](ZBStore) -> AnalyticsTracker& { return tracker; };
    ZBAnalytics::start({.propertyId = {.android = "and", .iOS = "ios"}, .tracker = returnTracker},
                       ZBStore::kApple);
    EXPECT_EQ(tracker.log, "new ios, a damaged file");
    ZBAnalytics::stop();
}

}  // namespace
