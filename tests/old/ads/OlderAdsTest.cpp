#include <gtest/gtest.h>

#include <fstream>

#include "old/ads/OlderAdNetworks.h"
#include "old/ads/ZBInterstitialHTML.h"
#include "platform/Application.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace {

using namespace old::ads;

// A plug-in that records the calls of its functions.
struct Recorder : OlderAdPlugin {
    std::string calls;
    Callback<void(bool, const std::string&)> onLoaded;

    void init(const Json& ids) override { calls += "init " + ids.dump() + " "; }
    void showBanner(const Banner& banner) override {
        calls += "banner " + std::to_string(static_cast<int>(banner.position.x)) + "," +
                 std::to_string(static_cast<int>(banner.position.y)) + banner.positionName + " ";
    }
    void registerDidClickCallback(Callback<void()>) override { calls += "click "; }
    void registerDidCloseCallback(Callback<void()>) override { calls += "close "; }
    void registerAdsLoadedCallback(Callback<void(bool, const std::string&)> callback) override {
        onLoaded = std::move(callback);
    }
    void showInterstitial(const std::string&) override { calls += "interstitial "; }
};

template <class Network>
std::string startTwice(Network& network, const char* plugin, const Json& info) {
    const auto recorder = std::make_shared<Recorder>();
    NativePlugin<OlderAdPlugin>::provide(plugin, recorder);
    network.init(
        info, [] {}, [] {});
    network.init(
        info, [] {}, [] {});
    bool isShown = false;
    network.showBanner({{200, 300}, {0.5, 1}}, [&](bool shown) { isShown = shown; });
    recorder->onLoaded(true, "banner");
    NativePlugin<OlderAdPlugin>::withdraw(plugin);
    return recorder->calls + (isShown ? "shown" : "");
}

TEST(OlderAdNetworks, SendEachPluginTheExpectedCalls) {
    Screen::setPixelSize({480, 320});
    ZBFlurryAds flurry;
    EXPECT_EQ(
        startTwice(flurry, "ZBNFlurryAds", {{"bannerId", 1}}),
        R"(click close init {"bannerId":1,"interstitialId":null,"testMode":false} click close banner 0,250TopBanner shown)");
    ZBLeadbolt leadbolt;
    EXPECT_EQ(startTwice(leadbolt, "ZBNLeadbolt", {{"appId", "a"}}), R"(init {"appId":"a"} )");
    ZBMobclix mobclix;
    EXPECT_EQ(startTwice(mobclix, "ZBNMobclix", {{"applicationId", "m"}}),
              R"(init {"applicationId":"m"} init {"applicationId":"m"} banner 40,250 shown)");
    ZBFlurryAds withoutIds;
    EXPECT_THROW(withoutIds.init(Json::object()), std::runtime_error);
    withoutIds.showInterstitial("any", {});  // does nothing without the plug-in
}

TEST(OlderAdNetworks, IgnorePluginsAfterTheirDestruction) {
    const auto recorder = std::make_shared<Recorder>();
    int callbackCount = 0;
    const auto useOnce = [&](std::unique_ptr<OlderAdNetwork> network, const char* plugin) {
        NativePlugin<OlderAdPlugin>::provide(plugin, recorder);
        network->init({{"bannerId", 1}, {"interstitialId", 2}, {"appId", "a"}, {"applicationId", "m"}});
        network->showBanner({}, [&](bool) { ++callbackCount; });
        network->showInterstitial("any", [&](bool) { ++callbackCount; });
        network.reset();
        for (const char* type : {"banner", "interstitial"}) recorder->onLoaded(true, type);
        NativePlugin<OlderAdPlugin>::withdraw(plugin);
    };
    useOnce(std::make_unique<ZBFlurryAds>(), "ZBNFlurryAds");
    useOnce(std::make_unique<ZBLeadbolt>(), "ZBNLeadbolt");
    useOnce(std::make_unique<ZBMobclix>(), "ZBNMobclix");
    EXPECT_EQ(callbackCount, 0);
}

class Page : public WebView {
public:
    explicit Page(Params opened) : params(std::move(opened)) {}
    Params params;
};

class OldInterstitial : public testing::Test {
protected:
    OldInterstitial() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({480, 320});
        ZBBackKeyListeners::start();
        WebView::setFactory([this](WebView::Params params) {
            auto opened = std::make_unique<Page>(std::move(params));
            page = opened.get();
            return opened;
        });
    }
    ~OldInterstitial() override {
        WebView::setFactory({});
        ad.reset();
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    void show() {
        ad->showInterstitial("", [&](bool isLoaded) { events += isLoaded ? "loaded " : "none "; });
    }
    static size_t blockerCount() { return Stage::top().children().size(); }

    const TemporaryFolder temporary{Files::Folder::kTemporary};
    Page* page = nullptr;
    std::string events;
    std::unique_ptr<ZBInterstitialHTML> ad = std::make_unique<ZBInterstitialHTML>();
};

TEST_F(OldInterstitial, ShowsAPageAndClosesItForALink) {
    const LocalServer server({LocalServer::okResponse("<p>Buy!</p>"), LocalServer::okResponse("")});
    ad->init(
        {{"requestUrl", server.url()}, {"requestType", "POST"}, {"requestParams", {{"a", "1 & 2"}}}},
        [&] { events += "clicked "; }, [&] { events += "closed "; });
    show();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return page != nullptr; }));
    EXPECT_TRUE(server.requests().at(0).ends_with("\r\n\r\na=1+%26+2&"));
    EXPECT_TRUE(page->params.onUrlRequest({.url = page->params.url}));
    std::string escaped = page->params.url;  // as web views report it
    escaped.replace(escaped.rfind('.'), 1, "%2E");
    EXPECT_TRUE(page->params.onUrlRequest({.url = escaped + "#price"}));
    EXPECT_FALSE(page->params.onUrlRequest({.url = "file:///etc/passwd"}));
    Frame::advance();
    EXPECT_EQ(events, "loaded clicked ");
    show();
    EXPECT_TRUE(LocalServer::waitUntil([&] { return events.ends_with("none "); }));
}

TEST_F(OldInterstitial, ShowsNothingBeforeInit) {
    show();
    EXPECT_TRUE(LocalServer::waitUntil([&] { return events == "none "; }));
}

TEST_F(OldInterstitial, RemovesItsInputBlockerWhenDestroyed) {
    const LocalServer server({LocalServer::okResponse("<p>Buy!</p>")});
    ad->init({{"requestUrl", server.url()}}, {}, [&] { events += "closed "; });
    const Subscription backKey = ZBBackKeyListeners::insertBackKeyListener([&] { events += "back "; });
    show();
    show();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return page != nullptr; }));
    EXPECT_EQ(events, "loaded none ") << "one page at a time";
    EXPECT_EQ(blockerCount(), 1);
    Application::handle({"back", false});
    EXPECT_EQ(events, "loaded none ");
    const Point closeButton{458, 22};
    Touches::press(0, closeButton);
    ad.reset();  // while the close button is pressed
    Touches::release(0, closeButton);
    Frame::advance();
    EXPECT_EQ(blockerCount(), 0);
}

}  // namespace
