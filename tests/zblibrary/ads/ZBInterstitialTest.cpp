#include <gtest/gtest.h>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ads/ZBInterstitial.h"

namespace {

enum class Mood { kReady, kEmpty, kSilent };

std::string story;  // who was asked for which screen, and what was shown
std::function<void()> closeAd;

struct Ad : Interstitial {
    explicit Ad(std::string ofNetwork) : network(std::move(ofNetwork)) {}
    void display(std::function<void()> onClose) override {
        story += "show " + network + ", ";
        closeAd = std::move(onClose);
    }
    std::string network;
};

struct Network : InterstitialNetwork {
    Network(std::string itsName, Mood itsMood) : name(std::move(itsName)), mood(itsMood) {}
    void prepareInterstitial(const std::string& screen, Answer answer) override {
        story += name + " for " + screen + ", ";
        if (mood == Mood::kReady) {
            auto ad = std::make_shared<Ad>(name);
            ad->screen = screen;
            answer(ad);
        } else if (mood == Mood::kEmpty) {
            answer(nullptr);
        }
    }
    std::string name;
    Mood mood;
};

class ZBInterstitialTest : public testing::Test {
protected:
    ~ZBInterstitialTest() override {
        ZBInterstitial::stop();
        Clock::replaceWallTime({});
    }

    // Networks are asked in this order.
    static void start(const std::vector<Mood>& moods, Json screens, Json settings = {}) {
        Json entries = Json::array();
        ZBInterstitial::Networks networks;
        for (size_t i = 0; i < moods.size(); ++i) {
            const std::string name(1, static_cast<char>('a' + i));
            entries.push_back({{"name", name},
                               {"enabled", true},
                               {"type", {"interstitial"}},
                               {"interstitialBackfillPriority", i + 1}});
            networks.emplace(name, std::make_unique<Network>(name, moods[i]));
        }
        const Json document{{"configs", {{"interstitial", std::move(settings)}}},
                            {"networks", std::move(entries)},
                            {"types", {{"interstitials", std::move(screens)}}}};
        story.clear();
        ZBInterstitial::start(AdsDocument(document), std::move(networks));
        Frame::advanceFor(200);
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(story, "");
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(ZBInterstitialTest, HasAnAdReadyForEveryScreenAndAfterEachTheNext) {
    start({Mood::kReady}, {{"Second", {{"initialLoadPriority", 2}}},
                           {"First", {{"initialLoadPriority", 1}}},
                           {"OnlyWhenAsked", {{"initialLoadPriority", -1}}}});
    EXPECT_EQ(after(100), "a for First, a for Second, ");
    EXPECT_TRUE(ZBInterstitial::showInterstitial("First"));
    EXPECT_FALSE(ZBInterstitial::showInterstitial("Second")) << "one at a time";
    EXPECT_EQ(after(1000), "show a, ");
    closeAd();
    EXPECT_EQ(after(1000), "a for First, a for OnlyWhenAsked, ");
}

TEST_F(ZBInterstitialTest, AsksTheNextNetworkWhenOneIsSlowOrHasNone) {
    start({Mood::kSilent, Mood::kEmpty, Mood::kReady}, {{"S", {{"initialLoadPriority", -1}}}});
    EXPECT_TRUE(ZBInterstitial::showInterstitial("S"));
    EXPECT_EQ(after(4900), "a for S, ");
    EXPECT_EQ(after(400), "b for S, c for S, show c, ");
}

TEST_F(ZBInterstitialTest, GivesUpWhenNobodyHasOne) {
    start({Mood::kEmpty, Mood::kSilent}, {{"S", {{"initialLoadPriority", -1}}}});
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(16'000), "a for S, b for S, ");
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(1000), "a for S, b for S, ");
}

TEST_F(ZBInterstitialTest, ShowsNothingToWhoeverHasLeft) {
    start({Mood::kSilent, Mood::kReady}, {{"S", {{"initialLoadPriority", -1}}}});
    ZBInterstitial::showInterstitial("S");
    ZBInterstitial::ignorePendingInterstitial();
    EXPECT_EQ(after(6000), "a for S, b for S, ");
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(0), "show b, ") << "it was kept";
}

TEST_F(ZBInterstitialTest, KeepsToTheRulesOfTheDocument) {
    const Json screens{{"S", Json::object()}, {"Always", {{"ignoreCutOff", true}}}, {"Never", {{"prob", 0}}}};
    start({Mood::kReady}, screens, {{"cutOffTimer", 60}, {"showAfterCalls", 2}});
    ZBInterstitial::showInterstitial("S");
    ZBInterstitial::stop();
    start({Mood::kReady}, screens, {{"cutOffTimer", 60}, {"showAfterCalls", 2}});
    const auto shows = [](const char* screen) {
        const std::string shown = (after(0), ZBInterstitial::showInterstitial(screen), after(100));
        if (shown.starts_with("show")) closeAd();
        Frame::advanceFor(100);
        return shown.starts_with("show");
    };
    EXPECT_FALSE(shows("S")) << "the second request since the installation";
    EXPECT_TRUE(shows("S"));
    EXPECT_FALSE(shows("S")) << "too soon";
    EXPECT_TRUE(shows("Always"));
    Frame::advanceFor(59'000);
    EXPECT_FALSE(shows("S")) << "too soon after the other screen";
    Frame::advanceFor(2000);
    EXPECT_FALSE(shows("Never"));
}

TEST_F(ZBInterstitialTest, ALongBreakEndsAnAdAndALongerOneRenewsThoseThatWait) {
    double now = 1'000'000;
    Clock::replaceWallTime([&] { return now; });
    const auto sleep = [&](double seconds) {
        Application::suspend();
        now += seconds;
        Application::resume();
    };
    start({Mood::kReady}, {{"S", Json::object()}});
    ZBInterstitial::showInterstitial("S");
    sleep(29);
    EXPECT_FALSE(ZBInterstitial::showInterstitial("S"));
    sleep(31);
    EXPECT_EQ(after(100), "a for S, show a, a for S, ");
    sleep(9 * 3600);
    EXPECT_EQ(after(100), "a for S, ");
}

TEST_F(ZBInterstitialTest, SurvivesAnyDocument) {
    for (const char* text : {"[]", "3", R"({"networks": 3, "types": {"interstitials": [1]}})",
                             R"({"networks": [3, {"enabled": true, "name": 7, "type": 1}],
                                 "types": {"interstitials": {"S": 1, "T": {"networks": [2, {"name": []}]}}}})"}) {
        ZBInterstitial::start(AdsDocument(*parseJson(text)), {});
        ZBInterstitial::showInterstitial("S");
        Frame::advanceFor(100);
        ZBInterstitial::stop();
    }
}

}  // namespace
