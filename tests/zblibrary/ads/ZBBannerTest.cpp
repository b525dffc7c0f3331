#include <gtest/gtest.h>

#include <utility>

#include "platform/Frame.h"
#include "zblibrary/ads/ZBBanner.h"

namespace {

std::string story;  // "+a" asked, "-a" hidden
std::function<void(bool)> lateAnswer;

enum class Mood { kReady, kEmpty, kSilent };

struct Network : BannerNetwork {
    Network(char itsName, Mood itsMood) : name(itsName), mood(itsMood) {}
    void showBanner(const BannerPlace&, std::function<void(bool)> onLoaded) override {
        story += {'+', name};
        if (mood == Mood::kSilent)
            lateAnswer = onLoaded;
        else
            onLoaded(mood == Mood::kReady);
    }
    void hideBanner() override { story += {'-', name}; }
    char name;
    Mood mood;
};

// Only the first network is ever drawn, the others follow it.
class ZBBannerTest : public testing::Test {
protected:
    ~ZBBannerTest() override { ZBBanner::stop(); }

    static void start(const std::vector<Mood>& moods, double cyclingPeriod = 0) {
        Json entries = Json::array();
        ZBBanner::Networks networks;
        for (size_t i = 0; i < moods.size(); ++i) {
            const char name = static_cast<char>('a' + i);
            entries.push_back({{"name", std::string(1, name)},
                               {"enabled", true},
                               {"type", {"banner"}},
                               {"bannerWeight", i == 0 ? 1 : 0},
                               {"bannerBackfillPriority", i + 1}});
            networks.emplace(std::string(1, name), std::make_unique<Network>(name, moods[i]));
        }
        ZBBanner::start(AdsDocument({{"configs", {{"banner", {{"cyclingPeriod", cyclingPeriod}}}}},
                                     {"networks", std::move(entries)}}),
                        std::move(networks));
        story.clear();
        ZBBanner::showBanner({});
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(story, "");
    }
};

TEST_F(ZBBannerTest, AsksEachNetworkOnceUntilOneHasABanner) {
    start({Mood::kEmpty, Mood::kEmpty, Mood::kReady});
    EXPECT_EQ(after(60'000), "+a-a+b-b+c");
    start({Mood::kEmpty, Mood::kEmpty});
    EXPECT_EQ(after(60'000), "+a-a+b-b");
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
    lateAnswer(true);
    EXPECT_EQ(after(0), "-a");
}

}  // namespace
