#include <gtest/gtest.h>

#include <optional>

#include "RecordingAdPlugin.h"
#include "platform/Device.h"
#include "platform/Screen.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ads/networks/AdNetworks.h"
#include "zblibrary/ads/networks/NativeXNetwork.h"
#include "zblibrary/core/AdNotifications.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"

namespace {

// Records the responses of a network: "none", "any" for an ad that fits all screens, or the ad's screen.
class PreparedAds {
public:
    InterstitialNetwork::OnPrepared listener() {
        return [this](const InterstitialNetwork::Ad& ad) {
            ad_ = ad;
            log_ += ad ? (ad->screen.empty() ? "any" : ad->screen) + " " : "none ";
        };
    }
    std::string take() { return std::exchange(log_, ""); }
    const InterstitialNetwork::Ad& latest() const { return ad_; }

private:
    std::string log_;
    InterstitialNetwork::Ad ad_;
};

class AdNetworksTest : public testing::Test {
protected:
    ~AdNetworksTest() override {
        for (const auto& name : provided_) NativePlugin<AdPlugin>::withdraw(name);
        deviceInfo = {};
        Screen::setPixelSize(Screen::content());
    }

    RecordingAdPlugin& provide(const std::string& name) {
        const auto plugin = std::make_shared<RecordingAdPlugin>();
        NativePlugin<AdPlugin>::provide(name, plugin);
        provided_.push_back(name);
        return *plugin;
    }
    AdNetwork& network(const std::string& name) { return *networks_.find(name, config); }

