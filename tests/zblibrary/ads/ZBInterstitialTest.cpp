#include <gtest/gtest.h>

#include <deque>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Frame.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ads/ZBInterstitial.h"

namespace {

enum class InterstitialBehavior { kReady, kEmpty, kSilent };

std::string interstitialLog;  // requests for ads, and ads that were shown

struct FakeInterstitialNetwork : AdNetwork, InterstitialNetwork {
    FakeInterstitialNetwork(std::string itsName, InterstitialBehavior itsBehavior)
        : name(std::move(itsName)), behavior(itsBehavior) {}
    bool init(const Json&, const Callbacks& newCallbacks) override {
        callbacks = newCallbacks;
        return true;
    }
    InterstitialNetwork* interstitials() override { return this; }
    void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) override {
        interstitialLog += name + " for " + screen + ", ";
        if (behavior == InterstitialBehavior::kSilent) return;
        made = behavior == InterstitialBehavior::kReady ? std::make_shared<Interstitial>(Interstitial{screen})
                                                        : nullptr;
        onPrepared(made);
        onPrepared(nullptr);  // only the first response counts
    }
    void displayInterstitial(const Ad& ad, const std::string&) override {
        interstitialLog += "show " + name + ", ";
        shown = ad;
    }
    Ad getPreparedInterstitial(const std::string&) override { return preloaded; }
    bool validateCache(const Ad& ad) override { return ad->screen != expiredScreen; }

    std::string name;
    InterstitialBehavior behavior;
    Callbacks callbacks{};
    Ad made{}, shown{}, preloaded{};
    std::string expiredScreen{};  // the ad for this screen has expired
};

class ZBInterstitialTest : public testing::Test {
protected:
    ~ZBInterstitialTest() override {
        ZBInterstitial::stop();
        Clock::replaceWallTime({});
    }

    // On every screen, the networks are tried in this order.
    void start(const std::vector<InterstitialBehavior>& behaviors, Json screens, Json settings = {}) {
        ZBInterstitial::stop();
        networks.clear();
        interstitialLog.clear();
        ZBInterstitial::start();
        Json names = Json::array();
        for (const InterstitialBehavior behavior : behaviors) {
            names.push_back(std::string(1, static_cast<char>('a' + networks.size())));
            addNetwork(names.back(), behavior);
        }
        for (Json& screen : screens) screen["networks"] = names;
        ZBInterstitial::addScreens(AdsDocument({{"configs", {{"interstitial", std::move(settings)}}},
                                                {"types", {{"interstitials", std::move(screens)}}}}));
        Frame::advanceFor(200);
    }
    void addNetwork(const std::string& name, InterstitialBehavior behavior) {
        const auto priority = static_cast<double>(networks.size() + 1);
        ZBInterstitial::addNetwork({.name = name, .interstitial = {{.backfillPriority = priority}}},
                                   networks.emplace_back(name, behavior));
    }
    static std::string after(double ms) {
        Frame::advanceFor(ms);
        return std::exchange(interstitialLog, "");
    }

    void closeAd() { networks[0].callbacks.close(); }

    TemporaryFolder documents{Files::Folder::kDocuments};
    std::deque<FakeInterstitialNetwork> networks;
};

TEST_F(ZBInterstitialTest, PreparesAnAdForEachScreenAndTheNextAfterShowingIt) {
    start({InterstitialBehavior::kReady}, {{"Second", {{"initialLoadPriority", 2}}},
                                           {"First", {{"initialLoadPriority", 1}}},
                                           {"OnlyWhenAsked", {{"initialLoadPriority", -1}}}});
    EXPECT_EQ(after(100), "a for First, a for Second, ");
    EXPECT_TRUE(ZBInterstitial::showInterstitial("First"));
    EXPECT_FALSE(ZBInterstitial::showInterstitial("Second")) << "one at a time";
    EXPECT_EQ(after(1000), "show a, ");
    closeAd();
    EXPECT_EQ(after(1000), "a for First, a for OnlyWhenAsked, ");
}

TEST_F(ZBInterstitialTest, TriesTheNextNetworkIfOneIsSlowOrHasNoAd) {
    start({InterstitialBehavior::kSilent, InterstitialBehavior::kEmpty, InterstitialBehavior::kReady,
           InterstitialBehavior::kEmpty},
          {{"S", {{"initialLoadPriority", -1}}}});
    EXPECT_TRUE(ZBInterstitial::showInterstitial("S"));
    EXPECT_EQ(after(4900), "a for S, ");
    EXPECT_EQ(after(400), "b for S, c for S, show c, ");
}

TEST_F(ZBInterstitialTest, GivesUpIfNoNetworkHasAnAd) {
    start({InterstitialBehavior::kEmpty, InterstitialBehavior::kSilent},
          {{"S", {{"initialLoadPriority", -1}}}});
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(16'000), "a for S, b for S, ");
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(1000), "a for S, b for S, ");
}

TEST_F(ZBInterstitialTest, UsesSomeNetworksOnlyOnScreensThatListThem) {
    ZBInterstitial::start();
    for (const char* name : {"adx", "wphtml", "adx-1", "vungle"})
        addNetwork(name, InterstitialBehavior::kEmpty);
    ZBInterstitial::addScreens(AdsDocument(*parseJson(
        R"({"types": {"interstitials": {"Any": {}, "Own": {"networks": ["adx", {"name": "wphtml"}]}}}})")));
    EXPECT_EQ(after(1000), "adx-1 for Any, vungle for Any, adx for Own, wphtml for Own, ");
}

