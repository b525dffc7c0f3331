#include <gtest/gtest.h>

#include <cmath>

#include "platform/Clock.h"
#include "platform/Frame.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"

namespace {

const Notification<ClockRecord, std::string> kCraftClocks{"kCraftClocks"};

class ZBRealWorldClocksTest : public testing::Test {
protected:
    ZBRealWorldClocksTest() {
        Clock::replaceWallTime([this] { return wallTime; });
    }
    ~ZBRealWorldClocksTest() override { Clock::replaceWallTime({}); }

    double wallTime = 1000;
    TemporaryFolder documents{Files::Folder::kDocuments};
    ZBRealWorldClocks::Params params{.notification = kCraftClocks, .tickDelay = 100};
};

TEST_F(ZBRealWorldClocksTest, ContinuesWhileTheGameIsClosed) {
    {
        ZBRealWorldClocks clocks(params);
        clocks.start();
        clocks.setClock("pick", 60'000);
    }
    wallTime += 30;
    ZBRealWorldClocks clocks(params);
    int received = 0;
    double fraction = -1;
    const Subscription listening = ZBNotification::listenFor(kCraftClocks, "pick", [&](auto& clock, auto&) {
        ++received;
        fraction = clock.elapsedFraction();
    });
    clocks.start();
    EXPECT_EQ(received, 1);
    EXPECT_EQ(fraction, 0.5);
    wallTime += 31;
    Frame::advanceFor(1000);
    EXPECT_GE(received, 8);
    EXPECT_EQ(fraction, 1);

    clocks.clearClock("pick");
    received = 0;
    Frame::advanceFor(1000);
    EXPECT_EQ(received, 0);
    EXPECT_TRUE(ZBRealWorldClocks::storedClocks().empty());
}

TEST_F(ZBRealWorldClocksTest, AnnouncesClocksWithTheirPhases) {
    params.dataNotifications = {{"pick", {"tools"}}, {"club", {"weapons"}}};
    params.staticFields = true;
    std::string received;
    const auto note = [&](auto&, auto& key) { received += key + " "; };
    const Subscription all = ZBNotification::listen(kCraftClocks, note);
    const Subscription tools = ZBNotification::listenFor(kCraftClocks, Phases{"tools"}, note);
    ZBRealWorldClocks clocks(params);
    clocks.start();
    for (const char* key : {"pick", "club", "secret"}) clocks.setClock(key, 60'000);
    EXPECT_EQ(std::exchange(received, ""), "pick pick club ");
    clocks.update();
    EXPECT_EQ(received, "club pick pick ");
    EXPECT_TRUE(ZBRealWorldClocks::storedClocks().contains("secret"));
}

TEST_F(ZBRealWorldClocksTest, KeepsOtherClocksWhenChangedBeforeTheStart) {
    ZBRealWorldClocks(params).setClock("pick", 60'000);
    ZBRealWorldClocks(params).setClock("club", 60'000);
    EXPECT_THROW(ZBRealWorldClocks(params).setClock("never", std::nan("")), std::invalid_argument);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().size(), 2);
    ZBRealWorldClocks(params).clearAllClocks();
    EXPECT_TRUE(ZBRealWorldClocks::storedClocks().empty());
}

TEST_F(ZBRealWorldClocksTest, MayBeStoppedByAListener) {
    ZBRealWorldClocks clocks(params);
    clocks.start();
    clocks.setClock("pick", 60'000);
    const Subscription stopping = ZBNotification::listen(kCraftClocks, [&](auto&, auto&) { clocks.stop(); });
    clocks.setClock("club", 0);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().size(), 2);
}

TEST_F(ZBRealWorldClocksTest, KeepsRemainingTimeIfTheDeviceClockIsSetBack) {
    ZBRealWorldClocks clocks(params);
    clocks.start();
    clocks.setClock("pick", 60'000);
    wallTime -= 900;
    const auto remainingTime = [] { return ZBRealWorldClocks::storedClocks().at("pick").remainingTime(); };
    EXPECT_EQ(remainingTime(), 60);
    Frame::advanceFor(200);
    wallTime += 40;
    EXPECT_EQ(remainingTime(), 20);
}

TEST_F(ZBRealWorldClocksTest, KeepsAStartTimeInTheFuture) {
    ZBRealWorldClocks clocks(params);
    clocks.start();
    clocks.setAbsoluteClock("event", {wallTime + 60, wallTime + 90});
    wallTime += 30;
    Frame::advanceFor(200);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().at("event").startTime, 1060);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().at("event").endTime, 1090);
}

// A listener destroys the object in `setClock`, at a tick, in `start`, and in `setClock` before `start`.
TEST_F(ZBRealWorldClocksTest, MayBeDestroyedByAListener) {
    std::unique_ptr<ZBRealWorldClocks> clocks;
    const auto begin = [&] {
        clocks = std::make_unique<ZBRealWorldClocks>(params);
        clocks->start();
    };
    begin();
    clocks->setClock("pick", 60'000);
    const Subscription listening = ZBNotification::listen(kCraftClocks, [&](auto& clock, auto&) {
        if (clock.elapsedFraction() == 1) clocks.reset();
    });
    clocks->setClock("club", 0);
    EXPECT_FALSE(clocks);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().size(), 2);

    ZBRealWorldClocks(params).clearAllClocks();
    begin();
    clocks->setClock("pick", 1000);
    clocks->setClock("club", 1000);
    wallTime += 1;
    Frame::advanceFor(200);
    EXPECT_FALSE(clocks);

    begin();
    Frame::advanceFor(200);
    EXPECT_FALSE(clocks);

    clocks = std::make_unique<ZBRealWorldClocks>(params);
    clocks->setClock("sword", 60'000);
    EXPECT_FALSE(clocks);
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().size(), 3);
}

TEST_F(ZBRealWorldClocksTest, ReturnsTheElapsedFraction) {
    struct Case {
        ClockRecord clock;
        double fraction;
    };
    for (const Case& c : {Case{{1000, 1000}, 1}, Case{{2000, 2000}, 1}, Case{{900, 1300}, 0.25},
                          Case{{1100, 1200}, 0}, Case{{1000, 900}, 1}, Case{{0, 10}, 1}})
        EXPECT_EQ(c.clock.elapsedFraction(), c.fraction) << c.clock.startTime << " " << c.clock.endTime;
}

TEST_F(ZBRealWorldClocksTest, UpdatesStoredClocksIfTheDeviceClockIsSetBack) {
    ZBRealWorldClocks(params).setClock("pick", 60'000);
    wallTime -= 900;
    ZBRealWorldClocks::updateStoredClocks();
    wallTime += 40;
    ZBRealWorldClocks::updateStoredClocks();
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().at("pick").remainingTime(), 20);

    wallTime += 80;
    ZBRealWorldClocks::updateStoredClocks();
    wallTime -= 900;
    ZBRealWorldClocks::updateStoredClocks();
    EXPECT_EQ(ZBRealWorldClocks::storedClocks().at("pick").remainingTime(), -60)
        << "a finished clock isn't restarted";
}

TEST_F(ZBRealWorldClocksTest, DoesNotRewriteTheFileAfterAllClocksHaveFinished) {
    ZBRealWorldClocks clocks(params);
    clocks.start();
    clocks.setClock("pick", 90'000);
    const auto isFileRewritten = [&] {
        wallTime += 70;
        const auto before = Files::read(params.filename, Files::Folder::kDocuments);
        ZBRealWorldClocks::updateStoredClocks();
        Frame::advanceFor(200);
        return Files::read(params.filename, Files::Folder::kDocuments) != before;
    };
    EXPECT_TRUE(isFileRewritten());
    EXPECT_TRUE(isFileRewritten()) << "saved once more after its end";
    EXPECT_FALSE(isFileRewritten());
}

}  // namespace
