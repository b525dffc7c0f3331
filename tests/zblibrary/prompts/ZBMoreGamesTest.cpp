#include <gtest/gtest.h>

#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "platform/WebView.h"
#include "support/Folders.h"
#include "support/OpenedUrl.h"
#include "support/RenderingTest.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/ads/ZBAdsMoreGames.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/prompts/ZBMoreGames.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

class ZBMoreGamesTest : public RenderingTest {
protected:
    ZBMoreGamesTest() {
        Journal::startRecording();
        Journal::takeNotes();
        ZBSettings::start({});
        ZBCredits::start({});
        ZBBackKeyListeners::start();
        ZBAds::start({}, ZBStore::kAmazon);
        ZBMoreGames::start({.url = "https://games.example/?from=me",
                            .appStoreUrlPrefix = "apps.example/",
                            .googlePlayUrlPrefix = "play.example/"},
                           ZBStore::kAmazon);
    }
    ~ZBMoreGamesTest() override {
        WebView::setFactory({});
        ZBMoreGames::stop();
        ZBAds::stop();
        ZBBackKeyListeners::stop();
        ZBCredits::stop();
        ZBSettings::stop();
        Frame::advance();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    int opened = 0, closed = 0;
    Subscription opening = ZBNotification::listen(kMoreGamesOpenedNotification, [this] { ++opened; });
    Subscription closing = ZBNotification::listen(kMoreGamesClosedNotification, [this] { ++closed; });
};

TEST_F(ZBMoreGamesTest, OpensTheBrowserIfThereIsNoWebView) {
    ZBMoreGames::open();
    EXPECT_EQ(takeOpenedUrl(), "https://games.example/?from=me&store=amz");
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(closed, 0);
}

TEST_F(ZBMoreGamesTest, ShowsADialogIfThereIsNoCatalogue) {
    ZBMoreGames::start({}, ZBStore::kAmazon);
    ZBMoreGames::open();
    ASSERT_TRUE(Dialog::current());
    EXPECT_EQ(Dialog::current()->title, "More Games");
    Dialog::answer(1);
}

TEST_F(ZBMoreGamesTest, OpensStoreLinksInTheStore) {
    std::optional<WebView::Params> page;
    WebView::setFactory([&](WebView::Params params) {
        page = std::move(params);
        return std::make_unique<WebView>();
    });
    struct Case {
        WebView::UrlRequest request;
        bool loads;
        bool closes;  // whether the page closes within about a second
        std::string opened = "";
    };
    for (const Case& each :
         {Case{{"https://games.example/dig"}, true, false}, Case{{"orvane:close?now"}, false, true},
          Case{{"https://apps.example/app/id7"}, false, true, "itms-apps://apps.example/app/id7"},
          Case{{"http://play.example/details?id=com.dig&hl=en?x"},
               false,
               true,
               "market://details?id=com.dig&hl=en"},
          Case{{"market://search?q=dig"}, true, false}, Case{{"file:///etc/passwd?id=1"}, true, false},
          Case{{"https://games.example", -999}, true, false},
          Case{{"https://games.example", 404}, true, true},
          Case{{"https://games.example", -1009, "No network."}, true, true}}) {
        const int closedBefore = closed;
        ZBMoreGames::open();
        ZBMoreGames::open();
        ASSERT_TRUE(page);
        Journal::takeNotes();
        EXPECT_EQ(page->onUrlRequest(each.request), each.loads) << each.request.url;
        EXPECT_EQ(Dialog::current() ? Dialog::current()->message : "", each.request.errorMessage);
        Dialog::answer(1);
        Frame::advanceFor(1100);
        EXPECT_EQ(closed - closedBefore, each.closes ? 1 : 0) << each.request.url;
        EXPECT_EQ(takeOpenedUrl(), each.opened);
        ZBMoreGames::close();
        EXPECT_EQ(closed - closedBefore, 1);
    }
    EXPECT_EQ(opened, 9) << "a page that is open isn't opened again";

    ZBMoreGames::open();
    page->onUrlRequest({"https://games.example", 404});
    ZBMoreGames::close();
    ZBMoreGames::open();
    const int closedBefore = closed;
    Frame::advanceFor(1100);
    EXPECT_EQ(closed, closedBefore) << "the error belonged to the previous page";
}

TEST_F(ZBMoreGamesTest, CoversTheGameUntilTheCloseButtonIsTapped) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    WebView::setFactory([](const WebView::Params& params) {
        EXPECT_EQ(params.rect, (Rect{0, 44, 480, 276}));
        return std::make_unique<WebView>();
    });
    ZBMoreGames::open();
    draw(Stage::top());
    EXPECT_EQ(colorAt(5, 300), "222");
    EXPECT_EQ(colorAt(458, 22), "998") << "the middle of the cross";
    const Point button{458, 22};
    Touches::press(0, button);
    Touches::release(0, button);
    EXPECT_EQ(closed, 1);
}

}  // namespace
