#include <gtest/gtest.h>

#include <deque>
#include <utility>

#include "platform/Frame.h"
#include "zblibrary/ads/ZBBanner.h"

namespace {

std::string bannerLog;  // "+a": banner requested; "-a": banner hidden

enum class BannerBehavior { kReady, kEmpty, kSilent, kBroken };

struct FakeBannerNetwork : AdNetwork, BannerNetwork {
    FakeBannerNetwork(char itsName, BannerBehavior itsBehavior) : name(itsName), behavior(itsBehavior) {}
    bool init(const Json&, const Callbacks&) override { return true; }
    BannerNetwork* banners() override { return this; }
    void showBanner(const BannerLayout&, Callback<void(bool)> onLoaded) override {
        bannerLog += {'+', name};
        if (behavior == BannerBehavior::kBroken) throw std::runtime_error("a broken network");
        if (behavior == BannerBehavior::kSilent)
            pendingCallback = onLoaded;
        else
            onLoaded(behavior == BannerBehavior::kReady);
    }
    void hideBanner() override { bannerLog += {'-', name}; }
    char name;
    BannerBehavior behavior;
    Callback<void(bool)> pendingCallback;
};

// The first network is always the first choice, because the others have no weight.
class ZBBannerTest : public testing::Test {
protected:
    ~ZBBannerTest() override { ZBBanner::stop(); }

    void start(const std::vector<BannerBehavior>& behaviors, double cyclingPeriod = 0) {
        ZBBanner::stop();
        networks.clear();
        ZBBanner::start();
        ZBBanner::setCyclingPeriod(cyclingPeriod);
        for (const BannerBehavior behavior : behaviors) {
            const auto index = static_cast<double>(networks.size());
            const char name = static_cast<char>('a' + networks.size());
            ZBBanner::addNetwork(
                {.name = {name}, .banner = {{.weight = 1 - index, .backfillPriority = index + 1}}},
                networks.emplace_back(name, behavior));
        }
        bannerLog.clear();
        ZBBanner::showBanner();
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(bannerLog, "");
    }

    std::deque<FakeBannerNetwork> networks;
};

TEST_F(ZBBannerTest, TriesOtherNetworksIfTheFirstHasNoBanner) {
    start({BannerBehavior::kEmpty, BannerBehavior::kBroken, BannerBehavior::kReady});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a+c");
    start({BannerBehavior::kEmpty, BannerBehavior::kEmpty});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a");
}

TEST_F(ZBBannerTest, ReplacesTheBannerAfterEachCyclingPeriod) {
    start({BannerBehavior::kReady}, 45);
    EXPECT_EQ(after(44'000), "+a");
    EXPECT_EQ(after(2000), "-a+a");
    ZBBanner::hideBanner();
    EXPECT_EQ(after(60'000), "-a");
}

TEST_F(ZBBannerTest, HidesABannerThatLoadsAfterTheTimeout) {
    start({BannerBehavior::kSilent, BannerBehavior::kReady});
    EXPECT_EQ(after(14'900), "+a");
    EXPECT_EQ(after(200), "-a+b");
    networks[0].pendingCallback(true);
    EXPECT_EQ(after(0), "-a");
}

TEST_F(ZBBannerTest, WaitsForTheNetworkBeforeTheNextRequest) {
    start({BannerBehavior::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(10'000), "+a-a");
    networks[0].pendingCallback(true);
    EXPECT_EQ(after(0), "-a+a") << "the first banner was for the earlier request";
    ZBBanner::hideBanner();
    networks[0].pendingCallback(true);
    EXPECT_EQ(after(60'000), "-a-a") << "the banner was hidden before it loaded";

    start({BannerBehavior::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(15'100), "+a-a+a") << "the next request starts after the time-out";
}

}  // namespace
