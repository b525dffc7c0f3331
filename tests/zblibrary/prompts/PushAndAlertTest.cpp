#include <gtest/gtest.h>

#include "platform/Clock.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "support/Folders.h"
#include "support/LocalServer.h"
#include "support/OpenedUrl.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/prompts/ZBAlert.h"
#include "zblibrary/prompts/ZBPush.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

struct Push : PushPlugin {
    void listen(Callback<void(const std::string&)> registered,
                Callback<void(const Message&)> received) override {
        onRegistration = registered;
        onMessage = received;
    }
    Callback<void(const std::string&)> onRegistration;
    Callback<void(const Message&)> onMessage;
};

TEST(ZBPush, RegistersTheDeviceAndOpensLinksOfMessages) {
    Journal::startRecording();
    Journal::takeNotes();
    const auto plugin = std::make_shared<Push>();
    NativePlugin<PushPlugin>::provide("push", plugin);
    const LocalServer server({LocalServer::okResponse("")});
    ZBPush::start({.server = server.url().substr(0, server.url().size() - 1),
                   .appKey = "key",
                   .appSecret = "secret",
                   .linkBaseURL = "https://go.example/"});
    plugin->onRegistration("a/b");
    ASSERT_TRUE(LocalServer::waitUntil([&] { return !server.requests().empty(); }));
    const std::string request = server.requests().front();
    EXPECT_TRUE(request.starts_with("PUT /api/device_tokens/a%2Fb HTTP")) << request;
    EXPECT_NE(request.find("Authorization: Basic a2V5OnNlY3JldA=="), std::string::npos) << request;

    struct Case {
        std::string text, opened;
    };
    for (const Case& each :
         {Case{"Try the new mine now!", "https://go.example/try-the-new-mine-now"},
          Case{"Try http://a.example/b?c now", "http://a.example/b?c"},
          Case{"Try it: https://a.example/b", "https://a.example/b"}, Case{"Good morning", ""},
          Case{"try " + std::string(100'000, 'a'), "https://go.example/try-" + std::string(1020, 'a')}}) {
        plugin->onMessage({.alert = each.text});
        EXPECT_EQ(takeOpenedUrl(), each.opened);
        plugin->onMessage({.alert = each.text, .isActive = true});
        EXPECT_EQ(takeOpenedUrl(), "") << "the player is asked first";
        Dialog::answer(2);
        Frame::advance();
        EXPECT_EQ(takeOpenedUrl(), each.opened);
    }
    ZBPush::stop();
    plugin->onMessage({.alert = "try it"});  // must be ignored after `stop`
    EXPECT_EQ(takeOpenedUrl(), "");
    NativePlugin<PushPlugin>::withdraw("push");
}

TEST(ZBAlert, KeepsItsLimitsAcrossRestarts) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    double now = 1'000'000;
    Clock::replaceWallTime([&] { return now; });
    ASSERT_TRUE(ZBDB::ensureOpen());
    const std::string quoted = "It's \"new\"; DROP TABLE alerts";
    const auto run = [&] {
        ZBAlert::stop();
        ZBAlert::start();
        ZBAlert::addAlert({.title = quoted});
        ZBAlert::addAlert({.title = "twice", .timesToDisplay = 2, .timesPerSession = 0});
        ZBAlert::addAlert({.title = "hourly", .timesPerSession = 0, .timeInterval = 60});
    };
    const auto shows = [](const std::string& title) {
        const bool isShown = ZBAlert::displayAlert(title);
        if (isShown) Dialog::answer(0);
        Frame::advance();
        return isShown;
    };
    run();
    EXPECT_TRUE(shows(quoted));
    ZBAlert::addAlert({.title = quoted});  // a screen may add its alert each time it opens
    EXPECT_FALSE(shows(quoted));
    EXPECT_FALSE(shows("unknown"));
    EXPECT_TRUE(ZBAlert::displayAlert("twice"));
    EXPECT_FALSE(shows("twice")) << "the alert is already open";
    Dialog::answer(0);
    Frame::advance();
    EXPECT_FALSE(shows("hourly")) << "not within the first hour";
    now += 3600;
    EXPECT_TRUE(shows("hourly"));
    EXPECT_FALSE(shows("hourly"));
    EXPECT_EQ(ZBAlert::getLastTimeDisplayed("hourly"), now);

    run();
    EXPECT_TRUE(shows(quoted)) << "once in each run";
    EXPECT_TRUE(shows("twice"));
    EXPECT_FALSE(shows("twice"));
    ZBAlert::resetAlert("twice");
    EXPECT_TRUE(shows("twice"));
    ZBAlert::dontShowAgain("twice");
    run();
    EXPECT_FALSE(shows("twice"));
    ZBAlert::stop();
    ZBDB::close();
    Clock::replaceWallTime({});
}

}  // namespace