TEST_F(ZBInterstitialTest, ShowsNoAdAfterThePlayerHasLeftTheScreen) {
    start({InterstitialBehavior::kSilent, InterstitialBehavior::kReady},
          {{"S", {{"initialLoadPriority", -1}}}});
    ZBInterstitial::showInterstitial("S");
    ZBInterstitial::ignorePendingInterstitial();
    EXPECT_EQ(after(6000), "a for S, b for S, ");
    ZBInterstitial::showInterstitial("S");
    EXPECT_EQ(after(0), "show b, ") << "the ad was prepared earlier";
}

TEST_F(ZBInterstitialTest, FollowsTheScreenRulesOfTheDocument) {
    const Json screens{{"S", Json::object()}, {"Always", {{"ignoreCutOff", true}}}, {"Never", {{"prob", 0}}}};
    start({InterstitialBehavior::kReady}, screens, {{"cutOffTimer", 60}, {"showAfterCalls", 2}});
    ZBInterstitial::showInterstitial("S");
    start({InterstitialBehavior::kReady}, screens, {{"cutOffTimer", 60}, {"showAfterCalls", 2}});
    const auto shows = [this](const char* screen) {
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
    networks[0].preloaded = std::make_shared<Interstitial>();
    EXPECT_FALSE(shows("Never"));
}

TEST_F(ZBInterstitialTest, CountsRequestsMadeBeforeTheDocumentArrives) {
    ZBInterstitial::start();
    EXPECT_FALSE(ZBInterstitial::showInterstitial("S")) << "there is no document yet";
    start({InterstitialBehavior::kReady}, {{"S", Json::object()}}, {{"showAfterCalls", 1}});
    EXPECT_TRUE(ZBInterstitial::hasInterstitialReady("S"));
    EXPECT_TRUE(ZBInterstitial::showInterstitial("S"));
}

TEST_F(ZBInterstitialTest, ShowsPreloadedAdsAndReplacesInvalidOnes) {
    start({InterstitialBehavior::kSilent}, {{"S", {{"initialLoadPriority", -1}}}});
    networks[0].preloaded = std::make_shared<Interstitial>();
    EXPECT_TRUE(ZBInterstitial::showInterstitial("S"));
    EXPECT_EQ(after(0), "show a, ");
    EXPECT_EQ(networks[0].shown, networks[0].preloaded);

    start({InterstitialBehavior::kReady}, {{"S", Json::object()}});
    EXPECT_EQ(after(0), "a for S, ");
    networks[0].callbacks.invalidate(networks[0].made);
    EXPECT_EQ(after(100), "a for S, ");
}

TEST_F(ZBInterstitialTest, AnnouncesTheEndOfAnAdButNotItsTimeout) {
    int ends = 0;
    const auto end = ZBNotification::listen(kZBInterstitialClosedEvent, [&] { ++ends; });
    start({InterstitialBehavior::kReady}, {{"S", Json::object()}});
    ZBInterstitial::showInterstitial("S");
    Frame::advanceFor(15'100);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(after(0), "a for S, show a, ") << "the next ad is prepared after a request";
    ZBInterstitial::showInterstitial("S");
    after(100);
    closeAd();
    EXPECT_EQ(ends, 1);
}

TEST_F(ZBInterstitialTest, ALongSuspensionEndsAnAdAndAVeryLongOneRenewsPreparedAds) {
    double now = 1'000'000;
    Clock::replaceWallTime([&] { return now; });
    const auto suspendFor = [&](double seconds) {
        Application::suspend();
        now += seconds;
        Application::resume();
    };
    start({InterstitialBehavior::kReady}, {{"S", Json::object()}, {"T", {{"initialLoadPriority", 1}}}});
    ZBInterstitial::showInterstitial("S");
    suspendFor(29);
    EXPECT_FALSE(ZBInterstitial::showInterstitial("S"));
    suspendFor(31);
    EXPECT_EQ(after(100), "a for T, a for S, show a, a for S, ");
    networks[0].expiredScreen = "T";
    suspendFor(9 * 3600);
    EXPECT_EQ(after(100), "a for T, ");
}

TEST_F(ZBInterstitialTest, TimeInTheBackgroundCountsForTheCutOff) {
    double now = 1'000'000;
    Clock::replaceWallTime([&] { return now; });
    start({InterstitialBehavior::kReady}, {{"S", Json::object()}}, {{"cutOffTimer", 60}});
    const auto shows = [this] {
        after(100);
        ZBInterstitial::showInterstitial("S");
        const bool isShown = after(100).starts_with("show");
        if (isShown) closeAd();
        return isShown;
    };
    EXPECT_TRUE(shows());
    EXPECT_FALSE(shows());
    Application::suspend();
    now += 61;
    Application::resume();
    EXPECT_TRUE(shows());
}

TEST_F(ZBInterstitialTest, SurvivesInvalidDocuments) {
    for (const char* text : {"[]", "3", R"({"networks": 3, "types": {"interstitials": [1]}})",
                             R"({"networks": [3, {"enabled": true, "name": 7, "type": 1}],
                                 "types": {"interstitials": {"S": 1, "T": {"networks": [2, {"name": []}]}}}})"}) {
        ZBInterstitial::start();
        ZBInterstitial::addScreens(AdsDocument(*parseJson(text)));
        ZBInterstitial::showInterstitial("S");
        Frame::advanceFor(100);
        ZBInterstitial::stop();
    }
}

}  // namespace
