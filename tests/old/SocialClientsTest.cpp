#include <gtest/gtest.h>

#include "old/v1/ZBFB.h"
#include "old/v2/ZBFB.h"
#include "platform/Dialog.h"
#include "platform/Journal.h"
#include "support/LocalServer.h"
#include "support/StorageTest.h"

namespace {

// A plug-in that records the calls of its functions. The test sends the responses.
struct Network : SocialPlugin {
    std::string calls;
    Callback<void(const FBEvent&)> notify;

    void setListener(Callback<void(const FBEvent&)> listener) override { notify = std::move(listener); }
    void login(const std::string&, const Permissions& permissions) override {
        calls += "login" + std::to_string(permissions.size()) + " ";
    }
    void logout() override { calls += "logout "; }
    void request(const std::string& path, const std::string&, const Parameters&) override {
        calls += path + " ";
    }
    void showDialog(const std::string& action, const Parameters&) override {
        calls += "dialog:" + action + " ";
    }
    void publishInstall(const std::string&) override {}

    void session(FBEvent::Phase phase) { notify({.phase = phase, .token = "T"}); }
    void answer(const std::string& response) {
        notify({.type = FBEvent::Type::kRequest, .response = response});
    }
    std::string takeCalls() { return std::exchange(calls, {}); }
};

class OldSocialClients : public StorageTest {
protected:
    Network network;
    std::string events;
};

TEST_F(OldSocialClients, V1RequestsAllPermissionsAtLoginAndShowsErrors) {
    old::v1::ZBFB client(network, {.appId = "app"});
    const auto record = [&](const Json& response) { events += response.dump() + " "; };
    client.getUserFriendsWithApp(record);
    client.likeObject("7", record);
    EXPECT_EQ(network.takeCalls(), "login5 ");
    network.session(FBEvent::Phase::kLogin);
    EXPECT_TRUE(old::v1::ZBFB::didLogin());
    EXPECT_EQ(network.takeCalls(), "me/friends?fields=name,installed ");
    network.answer(
        R"({"data": [{"name": "a", "installed": true}, {"name": "b"}], "paging": {"next": "https://x.example/me/friends?p=2"}})");
    EXPECT_EQ(network.takeCalls(), "me/friends?p=2 ");
    network.answer(R"({"data": [], "paging": {"next": "https://x.example/me/friends?p=3"}})");
    EXPECT_EQ(network.takeCalls(), "me/friends?p=3 ") << "an empty page needn't be the last one";
    network.answer(R"({"data": [{"name": "c", "installed": true}]})");
    EXPECT_EQ(network.takeCalls(), "7/likes ");
    network.answer("true");
    EXPECT_EQ(events, R"([{"installed":true,"name":"a"},{"installed":true,"name":"c"}] [] )");

    events.clear();
    client.likeObject("9", record);
    client.getUserInfo(record, "8");
    network.notify({.type = FBEvent::Type::kRequest, .isError = true, .response = "not for T"});
    EXPECT_EQ(events, R"("not for T" "not for T" )");
    EXPECT_EQ(Dialog::current()->message, "not for ...") << "the token is redacted";
    Dialog::answer(1);
    network.takeCalls();
    client.getPlatformInfo();
    EXPECT_EQ(network.takeCalls(), "platform ") << "requests continue after an error";
    network.answer("");

    events.clear();
    client.logout();
    client.likeObject("7", record);
    network.session(FBEvent::Phase::kLogout);
    EXPECT_EQ(events, "") << "waiting requests are dropped without a callback";
}

TEST_F(OldSocialClients, V1LogsRequestsWithoutTokens) {
    Journal::startRecording();
    old::v1::ZBFB client(network, {.appId = "app"});
    client.postToWall({{"access_token", "hidden1"}}, [](auto&) {});
    network.notify({.token = "hidden2"});
    network.answer(R"({"id": "post", "access_token": "hidden3"})");
    client.getUserFriends([](auto&) {});
    network.answer(
        R"({"data": ["a"], "paging": {"next": "https:\/\/x.example\/me?access_token=hidden4&p=2"}})");
    network.answer(R"({"data": ["b"]})");
    network.session(FBEvent::Phase::kLogout);
    network.notify({.token = "hidden"});  // the other tokens start with this one
    network.notify({.type = FBEvent::Type::kRequest, .isError = true, .response = "late for hidden2"});
    std::string notes;
    for (const std::string& note : Journal::takeNotes()) notes += note + "\n";
    EXPECT_EQ(notes.find("hidden"), std::string::npos) << notes;
    for (const char* expected :
         {R"(MAKING REQUEST OLD {"httpMethod":"","params":{},"path":"me?access_token=&p=2")",
          R"(FINISH currentRequest ["a","b"])", R"(FB LISTENER {"phase":"logout","type":"session"})",
          R"(FB LISTENER {"isError":true,"response":"late for ...","type":"request"})"})
        EXPECT_NE(notes.find(expected), std::string::npos) << expected << " isn't in\n" << notes;
}

TEST_F(OldSocialClients, V1SendsScoresOutsideTheQueue) {
    const LocalServer server({LocalServer::okResponse("true"),
                              "HTTP/1.1 400 Bad\r\nContent-Length: 24\r\n\r\n{\"error\":{\"code\": 3501}}",
                              "HTTP/1.1 400 Bad\r\nContent-Length: 21\r\n\r\n{\"error\":{\"code\": 1}}",
                              "HTTP/1.1 502 Bad\r\nContent-Length: 18\r\n\r\n<h1>Try later</h1>"});
    old::v1::ZBFB client(network, {.appId = "app", .appToken = "A", .baseUrl = server.url()});
    client.setScore(12, [&] { events += "scored "; });
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"id": "42"})");
    ASSERT_TRUE(LocalServer::waitUntil([&] { return events == "scored "; }));
    EXPECT_TRUE(server.requests().at(0).starts_with("POST /42/scores?score=12&access_token=A HTTP"));
    for (int i = 0; i < 3; ++i) {
        events.clear();
        client.completeAchievement("http://a.example/?x=1&y=2",
                                   [&](bool isDone) { events = isDone ? "done" : "not"; });
        ASSERT_TRUE(LocalServer::waitUntil([&] { return !events.empty(); }));
        EXPECT_EQ(events, i == 0 ? "done" : "not");
    }
    EXPECT_NE(server.requests().at(1).find("achievement=http://a.example/?x=1%26y=2&access"),
              std::string::npos);
}

TEST_F(OldSocialClients, V1RequestsAtMostAHundredPages) {
    old::v1::ZBFB client(network, {.appId = "app"});
    client.getUserFriendsWithApp([&](const Json& response) { events = response.dump(); });
    network.session(FBEvent::Phase::kLogin);
    int pages = 0;
    for (; events.empty() && pages < 1000; ++pages)
        network.answer(R"({"data": [{"name": "a"}], "paging": {"next": "https://x.example/me/friends"}})");
    EXPECT_EQ(events, "[]");
    EXPECT_EQ(pages, 100);
}

TEST_F(OldSocialClients, V2SendsTheNextRequestBeforeTheCallback) {
    old::v2::ZBFB client(network, "app");
    const auto record = [&](const char* name) {
        return [this, name](const FBResult& answer) {
            events += std::string(name) + (answer.isDone() ? "+" : "-") + "[" + network.takeCalls() + "] ";
        };
    };
    client.getUserInfo({.callback = record("info")});
    client.getScore({.callback = record("score")});
    network.session(FBEvent::Phase::kLogin);
    EXPECT_EQ(network.takeCalls(), "login1 me/permissions ");
    network.answer(R"({"data": [{"basic_info": 1, "publish_stream": 1}]})");
    network.takeCalls();
    network.answer("{}");
    network.answer("{}");
    EXPECT_EQ(events, "score+[me ] info+[] ")
        << "the request that needed the login is sent after the next one";

    // If the player doesn't grant a permission, it isn't requested again for the same request.
    events.clear();
    network.takeCalls();
    client.setScore(5, {.callback = record("set")});
    EXPECT_EQ(network.takeCalls(), "login2 ");
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1}]})");
    EXPECT_EQ(events, "set-[me/permissions ] ");

    events.clear();
    client.showDialog({.callback = record("dialog")});
    client.getScore({.callback = record("first")});
    client.getScore({.callback = record("second")});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1}]})");
    network.answer("{}");
    network.answer("{}");
    EXPECT_EQ(events, "dialog-[login2 me/permissions me/scores me/scores ] first+[] second+[] ")
        << "a missing permission doesn't block the queue";

    events.clear();
    client.logout();
    client.getScore({.callback = record("late")});
    network.session(FBEvent::Phase::kLogout);
    EXPECT_EQ(events, "late-[logout ] ");

    client.getUserFriends({.fields = {"id"}});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1, "user_friends": 1}]})");
    EXPECT_EQ(network.takeCalls(), "login2 me/permissions me/friends?fields=id&access_token=T& ")
        << "with the token of this login";
}

