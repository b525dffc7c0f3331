#include <gtest/gtest.h>

#include <optional>

#include "RecordingAdPlugin.h"
#include "platform/Application.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "support/LocalServer.h"
#include "support/StorageTest.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/ads/ZBAdsMoreGames.h"
#include "zblibrary/ads/ZBIncentivizedInterstitial.h"
#include "zblibrary/ads/networks/DummyAds.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/economy/ZBShop.h"

namespace {

class ZBAdsTest : public StorageTest {
protected:
    ZBAdsTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        ZBBackKeyListeners::start();
    }
    ~ZBAdsTest() override {
        ZBAds::stop();
        Stage::top().clear();
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    static bool isShown() { return !Stage::top().children().empty(); }
    static void close() {
        const Rect screen = Screen::geometry().visible;
        const Point closeButton{screen.right() - 22, screen.y + 22};
        Touches::press(0, closeButton);
        Touches::release(0, closeButton);
        Frame::advance();
    }
};

TEST_F(ZBAdsTest, ShowsAdsOfTheServersDocumentUnlessThePlayerHasPaid) {
    const LocalServer server({LocalServer::okResponse(R"({
        "networks": [{"name": "dummyInterstitial", "enabled": true, "type": ["interstitial"]},
                     {"name": "dummyIncentivizedInterstitial", "enabled": true,
                      "type": ["incentivizedInterstitial"], "weight": 1}],
        "types": {"interstitials": {"S": {}}}})")});
    ZBAds::start({.urlMicrosoft = server.url(), .noAdsCredit = "NoAds"});
    EXPECT_FALSE(ZBAds::showInterstitialIfNoCredits("S"));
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

TEST_F(ZBAdsTest, PlacesTheBannerAndHidesItOnSuspendAndPurchase) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({.noAdsCredit = "NoAds", .placeholderUrl = "https://maker.example"});
    ZBAds::setBannerAnchorPoint(ZBAds::bottomCenter);
    ZBAds::setBannerPosition({240, 320});
    EXPECT_FALSE(isShown());
    ZBAds::showBannerIfNoCredits();
    ASSERT_TRUE(isShown());
    EXPECT_EQ(Stage::top().children().back()->contentBounds(), (Rect{80, 270, 320, 50}));
    ZBAds::setBannerPosition({240, 100});
    ASSERT_EQ(Stage::top().children().size(), 1);
    EXPECT_EQ(Stage::top().children().back()->contentBounds(), (Rect{80, 50, 320, 50}));

    Touches::press(0, {240, 90});
    Touches::release(0, {240, 90});
    EXPECT_FALSE(isShown()) << "opening the browser suspends the game";
    EXPECT_FALSE(Application::isSuspended());

    ZBAds::showBannerIfNoCredits();
    EXPECT_TRUE(isShown());
    ZBNotification::notify(kNotificationDidBuy, {.name = "no ads", .purchaseCredits = {{"NoAds", 1}}});
    EXPECT_FALSE(isShown()) << "the player has paid";
}

TEST_F(ZBAdsTest, LoadsNoAdsIfThePlayerHasPaid) {
    const auto plugin = std::make_shared<RecordingAdPlugin>();
    NativePlugin<AdPlugin>::provide("ZBNAppLovin", plugin);
    const std::string document = R"({
        "networks": [{"name": "applovin", "enabled": true, "type": ["banner", "interstitial"], "weight": 1}],
        "types": {"interstitials": {"S": {}}}})";
    ZBCredits::addCredits("NoAds", 1);
    for (const bool hasPaid : {true, false}) {
        const LocalServer server({LocalServer::okResponse(document)});
        ZBAds::start({.urlAmazon = server.url(), .noAdsCredit = "NoAds"}, ZBStore::kAmazon);
        LocalServer::waitUntil([&] { return !server.requests().empty(); });
        LocalServer::waitUntil(
            [&, frames = 0]() mutable { return !plugin->calls.empty() || (hasPaid && ++frames > 300); });
        EXPECT_EQ(plugin->calls.empty(), hasPaid) << plugin->calls;
        ZBAds::stop();
        ZBCredits::addCredits("NoAds", -1);
    }
    NativePlugin<AdPlugin>::withdraw("ZBNAppLovin");
}

