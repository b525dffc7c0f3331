#include <gtest/gtest.h>

#include <optional>

#include "platform/Application.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/ads/ZBIncentivizedInterstitial.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

class ZBAdsTest : public testing::Test {
protected:
    ZBAdsTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBSettings::start({});
        ZBCredits::start({});
    }
    ~ZBAdsTest() override {
        ZBAds::stop();
        ZBCredits::stop();
        ZBSettings::stop();
        Stage::top().clear();
        Frame::advance();
    }

    static bool isShown() { return !Stage::top().children().empty(); }
    static void close() {
        const Rect screen = Screen::geometry().visible;
        const Point place{screen.right() - 22, screen.y + 22};
        Touches::press(0, place);
        Touches::release(0, place);
        Frame::advance();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(ZBAdsTest, FollowsTheDocumentOfTheServerUnlessThePlayerHasPaid) {
    const LocalServer server({LocalServer::page(R"({
        "networks": [{"name": "dummyInterstitial", "enabled": true, "type": ["interstitial"]},
                     {"name": "dummyIncentivizedInterstitial", "enabled": true,
                      "type": ["incentivizedInterstitial"], "weight": 1}],
        "types": {"interstitials": {"S": {}}}})")});
    ZBAds::start({.url = server.url(), .noAdsCredit = "NoAds"});
    ZBAds::showInterstitialIfNoCredits("S");
    ASSERT_TRUE(LocalServer::waitUntil(ZBAds::hasIncentivizedOfferAvailable));
    Frame::advanceFor(3000);
    EXPECT_FALSE(isShown()) << "that request came before the document";

    ZBCredits::addCredits("NoAds", 1);
    ZBAds::showInterstitialIfNoCredits("S");
    EXPECT_FALSE(isShown());
    ZBCredits::addCredits("NoAds", -1);
    ZBAds::showInterstitialIfNoCredits("S");
    EXPECT_TRUE(isShown());
    close();
    EXPECT_FALSE(isShown());
}

TEST_F(ZBAdsTest, PutsABannerWhereItIsWantedAndTakesItAwayWithTheProgram) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({});
    ZBAds::showBannerIfNoCredits({.position = {240, 320}, .anchor = {0.5, 1}});
    ASSERT_TRUE(isShown());
    EXPECT_EQ(Stage::top().children().back()->bounds(), (Rect{80, 270, 320, 50}));
    Application::suspend();
    Application::resume();
    EXPECT_FALSE(isShown());
}

TEST_F(ZBAdsTest, RewardsWhoeverWatchesToTheEnd) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({});
    for (const double seconds : {3, 6}) {
        std::optional<bool> reward;
        ASSERT_TRUE(ZBAds::hasIncentivizedOfferAvailable());
        ZBAds::showIncentivizedOffer([&](bool watched) { reward = watched; });
        Frame::advanceFor(seconds * 1000);
        EXPECT_FALSE(ZBAds::hasIncentivizedOfferAvailable()) << "the next one still loads";
        close();
        EXPECT_EQ(reward, seconds > 5);
        Frame::advanceFor(20'000);
    }
}

struct Network : IncentivizedNetwork {
    Network(int& itsVideos, bool hasVideo) : videos(itsVideos), hasOne(hasVideo) {}
    bool hasOfferAvailable() const override { return hasOne; }
    void showIncentivizedInterstitial(std::function<void(bool)>, bool) override { ++videos; }
    int& videos;
    bool hasOne;
};

TEST(ZBIncentivizedInterstitial, FallsBackWhenNobodyWithAWeightHasAVideo) {
    struct Entry {
        double weight, backfill;
        bool hasVideo;
    };
    struct Case {
        const char* what;
        Entry a, b;
        char chosen;  // 0: none
    };
    for (const Case& each : {Case{"by weight", {1, 0, true}, {0, 1, true}, 'a'},
                             Case{"a fallback", {1, 0, false}, {0, 2, true}, 'b'},
                             Case{"the first fallback", {0, 2, true}, {0, 1, true}, 'b'},
                             Case{"one that is never to be chosen", {0, 0, true}, {1, 0, false}, 0}}) {
        int a = 0, b = 0;
        ZBIncentivizedInterstitial::Networks networks;
        networks.emplace("a", std::make_unique<Network>(a, each.a.hasVideo));
        networks.emplace("b", std::make_unique<Network>(b, each.b.hasVideo));
        const auto entry = [](const char* name, const Entry& values) {
            return Json{{"name", name},
                        {"enabled", true},
                        {"type", {"incentivizedInterstitial"}},
                        {"weight", values.weight},
                        {"incentivizedInterstitialBackfill", values.backfill}};
        };
        const Json entries = Json::array({entry("a", each.a), entry("b", each.b)});
        ZBIncentivizedInterstitial::start(AdsDocument(Json{{"networks", entries}}), std::move(networks));
        EXPECT_EQ(ZBIncentivizedInterstitial::hasOfferAvailable(), each.chosen != 0) << each.what;
        ZBIncentivizedInterstitial::showIncentivizedInterstitial({}, true);
        EXPECT_EQ(a, each.chosen == 'a') << each.what;
        EXPECT_EQ(b, each.chosen == 'b') << each.what;
        ZBIncentivizedInterstitial::stop();
    }
}

}  // namespace
