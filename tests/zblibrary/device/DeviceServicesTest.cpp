#include <gtest/gtest.h>

#include "platform/DeepLinks.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/LocalServer.h"
#include "support/OpenedUrl.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/device/ZBInterAppCommunication.h"
#include "zblibrary/device/ZBInternet.h"
#include "zblibrary/device/ZBMail.h"
#include "zblibrary/device/ZBNativeInfo.h"
#include "zblibrary/device/ZBVibrate.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

TEST(ZBVibrate, SavesItsSetting) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBSettings::start({});
    Journal::startRecording();
    Journal::takeNotes();
    ZBVibrate::vibrate();
    EXPECT_EQ(Journal::takeNotes().size(), 1U);
    ZBVibrate::setEnabled(false);
    ZBSettings::stop();
    ZBSettings::start({});
    EXPECT_FALSE(ZBVibrate::getEnabled());
    ZBVibrate::vibrate();
    EXPECT_TRUE(Journal::takeNotes().empty());
    ZBSettings::stop();
    ZBTableToFile::stop();
}

TEST(ZBMail, ConvertsHtmlToPlainTextForAMailtoLink) {
    Journal::startRecording();
    Journal::takeNotes();
    EXPECT_TRUE(ZBMail::compose(
        {.to = "us@game.example", .subject = "Hi & ho", .body = "<p>One</p><br/>two <", .isBodyHtml = true}));
    EXPECT_EQ(takeOpenedUrl(), "mailto:us@game.example?subject=Hi%20%26%20ho&body=One%0Atwo%20");
}

TEST(ZBInternet, CallsTheLatestCallbacksFirst) {
    const LocalServer server({LocalServer::okResponse("hello")});
    std::string calls;
    const auto executeNamed = [&](const std::string& name) {
        return ZBInternet::executeIfInternet([&, name] { calls += name + " on "; },
                                             [&, name] { calls += name + " off "; });
    };
    ZBInternet::start(server.url());
    EXPECT_FALSE(executeNamed("1"));
    EXPECT_FALSE(executeNamed("2"));
    LocalServer::waitUntil([&] { return calls.size() > 5; });
    EXPECT_EQ(calls, "2 on 1 on ");
    EXPECT_EQ(executeNamed("3"), true);
    ZBInternet::stop();

    const std::string errorResponse = "HTTP/1.1 500 Sorry\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
    for (const std::string& answer : {errorResponse, LocalServer::okResponse(std::string(2 << 20, 'x'))}) {
        const LocalServer other({answer});
        calls.clear();
        ZBInternet::start(other.url());
        executeNamed("any");
        LocalServer::waitUntil([&] { return !calls.empty(); });
        EXPECT_EQ(calls, "any on ");
        ZBInternet::stop();
    }

    calls.clear();
    ZBInternet::start("http://127.0.0.1:1/");
    executeNamed("4");
    LocalServer::waitUntil([&] { return !calls.empty(); });
    EXPECT_EQ(calls, "4 off ");
    EXPECT_EQ(executeNamed("5"), false);
    ZBInternet::stop();
}

TEST(ZBInternet, ShowsARectangleInsteadOfAPageInASimulator) {
    deviceInfo.isSimulator = true;
    ZBInternet::start("");
    const size_t before = Stage::top().children().size();
    ZBInternet::showWebPopup({.url = "http://127.0.0.1/", .rect = {10, 20, 100, 50}});
    ZBInternet::showWebPopup({.url = "http://127.0.0.1/", .rect = {10, 20, 100, 50}});
    ASSERT_EQ(Stage::top().children().size(), before + 1);
    EXPECT_EQ(Stage::top().children().back()->contentBounds(), (Rect{10, 20, 100, 50}));
    ZBInternet::cancelWebPopup();
    EXPECT_EQ(Stage::top().children().size(), before);
    ZBInternet::stop();
    deviceInfo = {};
}