TEST_F(ZBAdsTest, ShowsPlaceholdersForADebugDocumentInDebugBuilds) {
    const std::string document = R"({
        "configs": {"debug": true},
        "networks": [{"name": "vungle", "enabled": true, "type": ["interstitial", "incentivizedInterstitial"],
                      "networkParams": {"appId": "a"}, "weight": 1}],
        "types": {"interstitials": {"S": {"networks": ["vungle"]}}}})";
    for (const bool isDebug : {true, false}) {
        isDebugBuild = isDebug;
        const LocalServer server({LocalServer::okResponse(document)});
        ZBAds::start({.urlMicrosoft = server.url()});
        LocalServer::waitUntil([&] { return !server.requests().empty(); });
        LocalServer::waitUntil([=, frames = 0]() mutable {
            return ZBAds::hasInterstitialReadyForScreen("S") || (!isDebug && ++frames > 300);
        });
        EXPECT_EQ(ZBAds::hasInterstitialReadyForScreen("S"), isDebug);
        EXPECT_EQ(ZBAds::hasIncentivizedOfferAvailable(), isDebug);
        ZBAds::stop();
    }
    isDebugBuild = true;
}

TEST_F(ZBAdsTest, ShowsPlaceholdersOnEveryScreenWithoutADocument) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    Files::setFolder(Files::Folder::kResources, documents.path());
    ZBAds::start({});
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    EXPECT_TRUE(ZBAds::hasIncentivizedOfferAvailable());
    EXPECT_TRUE(ZBAds::showInterstitialIfNoCredits("any"));
    Frame::advanceFor(3000);
    EXPECT_TRUE(isShown());
}

TEST_F(ZBAdsTest, CancelsAPendingAdWhenThePlayerPays) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({.noAdsCredit = "NoAds"});
    EXPECT_TRUE(ZBAds::showInterstitialIfNoCredits("Title"));
    Frame::advanceFor(500);
    ZBNotification::notify(kNotificationDidBuy, {.name = "no ads", .purchaseCredits = {{"NoAds", 1}}});
    Frame::advanceFor(5000);
    EXPECT_FALSE(isShown());
}

TEST_F(ZBAdsTest, RewardsAVideoOnceIfItsEndIsReportedTwice) {
    const auto plugin = std::make_shared<RecordingAdPlugin>();
    NativePlugin<AdPlugin>::provide("ZBNChartboost", plugin);
    const LocalServer server({LocalServer::okResponse(R"({
        "networks": [{"name": "chartboost", "enabled": true, "type": ["moreGames", "incentivizedInterstitial"],
                      "networkParams": {"appId": "a", "appSignature": "s"}, "weight": 1}]})")});
    ZBAds::start({.urlMicrosoft = server.url()});
    ASSERT_TRUE(LocalServer::waitUntil(ZBAds::hasMoreGamesNetwork));
    int rewards = 0;
    ZBAds::showIncentivizedOffer([&](bool isWatched) {
        rewards += isWatched;
        throw std::runtime_error("a failing callback");
    });
    plugin->onVideoEnd(true);
    plugin->onThisVideoEnd(true);
    EXPECT_EQ(rewards, 1);

    int closed = 0;
    const auto page = ZBNotification::listen(kMoreGamesClosedNotification, [&] { ++closed; });
    ZBAds::showMoreGames();
    plugin->onMoreGamesClosed();
    EXPECT_EQ(closed, 1);
    NativePlugin<AdPlugin>::withdraw("ZBNChartboost");
}

TEST_F(ZBAdsTest, RewardsOnlyVideosWatchedToTheEnd) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({});
    for (const double seconds : {3, 6}) {
        std::optional<bool> reward;
        ASSERT_TRUE(ZBAds::hasIncentivizedOfferAvailable());
        ZBAds::showIncentivizedOffer([&](bool watched) { reward = watched; });
        Frame::advanceFor(seconds * 1000);
        EXPECT_FALSE(ZBAds::hasIncentivizedOfferAvailable()) << "the next one still loads";
        close();
        Frame::advance();
        EXPECT_EQ(reward, seconds > 5);
        Frame::advanceFor(20'000);
    }
}

TEST_F(ZBAdsTest, ClosesAPlaceholderWithoutACloseCallback) {
    int errors = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { ++errors; });
    DummyInterstitial network("https://maker.example");
    network.init({}, {});
    InterstitialNetwork::Ad ad;
    network.interstitials()->prepareInterstitial("S", [&](const auto& ready) { ad = ready; });
    Frame::advanceFor(3000);
    ASSERT_TRUE(ad);
    network.interstitials()->displayInterstitial(ad, "S");
    ASSERT_TRUE(isShown());
    close();
    EXPECT_FALSE(isShown());
    EXPECT_EQ(errors, 0);
}

TEST_F(ZBAdsTest, PlaceholdersBlockTheBackKey) {
    ZBSettings::write(ZBAds::kDummyAdsSetting, true);
    ZBAds::start({});
    int backKeys = 0;
    const Subscription screen = ZBBackKeyListeners::insertBackKeyListener([&] { ++backKeys; });
    ZBAds::showIncentivizedOffer([](bool) {});
    Application::handle({"back", false});
    EXPECT_EQ(backKeys, 0);
    Frame::advanceFor(6000);
    close();
    Application::handle({"back", false});
    EXPECT_EQ(backKeys, 1);
}

