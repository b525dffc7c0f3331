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

    static void waitForResponses() { Frame::advanceFor(900); }

    void setRequests(const std::string& list) {
        network->pages["me/apprequests"] = R"({"data": )" + list + "}";
    }
    std::string requestIds() const {
        std::string ids;
        for (const Json& each : latestValues.at("inboundRequests")) ids += each["id"].get<std::string>();
        return ids;
    }

    TemporaryFolder temporary{Files::Folder::kTemporary};
    std::shared_ptr<ScriptedSocialPlugin> network = std::make_shared<ScriptedSocialPlugin>();
    std::map<std::string, Json> latestValues;  // by key
    Subscription subscription = ZBNotification::listen(
        kFacebookService, [this](const Json& value, const std::string& key) { latestValues[key] = value; });
};

TEST_F(ZBFBServiceTest, KeepsUserInfoUntilLogout) {
    ZBFBService::connect();
    waitForResponses();
    EXPECT_EQ(latestValues["loggedIn"], true);
    EXPECT_EQ(latestValues["userInfo"]["name"], "Diru");

    ZBFBService::stop();
    EXPECT_TRUE(latestValues["userInfo"].is_null());
    network->takeCalls();
    ZBFBService::connect();
    ZBFBService::fetchUserInfo();
    ZBFBService::broadcastCurrentState();
    waitForResponses();
    EXPECT_EQ(network->takeCalls(), std::vector<std::string>()) << "a stopped service sends no requests";
    ZBFBService::start();
    EXPECT_EQ(latestValues["userInfo"]["name"], "Diru") << "read from the file";
    network->pages.clear();
    ZBFBService::fetchUserInfo();
    waitForResponses();
    EXPECT_EQ(latestValues["userInfo"]["name"], "Diru") << "a failed fetch changes nothing";

    ZBFBService::disconnect();
    waitForResponses();
    EXPECT_EQ(latestValues["loggedIn"], false);
    EXPECT_TRUE(latestValues["userInfo"].is_null());
    ZBFBService::stop();
    ZBFBService::start();
    EXPECT_TRUE(latestValues["userInfo"].is_null());
}

TEST_F(ZBFBServiceTest, ListenersMayStopTheService) {
    const auto stopOnUserInfo = [] {
        return ZBNotification::listenFor(kFacebookService, Phases{"userInfo"},
                                         [](auto&...) { ZBFBService::stop(); });
    };
    const auto saved = [] { return ZBTableToFile::readMap("zbfbservice.json"); };
    {
        const Subscription listening = stopOnUserInfo();
        ZBFBService::fetchUserInfo();
        waitForResponses();
        EXPECT_EQ(saved()["userInfo"]["name"], "Diru");
    }
    ZBFBService::start();
    const Subscription listening = stopOnUserInfo();
    ZBFBService::onFacebookLogout({});
    EXPECT_TRUE(saved().empty()) << saved();
}

TEST_F(ZBFBServiceTest, UsesTheConfiguredFileAndPhasesWhenTheGameLogsIn) {
    ZBFBService::stop();
    ZBFBService::start({.filename = "mine.json", .notificationsPrefix = {"mine"}, .shouldNotifyNils = false});
    std::string announced;
    const Subscription mine = ZBNotification::listenFor(
        kFacebookService, Phases{"mine"},
        [&](const Json& value, const std::string& key) { announced += key + (value.empty() ? "- " : "+ "); });
    ZBFB::login({.callback = ZBFBService::onFacebookLogin});
    waitForResponses();
    EXPECT_EQ(std::exchange(announced, {}), "loggedIn+ userInfo+ ");
    ZBFBService::stop();
    ZBFBService::start();
    EXPECT_TRUE(latestValues["userInfo"].is_null()) << "the user info is in the other file";
    ZBFBService::stop();
    ZBFBService::start({.filename = "mine.json", .shouldNotifyNils = false});
    EXPECT_EQ(latestValues["userInfo"]["name"], "Diru");

    ZBFB::logout(ZBFBService::onFacebookLogout);
    waitForResponses();
    EXPECT_EQ(latestValues["loggedIn"], false);
    EXPECT_EQ(latestValues["userInfo"]["name"], "Diru") << "removed values aren't announced";
}

TEST_F(ZBFBServiceTest, DeletesEmptyAndDuplicateRequests) {
    setRequests(R"([{"id": "a", "from": {"id": "1"}, "data": "{\"gift\": 1}"},
                    {"id": "b", "from": {"id": "1"}, "data": "{ \"gift\":1 }"},
                    {"id": "c", "from": {"id": "2"}, "data": "{\"gift\": 1}"},
                    {"id": "d", "from": {"id": "1"}}, {"id": "e", "data": "hello"}])");
    ZBFBService::fetchInboundRequests({.filterDuplicatedRequests = true});
    waitForResponses();
    EXPECT_EQ(requestIds(), "ace");
    const auto calls = network->takeCalls();
    for (const char* path :
         {"POST b?method=delete&access_token=secret&", "POST d?method=delete&access_token=secret&"})
        EXPECT_NE(std::ranges::find(calls, path), calls.end()) << path;

    setRequests("[]");
    ZBFBService::fetchInboundRequests();
    waitForResponses();
    EXPECT_EQ(requestIds(), "ace");
    ZBFBService::deleteRequest("c");
    EXPECT_EQ(requestIds(), "ae");
    ZBFBService::deleteAllInboundRequests();
    EXPECT_EQ(requestIds(), "");
    network->takeCalls();
    waitForResponses();
    EXPECT_EQ(network->takeCalls().size(), 2) << "the request for \"c\" was already sent";
}

TEST_F(ZBFBServiceTest, DropsPicturesAfterLogout) {
    const LocalServer server({LocalServer::okResponse("face"), LocalServer::okResponse("late")});
    network->pages["5/picture?redirect=false&height=40&width=40&"] =
        Json{{"data", {{"url", server.url()}}}}.dump();
    ZBFBService::connect();
    waitForResponses();
    ZBFBService::fetchPicture();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return !latestValues["pictures"].is_null(); }));
    const auto entry = latestValues["pictures"]["5"].get<FBPictureEntry>();
    EXPECT_EQ(Files::read(entry.filename, Files::Folder::kTemporary), "face");
    EXPECT_EQ(entry.directory, "TemporaryDirectory");
    const auto restart = [&] {
        ZBFBService::stop();
        ZBFBService::start();
        return latestValues["pictures"].size();
    };
    EXPECT_EQ(restart(), 1);

    Files::remove(entry.filename, Files::Folder::kTemporary);
    EXPECT_EQ(restart(), 0) << "the picture file is gone";
    ZBFBService::fetchPicture();
    ZBFBService::disconnect();
    ASSERT_TRUE(LocalServer::waitUntil([&] {
        return latestValues["loggedIn"] == false && Files::exists(entry.filename, Files::Folder::kTemporary);
    }));
    EXPECT_TRUE(latestValues["pictures"].is_null());
}

}  // namespace