    ZBAdsConfig config;
    PreparedAds preparedAds;

private:
    AdNetworks networks_;
    std::vector<std::string> provided_;
};

TEST_F(AdNetworksTest, StartsEachNetworkOnceForAllItsAdKinds) {
    auto& plugin = provide("ZBNAppLovin");
    AdNetwork& applovin = network("applovin");
    EXPECT_TRUE(applovin.init({{"autorefresh", true}}, {.blockUI = [] {}}));
    EXPECT_EQ(plugin.take(), "block, init {}, refresh true, ");
    EXPECT_TRUE(applovin.init({}, {.close = [] {}}));
    EXPECT_TRUE(applovin.init({}, {}));
    EXPECT_EQ(plugin.take(), "close, ");
    EXPECT_EQ(&network("applovin-2"), &applovin);
    EXPECT_FALSE(AdNetworks().find("nobody", config));
    EXPECT_FALSE(AdNetworks().find("-1", config));
}

TEST_F(AdNetworksTest, StartsWithTheIdsOfTheDocumentAndTheConfig) {
    config = {.smaatoPublisherId = 7, .appstoreID = "store"};
    struct Case {
        const char *name, *plugin;
        Json params;
        const char* started;  // null: `init` throws
    };
    for (const auto& [name, plugin, params, started] :
         {Case{"vungle", "ZBNVungle", {}, nullptr},
          Case{"vungle", "ZBNVungle", {{"appId", "a"}, {"other", 1}}, R"(init {"appId":"a"}, )"},
          Case{"chartboost", "ZBNChartboost", {{"appId", "a"}}, nullptr},
          Case{"tapjoy", "ZBNTapJoy", {{"appId", "a"}}, R"(init {"appId":"a"}, )"},
          Case{"mobilecore", "ZBNMobileCore", {}, "init {}, "},
          Case{"smaato",
               "ZBNSmaato",
               {{"phoneBannerId", 5}, {"publisherId", 1}},
               R"(init {"bannerId":5,"publisherId":7}, refresh false, )"},
          Case{"mopub", "ZBNMoPub", {{"tabletBannerId", "b"}}, "refresh false, "},
          Case{"mopub",
               "ZBNMoPub",
               {{"phoneInterstitialId", "i"}},
               R"(init {"appstoreID":"store","interstitialId":"i"}, refresh false, )"}}) {
        auto& recorded = provide(plugin);
        AdNetworks networks;
        AdNetwork& asked = *networks.find(name, config);
        if (started)
            EXPECT_TRUE(asked.init(params, {})) << name;
        else
            EXPECT_THROW(asked.init(params, {}), std::invalid_argument) << name;
        EXPECT_EQ(recorded.take(), started ? started : "") << name;
    }
}

TEST_F(AdNetworksTest, PlacesBannersInDeviceUnits) {
    struct Case {
        const char* situation;
        const char* name;
        DeviceInfo device;
        Size pixels;
        const char* asked;
    };
    const DeviceInfo phone{.system = "iphone os"}, tablet{.system = "iphone os", .model = "iPad"};
    const DeviceInfo android{.system = "android", .inches = {3, 2}};
    // The bottom centre of the banner lies at the bottom centre of the content.
    for (const auto& [situation, name, device, pixels, asked] :
         {Case{"content units on a phone", "mmedia", phone, {960, 640}, "banner 80 270 phone \"b\", "},
          Case{"screen wider than the content", "mmedia", phone, {1120, 640}, "banner 120 270 phone \"b\", "},
          Case{"points on a tablet", "mmedia", tablet, {960, 640}, "banner 240 580 smallBanner \"b\", "},
          Case{"two pixels in a point", "mmedia", tablet, {1920, 1280}, "banner 240 580 smallBanner \"b\", "},
          Case{"pixels", "mmedia", android, {960, 640}, "banner 160 540 phone \"b\", "},
          Case{"always content units", "amazon", tablet, {960, 640}, "banner 90 275 smallBanner null, "}}) {
        auto& plugin = provide(std::string(name) == "amazon" ? "ZBNAmazonAds" : "ZBNMMedia");
        deviceInfo = device;
        Screen::setPixelSize(pixels);
        AdNetworks networks;
        AdNetwork& asking = *networks.find(name, config);
        asking.init({{"bannerId", "b"}, {"appId", "a"}}, {});
        plugin.take();
        asking.banners()->showBanner({.position = {240, 320}, .anchor = {0.5, 1}}, [](bool) {});
        EXPECT_EQ(plugin.take(), asked) << situation;
    }
}

TEST_F(AdNetworksTest, KeepsOneAdForAllScreensOrOneForEachScreen) {
    auto& any = provide("ZBNMobileCore");
    network("mobilecore").init({}, {});
    InterstitialNetwork& mobilecore = *network("mobilecore").interstitials();
    mobilecore.prepareInterstitial("S", preparedAds.listener());
    any.onInterstitial(false, "");
    any.onInterstitial(true, "");
    mobilecore.prepareInterstitial("T", preparedAds.listener());
    EXPECT_EQ(preparedAds.take(), "none any any ");
    mobilecore.displayInterstitial(std::make_shared<Interstitial>(), "S");
    any.hasInterstitial = false;
    EXPECT_FALSE(mobilecore.validateCache(preparedAds.latest()));
    mobilecore.displayInterstitial(preparedAds.latest(), "S");
    EXPECT_EQ(any.take(), "init {}, cache , ") << "neither an unknown ad nor an invalid one is shown";

    auto& each = provide("ZBNPlayhaven");
    network("playhaven").init({{"appToken", "t"}, {"appSecret", "s"}}, {});
    InterstitialNetwork& playhaven = *network("playhaven").interstitials();
    each.take();
    playhaven.prepareInterstitial("HomeScreen", preparedAds.listener());
    playhaven.prepareInterstitial("GameScreen", preparedAds.listener());
    each.onInterstitial(true, "homescreen");
    each.onInterstitial(true, "unknown");
    EXPECT_EQ(preparedAds.take(), "HomeScreen ");
    playhaven.displayInterstitial(playhaven.getPreparedInterstitial("HomeScreen"), "HomeScreen");
    EXPECT_FALSE(playhaven.getPreparedInterstitial("HomeScreen"));
    EXPECT_EQ(each.take(), "cache homescreen, cache gamescreen, show homescreen, ");
}

TEST_F(AdNetworksTest, InvalidatesAnInterstitialWatchedAsAVideo) {
    auto& plugin = provide("ZBNVungle");
    InterstitialNetwork::Ad invalidated;
    AdNetwork& vungle = network("vungle");
    vungle.init({{"appId", "a"}}, {.invalidate = [&](auto& ad) { invalidated = ad; }});
    const auto held = vungle.interstitials()->getPreparedInterstitial("S");
    ASSERT_TRUE(held) << "a loaded video is also an interstitial";
    std::optional<bool> reward;
    vungle.videos()->showIncentivizedInterstitial([&](bool isWatched) { reward = isWatched; }, true);
    plugin.hasVideo = false;
    plugin.onVideoEnd(true);
    EXPECT_EQ(reward, true);
    EXPECT_EQ(invalidated, held);
}

TEST_F(AdNetworksTest, HasNoAdsWithoutItsPlugin) {
    for (const char* name : {"adx-1", "applovin", "nativex", "smaato"}) {
        AdNetwork& missing = network(name);
        EXPECT_FALSE(missing.init({{"phoneBannerId", 1}, {"bannerId", 1}, {"appId", "a"}}, {})) << name;
        missing.interstitials()->prepareInterstitial("S", preparedAds.listener());
        EXPECT_EQ(preparedAds.take(), "none ") << name;
        std::optional<bool> isLoaded;
        if (auto* banners = missing.banners())
            banners->showBanner({}, [&](bool loaded) { isLoaded = loaded; });
        EXPECT_NE(isLoaded, true) << name;
    }
    EXPECT_FALSE(network("applovin").videos()->hasOfferAvailable());
}

// Simulates the phone's native host and records the given events.
struct RecordingHost {
    explicit RecordingHost(const std::vector<std::string>& events) {
        for (const std::string& event : events)
            handlers.push_back(NativeBridge::registerHandler(event, [this, event](const Json& fields) {
                calls += event + " " + toText(fields) + "\n";
                return event.ends_with("Ready") ? Json(true) : Json();
            }));
    }
    std::string take() { return std::exchange(calls, ""); }
    std::string calls;
    std::vector<Subscription> handlers;
};

TEST_F(AdNetworksTest, UsesTheNativeHostOnWindowsPhones) {
    deviceInfo.system = "winphone";
    config.smaatoPublisherId = 7;
    RecordingHost host({"WP8Smaato-callInit", "WP8Smaato-callShowBanner",
                        "WP8Smaato-callHasInterstitialReady", "WP8AdxFactory-new"});
    AdNetwork& smaato = network("smaato");
    int closed = 0;
    smaato.init({{"phoneBannerId", "012"}, {"phoneInterstitialId", "none"}}, {.close = [&] { ++closed; }});
    smaato.init({}, {.blockUI = [] {}});
    std::optional<bool> isLoaded;
    smaato.banners()->showBanner({.position = {10, 20}}, [&](bool loaded) { isLoaded = loaded; });
    EXPECT_EQ(host.take(),
              "WP8Smaato-callInit {\"bannerId\":12,\"publisherId\":7}\n"
              "WP8Smaato-callShowBanner {\"onPhone\":true,\"x\":10.0,\"y\":20.0}\n");
    NativeBridge::emit("WP8Smaato-bannerLoadedEvent", {{"type", true}});
    EXPECT_EQ(isLoaded, true);
    smaato.interstitials()->prepareInterstitial("S", preparedAds.listener());
    NativeBridge::emit("WP8Smaato-interstitialLoadedEvent", {{"success", true}});
    EXPECT_EQ(preparedAds.take(), "any ");
    EXPECT_TRUE(smaato.interstitials()->validateCache(preparedAds.latest()));
    NativeBridge::emit("WP8Smaato-didCloseEvent");
    EXPECT_EQ(closed, 1);

    // Instances are numbered in the order of their creation, whatever their names in the document are.
    host.take();
    network("adx-2").init({{"bannerId", "b"}}, {});
    network("adx-1");
    network("adx-2");
    const std::string made = host.take();
    const auto first = std::stoi(made.substr(made.find("WPAdx-") + 6));
    EXPECT_EQ(made, fmt::format("WP8AdxFactory-new {{\"instanceName\":\"WPAdx-{}\"}}\n"
                                "WP8AdxFactory-new {{\"instanceName\":\"WPAdx-{}\"}}\n",
                                first, first + 1));
}

TEST_F(AdNetworksTest, ShowsADownloadedWebPageRepeatedly) {
    const TemporaryFolder folder(Files::Folder::kTemporary);
    const RecordingHost host({"WPShowWebView"});
    const LocalServer server({LocalServer::okResponse(""), LocalServer::okResponse("<p>Buy!</p>")});
    InterstitialNetwork& html = *network("wphtml-3").interstitials();
    int closed = 0;
    network("wphtml-3").init({{"url", server.url()}}, {.close = [&] { ++closed; }});
    std::string log;
    for (const char* outcome : {"none ", "any ", "any "}) {
        html.prepareInterstitial("S", preparedAds.listener());
        LocalServer::waitUntil([&] { return !(log = preparedAds.take()).empty(); });
        EXPECT_EQ(log, outcome);
    }
    EXPECT_EQ(Files::read("wphtml-3.html", Files::Folder::kTemporary), "<p>Buy!</p>");
    html.displayInterstitial(preparedAds.latest(), "S");
    EXPECT_TRUE(host.calls.find("\"moduleId\":\"wphtml-3\"") != std::string::npos) << host.calls;
    for (int i = 0; i < 2; ++i) NativeBridge::emit("WP8-ClosedWebView-wphtml-3");
    EXPECT_EQ(closed, 2);

    network("wphtml").init({{"url", "file:///etc/passwd"}}, {});
    network("wphtml").interstitials()->prepareInterstitial("S", preparedAds.listener());
    EXPECT_EQ(preparedAds.take(), "none ");
    EXPECT_FALSE(AdNetworks().find("../wphtml-1", config));
}

struct FakeDeviceAds : DeviceAdsPlugin {
    void init(const std::string& provider, const std::string& id) override { events += provider + id + " "; }
    void load(const std::string& placement, LoadListeners listeners) override {
        events += "load " + placement + " ";
        loading = std::move(listeners);
    }
    void show(const std::string& placement, ShowListeners listeners) override {
        events += "show " + placement + " ";
        showing = std::move(listeners);
    }
    std::string take() { return std::exchange(events, ""); }
    std::string events;
    LoadListeners loading;
    ShowListeners showing;
};

TEST_F(AdNetworksTest, LoadsNativeXAdsOneAfterTheOther) {
    const auto plugin = std::make_shared<FakeDeviceAds>();
    NativePlugin<DeviceAdsPlugin>::provide("ads", plugin);
    AdNetwork& nativex = network("nativex");
    NativePlugin<DeviceAdsPlugin>::withdraw("ads");
    EXPECT_THROW(nativex.init({}, {}), std::invalid_argument);
    std::string events;
    nativex.init({{"appId", "1"}}, {.close = [&] { events += "closed "; }});
    const auto start = ZBNotification::listen(kZBAdsWillStartVideo, [&] { events += "sound "; });
    const auto stop = ZBNotification::listen(kZBAdsDidStopVideo, [&] { events += "silence "; });
    InterstitialNetwork& ads = *nativex.interstitials();
    for (const char* screen : {"S", "T", "U"}) ads.prepareInterstitial(screen, preparedAds.listener());
    Frame::advanceFor(100);
    EXPECT_EQ(plugin->take(), "nativex1 load S ");
    plugin->loading.onLoaded(false);
    plugin->loading.onLoaded(false);  // ignored, because it repeats the first report
    Frame::advanceFor(100);
    EXPECT_EQ(preparedAds.take(), "S ");
    ads.displayInterstitial(preparedAds.latest(), "S");
    plugin->showing.onShown("S");
    plugin->showing.onAudio();
    plugin->loading.onLoaded(true);
    Frame::advanceFor(100);
    EXPECT_EQ(plugin->take(), "load T show S ") << "the next one loads after the ad has closed";
    plugin->showing.onDismissed();
    Frame::advanceFor(100);
    EXPECT_EQ(plugin->take(), "load U ");
    EXPECT_EQ(events, "sound closed silence ");
    EXPECT_EQ(preparedAds.take(), "none ");
}

}  // namespace
