#include <gtest/gtest.h>

#include <fstream>

#include "old/ads/OlderAdNetworks.h"
#include "old/ads/ZBInterstitialHTML.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"

namespace {

using namespace old::ads;

// Writes down what it is asked for.
struct Recorder : OlderAdPlugin {
    std::string said;
    std::function<void(bool, const std::string&)> report;

    void init(const Json& ids) override { said += "init " + ids.dump() + " "; }
    void showBanner(const Banner& banner) override {
        said += "banner " + std::to_string(static_cast<int>(banner.position.x)) + "," +
                std::to_string(static_cast<int>(banner.position.y)) + " ";
    }
    void registerDidClickCallback(std::function<void()>) override { said += "click "; }
    void registerDidCloseCallback(std::function<void()>) override { said += "close "; }
    void registerAdsLoadedCallback(std::function<void(bool, const std::string&)> callback) override {
        report = std::move(callback);
    }
    void showInterstitial(const std::string&) override { said += "interstitial "; }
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
    recorder->report(true, "banner");
    NativePlugin<OlderAdPlugin>::withdraw(plugin);
    return recorder->said + (isShown ? "shown" : "");
}

TEST(OlderAdNetworks, DifferInWhatTheyTellTheirPlugins) {
    Screen::start({480, 320});
    ZBFlurryAds flurry;
    EXPECT_EQ(
        startTwice(flurry, "ZBNFlurryAds", {{"bannerId", 1}}),
        R"(click close init {"bannerId":1,"interstitialId":null,"testMode":false} click close banner 0,250 shown)");
    ZBLeadbolt leadbolt;
    EXPECT_EQ(startTwice(leadbolt, "ZBNLeadbolt", {{"appId", "a"}}), R"(init {"appId":"a"} )");
    ZBMobclix mobclix;
    EXPECT_EQ(startTwice(mobclix, "ZBNMobclix", {{"applicationId", "m"}}),
              R"(init {"applicationId":"m"} init {"applicationId":"m"} banner 40,250 shown)");
    ZBFlurryAds idless;
    EXPECT_THROW(idless.init(Json::object()), std::runtime_error);
    idless.showInterstitial("any", {});  // nobody there: nothing happens
}

class Page : public WebView {
public:
    explicit Page(Params opened) : params(std::move(opened)) {}
    Params params;
};

TEST(ZBInterstitialHTML, ShowsAPageAndLeavesItForALink) {
    const TemporaryFolder temporary(Files::Folder::kTemporary);
    Screen::start({480, 320});
    Page* page = nullptr;
    WebView::setMaker([&](WebView::Params params) {
        auto opened = std::make_unique<Page>(std::move(params));
        page = opened.get();
        return opened;
    });
    const LocalServer server({LocalServer::page("<p>Buy!</p>"), LocalServer::page("")});
    std::string heard;
    ZBInterstitialHTML ad;
    ad.init(
        {{"requestUrl", server.url()}, {"requestType", "POST"}, {"requestParams", {{"a", "1 & 2"}}}},
        [&] { heard += "clicked "; }, [&] { heard += "closed "; });
    const auto show = [&] {
        ad.showInterstitial("", [&](bool isLoaded) { heard += isLoaded ? "loaded " : "none "; });
    };
    show();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return page != nullptr; }));
    EXPECT_TRUE(server.questions().at(0).ends_with("\r\n\r\na=1+%26+2&"));
    EXPECT_TRUE(page->params.onAddress({.url = page->params.url}));
    EXPECT_FALSE(page->params.onAddress({.url = "file:///etc/passwd"}));
    Frame::advance();
    EXPECT_EQ(heard, "loaded clicked ");
    show();
    EXPECT_TRUE(LocalServer::waitUntil([&] { return heard.ends_with("none "); }));
    WebView::setMaker({});
}

}  // namespace