TEST_F(OldSocialClients, V2SendsAllWaitingRequestsOncePermissionsAreGranted) {
    old::v2::ZBFB client(network, "app");
    for (const char* name : {"first ", "second "})
        client.getUserInfo({.callback = [this, name](const FBResult& answer) {
            events += answer.isDone() ? name : "failed ";
        }});
    for (int logins = 0; logins < 2; ++logins) {
        network.session(FBEvent::Phase::kLogin);
        network.answer(R"({"data": [{"basic_info": 1}]})");
    }
    network.answer("{}");
    network.answer("{}");
    EXPECT_EQ(events, "first second ");
}

TEST_F(OldSocialClients, V2CachesPermissionsAndPicturesUntilLogout) {
    const TemporaryFolder temporary(Files::Folder::kTemporary);
    const LocalServer server({LocalServer::okResponse("face")});
    old::v2::ZBFB client(network, "app");
    std::optional<std::string> picture;
    const auto ask = [&] {
        client.getPermissions({.userId = "7", .callback = [&](const FBResult& answer) {
                                   events += answer.response.dump() + " ";
                               }});
        client.getPicture({.userId = "7"}, [&](const auto& found) { picture = found; });
    };
    ask();
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1, "publish_stream": 1}]})");
    network.answer(Json{{"data", {{"url", server.url()}}}}.dump());
    network.answer(R"({"data": [{"email": 1}]})");
    ASSERT_TRUE(LocalServer::waitUntil([&] { return picture.has_value(); }));
    EXPECT_EQ(Files::read(*picture, Files::Folder::kTemporary), "face");
    network.takeCalls();
    ask();
    EXPECT_EQ(events, R"([{"email":1}] [{"email":1}] )");
    EXPECT_EQ(network.takeCalls(), "");

    client.postToWall({.callback = [&](const FBResult& answer) { events = answer.response.dump(); }});
    network.notify({.type = FBEvent::Type::kDialog, .response = R"({"link": "fb://success?post_id=1"})"});
    EXPECT_EQ(events, R"({"link":"fb://success?post_id=1"})");

    client.logout();
    network.session(FBEvent::Phase::kLogout);
    network.takeCalls();
    ask();
    EXPECT_EQ(network.takeCalls(), "login1 ");
    client.getPermissions({.userId = "8", .queuePush = true});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    EXPECT_EQ(network.takeCalls(), "me/permissions 8/permissions ") << "the picture request is still waiting";
}

TEST_F(OldSocialClients, WorkAlternatelyWithTheCurrentClient) {
    SocialRequestQueue current({.plugin = network});
    const auto ask = [&] {
        current.makeRequest({.path = "me", .callback = [&](auto&) { events += "current "; }});
    };
    auto client = std::make_unique<old::v1::ZBFB>(network, old::v1::ZBFB::Config{.appId = "app"});
    ask();
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    network.answer("{}");
    client->getUserInfo([&](auto&) { events += "old "; });
    network.session(FBEvent::Phase::kLogin);
    network.answer("{}");
    client.reset();
    ask();
    network.answer("{}");
    EXPECT_EQ(events, "current old current ");
}

TEST_F(OldSocialClients, CanBeDestroyedInTheirOwnCallback) {
    for (const bool isError : {false, true}) {
        auto client = std::make_unique<old::v1::ZBFB>(network, old::v1::ZBFB::Config{.appId = "app"});
        client->getUserInfo([&](auto&) { client.reset(); });
        client->setScore(1, [&] { events += "never "; });
        network.session(FBEvent::Phase::kLogin);
        network.notify({.type = FBEvent::Type::kRequest, .isError = isError, .response = "{}"});
        EXPECT_FALSE(client);
        Dialog::answer(1);
    }
    auto client = std::make_unique<old::v2::ZBFB>(network, "app");
    client->login();
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    client->logout([&](auto&) { client.reset(); });
    client->getScore({.callback = [&](auto&) { events += "never "; }});
    network.session(FBEvent::Phase::kLogout);
    EXPECT_FALSE(client);
    EXPECT_EQ(events, "");
}

}  // namespace
