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

TEST(ZBVibrate, KeepsItsSwitch) {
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

TEST(ZBMail, ALinkCarriesARichLetterAsPlainText) {
    Journal::startRecording();
    Journal::takeNotes();
    EXPECT_TRUE(ZBMail::compose(
        {.to = "us@game.example", .subject = "Hi & ho", .body = "<p>One</p><br/>two <", .isBodyHtml = true}));
    EXPECT_EQ(takeOpenedUrl(), "mailto:us@game.example?subject=Hi%20%26%20ho&body=One%0Atwo%20");
}

TEST(ZBInternet, AnswersTheLatestQuestionFirst) {
    const LocalServer server({LocalServer::okResponse("hello")});
    std::string said;
    const auto ask = [&](const std::string& name) {
        return ZBInternet::executeIfInternet([&, name] { said += name + " on "; },
                                             [&, name] { said += name + " off "; });
    };
    ZBInternet::start(server.url());
    EXPECT_FALSE(ask("1"));
    EXPECT_FALSE(ask("2"));
    LocalServer::waitUntil([&] { return said.size() > 5; });
    EXPECT_EQ(said, "2 on 1 on ");
    EXPECT_EQ(ask("3"), true);
    ZBInternet::stop();

    const std::string refusal = "HTTP/1.1 500 Sorry\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
    for (const std::string& answer : {refusal, LocalServer::okResponse(std::string(2 << 20, 'x'))}) {
        const LocalServer other({answer});
        said.clear();
        ZBInternet::start(other.url());
        ask("any");
        LocalServer::waitUntil([&] { return !said.empty(); });
        EXPECT_EQ(said, "any on ");
        ZBInternet::stop();
    }

    said.clear();
    ZBInternet::start("http://127.0.0.1:1/");
    ask("4");
    LocalServer::waitUntil([&] { return !said.empty(); });
    EXPECT_EQ(said, "4 off ");
    EXPECT_EQ(ask("5"), false);
    ZBInternet::stop();
}

TEST(ZBInternet, ShowsARectangleForAPageInASimulator) {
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
    static int shown = 0;
    struct Page : WebView {
        explicit Page(Params given) : params(std::move(given)) {
            ++shown;
            params.onUrlRequest({params.url});
        }
        ~Page() override { --shown; }
        Params params;
    };
    Page* page = nullptr;
    deviceInfo.system = "android";
    WebView::setFactory([&](WebView::Params params) {
        auto made = std::make_unique<Page>(std::move(params));
        page = made.get();
        return made;
    });
    ZBInternet::start("");
    for (const bool isAtOnce : {true, false}) {
        ZBInternet::showWebPopup(
            {.url = isAtOnce ? "done" : "a form", .onUrlRequest = [](const WebView::UrlRequest& address) {
                 const bool isDone = address.url == "done";
                 if (isDone) ZBInternet::cancelWebPopup();
                 return !isDone;
             }});
        if (!isAtOnce) page->params.onUrlRequest({"done"});
        Frame::advance();
        EXPECT_EQ(shown, 0) << isAtOnce;
    }
    ZBInternet::stop();
    WebView::setFactory({});
    deviceInfo = {};
}

TEST(ZBInterAppCommunication, HandsParametersFromOneProgramToTheOther) {
    const Json sent{{"gift", "5 coins; 100% free?"}, {"from", {1, 2}}};
    ZBInterAppCommunication::start("open.example");
    const std::string address = ZBInterAppCommunication::buildURL("abc", sent);
    EXPECT_TRUE(address.starts_with("abc://open.example/json;%7B")) << address;
    Json heard = "nothing";
    const auto hear = [&](const Json& params) { heard = params; };
    Subscription listening = ZBNotification::listen(kApplicationOpenedFromURL, hear);
    DeepLinks::notify(address + "?x=1");
    Frame::advance();
    EXPECT_EQ(heard, sent);
    EXPECT_EQ(ZBInterAppCommunication::params(), sent);
    for (const char* broken : {"abc://open.example/json;%7Bno", "abc://open.example/json", "abc://x;%%%"}) {
        DeepLinks::notify(broken);
        Frame::advance();
        EXPECT_TRUE(heard.is_null()) << broken;
        EXPECT_EQ(ZBInterAppCommunication::params(), Json::object());
    }
    ZBInterAppCommunication::stop();
    listening.cancel();
    DeepLinks::notify(address);  // starts the program
    ZBInterAppCommunication::start("open.example");
    EXPECT_EQ(ZBInterAppCommunication::params(), sent);
    listening = ZBNotification::listen(kApplicationOpenedFromURL, hear);
    Frame::advance();
    EXPECT_EQ(heard, sent);
    ZBInterAppCommunication::stop();
}

TEST(ZBNativeInfo, FallsBackWhereThePluginSaysNothing) {
    const std::string plain = ZBNativeInfo::getUserAgent();
    EXPECT_TRUE(plain.starts_with("Mozilla/5.0 (iPhone;"));
    NativePlugin<NativeInfoPlugin>::provide("ZBNNativeInfo", std::make_shared<NativeInfoPlugin>());
    deviceInfo.system = "android";
    EXPECT_TRUE(ZBNativeInfo::getUserAgent().starts_with("Mozilla/5.0 (Linux; U; Android 2.2;"));
    deviceInfo.system = "iphone os";
    Screen::setPixelSize({1920, 1280});  // a quarter of a unit in each pixel
    EXPECT_EQ(ZBNativeInfo::contentToNativeScale(), (Size{1, 1}));
    deviceInfo.model = "iPad";
    ASSERT_TRUE(ZBDevices::platform().iPad && ZBDevices::platform().tablet);
    EXPECT_EQ(ZBNativeInfo::contentToNativeScale(), (Size{0.5, 0.5}));
    EXPECT_EQ(ZBNativeInfo::convertPointToNative({10, 20}), (Point{20, 40}));
    NativePlugin<NativeInfoPlugin>::withdraw("ZBNNativeInfo");
    deviceInfo = {};
}
