#include <gtest/gtest.h>

#include <deque>
#include <utility>

#include "platform/Frame.h"
#include "zblibrary/ads/ZBBanner.h"

namespace {

std::string story;  // "+a" asked, "-a" hidden

enum class Mood { kReady, kEmpty, kSilent, kBroken };

struct Network : AdNetwork, BannerNetwork {
    Network(char itsName, Mood itsMood) : name(itsName), mood(itsMood) {}
    bool init(const Json&, const Callbacks&) override { return true; }
    BannerNetwork* banners() override { return this; }
    void showBanner(const BannerPlace&, std::function<void(bool)> onLoaded) override {
        story += {'+', name};
        if (mood == Mood::kBroken) throw std::runtime_error("a broken network");
        if (mood == Mood::kSilent)
            lateAnswer = onLoaded;
        else
            onLoaded(mood == Mood::kReady);
    }
    void hideBanner() override { story += {'-', name}; }
    char name;
    Mood mood;
    std::function<void(bool)> lateAnswer;
};

// Only the first network is ever drawn, the others follow it.
class ZBBannerTest : public testing::Test {
protected:
    ~ZBBannerTest() override { ZBBanner::stop(); }

    void start(const std::vector<Mood>& moods, double cyclingPeriod = 0) {
        ZBBanner::stop();
        networks.clear();
        ZBBanner::start();
        ZBBanner::setCyclingPeriod(cyclingPeriod);
        for (const Mood mood : moods) {
            const auto place = static_cast<double>(networks.size());
            const char name = static_cast<char>('a' + networks.size());
            ZBBanner::addNetwork(
                {.name = {name}, .banner = {{.weight = 1 - place, .backfillPriority = place + 1}}},
                networks.emplace_back(name, mood));
        }
        story.clear();
        ZBBanner::showBanner();
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(story, "");
    }

    std::deque<Network> networks;
};

TEST_F(ZBBannerTest, AsksTheOthersAndTheFirstAgainUntilOneHasABanner) {
    start({Mood::kEmpty, Mood::kBroken, Mood::kReady});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a+c");
    start({Mood::kEmpty, Mood::kEmpty});
    EXPECT_EQ(after(60'000), "+a-a+b-b+a-a");
}

TEST_F(ZBBannerTest, ChangesItEveryNowAndThen) {
    start({Mood::kReady}, 45);
    EXPECT_EQ(after(44'000), "+a");
    EXPECT_EQ(after(2000), "-a+a");
    ZBBanner::hideBanner();
    EXPECT_EQ(after(60'000), "-a");
}

TEST_F(ZBBannerTest, HidesWhatComesTooLate) {
    start({Mood::kSilent, Mood::kReady});
    EXPECT_EQ(after(14'900), "+a");
    EXPECT_EQ(after(200), "-a+b");
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(0), "-a");
}

TEST_F(ZBBannerTest, AsksNobodyElseWhileANetworkHasNotAnswered) {
    start({Mood::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(10'000), "+a-a");
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(0), "-a+a") << "that one was for the place before";
    ZBBanner::hideBanner();
    networks[0].lateAnswer(true);
    EXPECT_EQ(after(60'000), "-a-a") << "nobody wants it any more";

    start({Mood::kSilent});
    ZBBanner::hideBanner();
    ZBBanner::showBanner();
    EXPECT_EQ(after(15'100), "+a-a+a") << "a silent one holds up nobody for long";
}

}  // namespace
