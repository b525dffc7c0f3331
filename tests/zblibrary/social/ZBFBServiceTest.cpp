#include <gtest/gtest.h>

#include "ScriptedSocialPlugin.h"
#include "platform/Screen.h"
#include "support/LocalServer.h"
#include "support/StorageTest.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/social/ZBFBService.h"

namespace {

class ZBFBServiceTest : public StorageTest {
protected:
    ZBFBServiceTest() {
        NativePlugin<SocialPlugin>::provide(kSocialPlugin, network);
        Screen::setPixelSize({480, 320});
        network->grants.insert("publish_actions");
        network->pages["me"] = R"({"id": "5", "name": "Diru"})";
        ZBFB::start({});
        ZBFBService::start();
    }
    ~ZBFBServiceTest() override {
        ZBFBService::stop();
        ZBFB::stop();
        NativePlugin<SocialPlugin>::withdraw(kSocialPlugin);
    }

    static void play() { Frame::advanceFor(900); }

    void setRequests(const std::string& list) {
        network->pages["me/apprequests"] = R"({"data": )" + list + "}";
    }
    std::string keptRequests() const {
        std::string ids;
        for (const Json& each : shown.at("inboundRequests")) ids += each["id"].get<std::string>();
        return ids;
    }

    TemporaryFolder temporary{Files::Folder::kTemporary};
    std::shared_ptr<ScriptedSocialPlugin> network = std::make_shared<ScriptedSocialPlugin>();
    std::map<std::string, Json> shown;  // what a screen that listens shows
    Subscription heard = ZBNotification::listen(
        kFacebookService, [this](const Json& value, const std::string& key) { shown[key] = value; });
};

TEST_F(ZBFBServiceTest, KeepsThePlayerUntilHeLeaves) {
    ZBFBService::connect();
    play();
    EXPECT_EQ(shown["loggedIn"], true);
    EXPECT_EQ(shown["userInfo"]["name"], "Diru");

    ZBFBService::stop();
    EXPECT_TRUE(shown["userInfo"].is_null());
    network->take();
    ZBFBService::connect();
    ZBFBService::fetchUserInfo();
    ZBFBService::broadcastCurrentState();
    play();
    EXPECT_EQ(network->take(), std::vector<std::string>()) << "nobody is there to hear of it";
    ZBFBService::start();
    EXPECT_EQ(shown["userInfo"]["name"], "Diru") << "from the file";
    network->pages.clear();
    ZBFBService::fetchUserInfo();
    play();
    EXPECT_EQ(shown["userInfo"]["name"], "Diru") << "a failed fetch changes nothing";

    ZBFBService::disconnect();
    play();
    EXPECT_EQ(shown["loggedIn"], false);
    EXPECT_TRUE(shown["userInfo"].is_null());
    ZBFBService::stop();
    ZBFBService::start();
    EXPECT_TRUE(shown["userInfo"].is_null());
}

TEST_F(ZBFBServiceTest, MayBeStoppedByWhoeverHearsOfAChange) {
    const auto stopping = [] {
        return ZBNotification::listenFor(kFacebookService, Phases{"userInfo"},
                                         [](auto&...) { ZBFBService::stop(); });
    };
    const auto saved = [] { return ZBTableToFile::readMap("zbfbservice.json"); };
    {
        const Subscription listening = stopping();
        ZBFBService::fetchUserInfo();
        play();
        EXPECT_EQ(saved()["userInfo"]["name"], "Diru");
    }
    ZBFBService::start();
    const Subscription listening = stopping();
    ZBFBService::onFacebookLogout({});
    EXPECT_TRUE(saved().empty()) << saved();
}

TEST_F(ZBFBServiceTest, HasAFileAndNamesOfItsOwnInAGameThatLogsInByItself) {
    ZBFBService::stop();
    ZBFBService::start({.filename = "mine.json", .notificationsPrefix = {"mine"}, .shouldNotifyNils = false});
    std::string told;
    const Subscription mine = ZBNotification::listenFor(
        kFacebookService, Phases{"mine"},
        [&](const Json& value, const std::string& key) { told += key + (value.empty() ? "- " : "+ "); });
    ZBFB::login({.callback = ZBFBService::onFacebookLogin});
    play();
    EXPECT_EQ(std::exchange(told, {}), "loggedIn+ userInfo+ ");
    ZBFBService::stop();
    ZBFBService::start();
    EXPECT_TRUE(shown["userInfo"].is_null()) << "which is in the other file";
    ZBFBService::stop();
    ZBFBService::start({.filename = "mine.json", .shouldNotifyNils = false});
    EXPECT_EQ(shown["userInfo"]["name"], "Diru");

    ZBFB::logout(ZBFBService::onFacebookLogout);
    play();
    EXPECT_EQ(shown["loggedIn"], false);
    EXPECT_EQ(shown["userInfo"]["name"], "Diru") << "nobody is told that he is gone";
}

TEST_F(ZBFBServiceTest, KeepsTheRequestsThatSaySomethingNew) {
    setRequests(R"([{"id": "a", "from": {"id": "1"}, "data": "{\"gift\": 1}"},
                    {"id": "b", "from": {"id": "1"}, "data": "{ \"gift\":1 }"},
                    {"id": "c", "from": {"id": "2"}, "data": "{\"gift\": 1}"},
                    {"id": "d", "from": {"id": "1"}}, {"id": "e", "data": "hello"}])");
    ZBFBService::fetchInboundRequests({.filterDuplicatedRequests = true});
    play();
    EXPECT_EQ(keptRequests(), "ace");
    const auto calls = network->take();
    for (const char* path :
         {"POST b?method=delete&access_token=secret&", "POST d?method=delete&access_token=secret&"})
        EXPECT_NE(std::ranges::find(calls, path), calls.end()) << path;

    setRequests("[]");
    ZBFBService::fetchInboundRequests();
    play();
    EXPECT_EQ(keptRequests(), "ace");
    ZBFBService::deleteRequest("c");
    EXPECT_EQ(keptRequests(), "ae");
    ZBFBService::deleteAllInboundRequests();
    EXPECT_EQ(keptRequests(), "");
    network->take();
    play();
    EXPECT_EQ(network->take().size(), 2) << "one was on its way already";
}

TEST_F(ZBFBServiceTest, DropsThePictureOfAPlayerWhoHasLeft) {
    const LocalServer server({LocalServer::okResponse("face"), LocalServer::okResponse("late")});
    network->pages["5/picture?redirect=false&height=40&width=40&"] =
        Json{{"data", {{"url", server.url()}}}}.dump();
    ZBFBService::connect();
    play();
    ZBFBService::fetchPicture();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return !shown["pictures"].is_null(); }));
    const auto entry = shown["pictures"]["5"].get<FBPictureEntry>();
    EXPECT_EQ(Files::read(entry.filename, Files::Folder::kTemporary), "face");
    EXPECT_EQ(entry.directory, "TemporaryDirectory");
    const auto restart = [&] {
        ZBFBService::stop();
        ZBFBService::start();
        return shown["pictures"].size();
    };
    EXPECT_EQ(restart(), 1);

    Files::remove(entry.filename, Files::Folder::kTemporary);
    EXPECT_EQ(restart(), 0) << "its folder has been emptied";
    ZBFBService::fetchPicture();
    ZBFBService::disconnect();
    ASSERT_TRUE(LocalServer::waitUntil([&] {
        return shown["loggedIn"] == false && Files::exists(entry.filename, Files::Folder::kTemporary);
    }));
    EXPECT_TRUE(shown["pictures"].is_null());
}

}  // namespace