TEST_F(ZBAdsTest, SurvivesInvalidDocuments) {
    const auto plugin = std::make_shared<RecordingAdPlugin>();
    NativePlugin<AdPlugin>::provide("ZBNMMedia", plugin);
    for (const char* text :
         {"", "{", "[]", "7", R"({"configs": [], "networks": {"a": 1}, "types": {"interstitials": 3}})",
          R"({"networks": [{"name": "mmedia", "enabled": true, "type": ["banner", "interstitial", 3, "alert"],
                            "weight": 1e308, "bannerWeight": -1e308, "interstitialBackfillPriority": "first",
                            "networkParams": {"bannerId": [[]], "autorefresh": 1, "tabletBannerSize": {}}},
                           {"name": "mmedia", "enabled": true, "type": ["banner"], "weight": 1e308,
                            "networkParams": 4},
                           {"name": "../../wphtml-1", "enabled": true, "type": ["interstitial"]}],
              "configs": {"banner": {"cyclingPeriod": 1e308}, "interstitial": {"showAfterCalls": -1e308}},
              "types": {"interstitials": {"": {"prob": 1e308, "initialLoadPriority": -1e308,
                                               "networks": ["mmedia", "mmedia", null]}}}})"}) {
        const LocalServer server({LocalServer::okResponse(text)});
        ZBAds::start({.urlMicrosoft = server.url()});
        LocalServer::waitUntil([&] { return !server.requests().empty(); });
        LocalServer::waitUntil([frames = 0]() mutable { return ++frames > 100; });
        ZBAds::showBannerIfNoCredits();
        if (plugin->onBanner) plugin->onBanner(true);
        ZBAds::showInterstitialIfNoCredits("");
        Frame::advanceFor(20'000);
        EXPECT_FALSE(ZBAds::hasIncentivizedOfferAvailable());
        ZBAds::stop();
    }
    EXPECT_TRUE(plugin->onBanner) << "the last one has a network";
    NativePlugin<AdPlugin>::withdraw("ZBNMMedia");
}

struct FakeVideoNetwork : AdNetwork, IncentivizedNetwork {
    explicit FakeVideoNetwork(bool hasVideo) : hasVideo_(hasVideo) {}
    bool init(const Json&, const Callbacks&) override { return true; }
    IncentivizedNetwork* videos() override { return this; }
    bool hasOfferAvailable() const override { return hasVideo_; }
    void showIncentivizedInterstitial(Callback<void(bool)>, bool) override { isChosen = true; }
    bool hasVideo_;
    bool isChosen = false;
};

TEST(ZBIncentivizedInterstitial, FallsBackIfNoNetworkWithAWeightHasAVideo) {
    using Share = AdsDocument::SelectionRule;
    struct Case {
        const char* situation;
        Share a;
        bool aHasVideo;
        Share b;
        bool bHasVideo;
        const char* chosen;
    };
    for (const Case& each : {Case{"by weight", {1, 0}, true, {0, 1}, true, "a"},
                             Case{"a fallback", {1, 0}, false, {0, 2}, true, "b"},
                             Case{"the first fallback", {0, 2}, true, {0, 1}, true, "b"},
                             Case{"one that is never to be chosen", {0, 0}, true, {1, 0}, false, ""}}) {
        FakeVideoNetwork a(each.aHasVideo), b(each.bHasVideo);
        ZBIncentivizedInterstitial::start();
        ZBIncentivizedInterstitial::addNetwork({.name = "a", .incentivizedInterstitial = each.a}, a);
        ZBIncentivizedInterstitial::addNetwork({.name = "b", .incentivizedInterstitial = each.b}, b);
        const std::string chosen = each.chosen;
        EXPECT_EQ(ZBIncentivizedInterstitial::hasOfferAvailable(), !chosen.empty()) << each.situation;
        ZBIncentivizedInterstitial::showIncentivizedInterstitial({}, true);
        EXPECT_EQ(a.isChosen, chosen == "a") << each.situation;
        EXPECT_EQ(b.isChosen, chosen == "b") << each.situation;
        ZBIncentivizedInterstitial::stop();
    }
}

TEST(AdsDocument, OrdersNetworksByWeightAndThenByPriority) {
    Random random;
    using Order = std::vector<size_t>;
    EXPECT_EQ(randomNetworkOrder({{0, 2}, {0, 1}, {0, 0}}, random), (Order{1, 0}));
    EXPECT_EQ(randomNetworkOrder({{0, 2}, {0, 1}, {5, 0}}, random), (Order{2, 1, 0}));
    EXPECT_EQ(randomNetworkOrder({{0, 0}}, random), Order{});
}

}  // namespace