TEST(ZBInternet, LetsAPageCloseItself) {
    static int openPages = 0;
    struct Page : WebView {
        explicit Page(Params given) : params(std::move(given)) {
            ++openPages;
            params.onUrlRequest({params.url});
        }
        ~Page() override { --openPages; }
        Params params;
    };
    Page* page = nullptr;
    deviceInfo.system = "android";
    WebView::setFactory([&](WebView::Params params) {
        auto newPage = std::make_unique<Page>(std::move(params));
        page = newPage.get();
        return newPage;
    });
    ZBInternet::start("");
    for (const bool closesImmediately : {true, false}) {
        ZBInternet::showWebPopup({.url = closesImmediately ? "done" : "a form",
                                  .onUrlRequest = [](const WebView::UrlRequest& url) {
                                      const bool isDone = url.url == "done";
                                      if (isDone) ZBInternet::cancelWebPopup();
                                      return !isDone;
                                  }});
        if (!closesImmediately) page->params.onUrlRequest({"done"});
        Frame::advance();
        EXPECT_EQ(openPages, 0) << closesImmediately;
    }
    ZBInternet::stop();
    WebView::setFactory({});
    deviceInfo = {};
}

TEST(ZBInterAppCommunication, PassesParametersToAnotherAppInAUrl) {
    const Json sent{{"gift", "5 coins; 100% free?"}, {"from", {1, 2}}};
    ZBInterAppCommunication::start("open.example");
    const std::string url = ZBInterAppCommunication::buildURL("abc", sent);
    EXPECT_TRUE(url.starts_with("abc://open.example/json;%7B")) << url;
    Json received = "nothing";
    const auto listener = [&](const Json& params) { received = params; };
    Subscription subscription = ZBNotification::listen(kApplicationOpenedFromURL, listener);
    DeepLinks::notify(url + "?x=1");
    Frame::advance();
    EXPECT_EQ(received, sent);
    EXPECT_EQ(ZBInterAppCommunication::params(), sent);
    for (const char* broken : {"abc://open.example/json;%7Bno", "abc://open.example/json", "abc://x;%%%"}) {
        DeepLinks::notify(broken);
        Frame::advance();
        EXPECT_TRUE(received.is_null()) << broken;
        EXPECT_EQ(ZBInterAppCommunication::params(), Json::object());
    }
    ZBInterAppCommunication::stop();
    subscription.cancel();
    DeepLinks::notify(url);  // as if the URL had started the program
    ZBInterAppCommunication::start("open.example");
    EXPECT_EQ(ZBInterAppCommunication::params(), sent);
    subscription = ZBNotification::listen(kApplicationOpenedFromURL, listener);
    Frame::advance();
    EXPECT_EQ(received, sent);
    ZBInterAppCommunication::stop();
}

TEST(ZBNativeInfo, UsesDefaultsIfThePluginReturnsNothing) {
    const std::string plain = ZBNativeInfo::getUserAgent();
    EXPECT_TRUE(plain.starts_with("Mozilla/5.0 (iPhone;"));
    NativePlugin<NativeInfoPlugin>::provide("ZBNNativeInfo", std::make_shared<NativeInfoPlugin>());
    deviceInfo.system = "android";
    EXPECT_TRUE(ZBNativeInfo::getUserAgent().starts_with("Mozilla/5.0 (Linux; U; Android 2.2;"));
    deviceInfo.system = "iphone os";
    Screen::setPixelSize({1920, 1280});  // 4 pixels per content unit
    EXPECT_EQ(ZBNativeInfo::contentToNativeScale(), (Size{1, 1}));
    deviceInfo.model = "iPad";
    ASSERT_TRUE(ZBDevices::platform().iPad && ZBDevices::platform().tablet);
    EXPECT_EQ(ZBNativeInfo::contentToNativeScale(), (Size{0.5, 0.5}));
    EXPECT_EQ(ZBNativeInfo::convertPointToNative({10, 20}), (Point{20, 40}));
    NativePlugin<NativeInfoPlugin>::withdraw("ZBNNativeInfo");
    deviceInfo = {};
}
