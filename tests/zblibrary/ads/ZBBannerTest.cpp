#include <gtest/gtest.h>

#include <deque>
#include <utility>

#include "platform/Frame.h"
#include "zblibrary/ads/ZBBanner.h"

namespace {

std::string bannerStory;  // "+a" asked, "-a" hidden

enum class BannerMood { kReady, kEmpty, kSilent, kBroken };

struct Banners : AdNetwork, BannerNetwork {
    Banners(char itsName, BannerMood itsMood) : name(itsName), mood(itsMood) {}
    bool init(const Json&, const Callbacks&) override { return true; }
    BannerNetwork* banners() override { return this; }
    void showBanner(const BannerLayout&, Callback<void(bool)> onLoaded) override {
        bannerStory += {'+', name};
        if (mood == BannerMood::kBroken) throw std::runtime_error("a broken network");
        if (mood == BannerMood::kSilent)
            lateAnswer = onLoaded;
        else
            onLoaded(mood == BannerMood::kReady);
    }
    void hideBanner() override { bannerStory += {'-', name}; }
    char name;
    BannerMood mood;
    Callback<void(bool)> lateAnswer;
};

// Only the first network is ever drawn, the others follow it.
class ZBBannerTest : public testing::Test {
protected:
    ~ZBBannerTest() override { ZBBanner::stop(); }

    void start(const std::vector<BannerMood>& moods, double cyclingPeriod = 0) {
        ZBBanner::stop();
        networks.clear();
        ZBBanner::start();
        ZBBanner::setCyclingPeriod(cyclingPeriod);
        for (const BannerMood mood : moods) {
            const auto place = static_cast<double>(networks.size());
            const char name = static_cast<char>('a' + networks.size());
            ZBBanner::addNetwork(
                {.name = {name}, .banner = {{.weight = 1 - place, .backfillPriority = place + 1}}},
                networks.emplace_back(name, mood));
        }
        bannerStory.clear();
        ZBBanner::showBanner();
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(bannerStory, "");
    }

    std::deque<Banners> networks;
};

TEST_F(ZBBannerTest, AsksTheOthersAndTheFirstAgainUntilOneHasABanner) {
    start({BannerMood::kEmpty, BannerMood::kBroken, BannerMood::kReady});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a+c");
    start({BannerMood::kEmpty, BannerMood::kEmpty});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a");
}

TEST_F(ZBBannerTest, ChangesItEveryNowAndThen) {
    start({BannerMood::kReady}, 45);
    EXPECT_EQ(after(44'000), "+a");
    EXPECT_EQ(after(2000), "-a+a");
    ZBBanner::hideBanner();
    EXPECT_EQ(after(60'000), "-a");
}

TEST_F(ZBBannerTest, HidesWhatComesTooLate) {
    start({BannerMood::kSilent, BannerMood::kReady});
    EXPECT_EQ(after(14'900), "+a");
    EXPECT_EQ(after(200), "-a+b");
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(0), "-a");
}

TEST_F(ZBBannerTest, AsksNobodyElseWhileANetworkHasNotAnswered) {
    start({BannerMood::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(10'000), "+a-a");
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(0), "-a+a") << "that one was for the place before";
    ZBBanner::hideBanner();
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(60'000), "-a-a") << "nobody wants it any more";

    start({BannerMood::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(15'100), "+a-a+a") << "a silent one holds up nobody for long";
}

}  // namespace
