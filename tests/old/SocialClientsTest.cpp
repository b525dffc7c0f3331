#include <gtest/gtest.h>

#include "old/v1/ZBFB.h"
#include "old/v2/ZBFB.h"
#include "platform/Dialog.h"
#include "platform/Journal.h"
#include "support/LocalServer.h"
#include "support/StorageTest.h"

namespace {

// Writes down what it is asked, and answers when the test wants it to.
struct Network : SocialPlugin {
    std::string asked;
    Callback<void(const FBEvent&)> tell;

    void setListener(Callback<void(const FBEvent&)> listener) override { tell = std::move(listener); }
    void login(const std::string&, const Permissions& permissions) override {
        asked += "login" + std::to_string(permissions.size()) + " ";
    }
    void logout() override { asked += "logout "; }
    void request(const std::string& path, const std::string&, const Parameters&) override {
        asked += path + " ";
    }
    void showDialog(const std::string& action, const Parameters&) override {
        asked += "dialog:" + action + " ";
    }
    void publishInstall(const std::string&) override {}

    void session(FBEvent::Phase phase) { tell({.phase = phase, .token = "T"}); }
    void answer(const std::string& response) {
        tell({.type = FBEvent::Type::kRequest, .response = response});
    }
    std::string take() { return std::exchange(asked, {}); }
};

class OldClients : public StorageTest {
protected:
    Network network;
    std::string heard;
};

TEST_F(OldClients, TheFirstAsksForAllPermissionsOnceAndShowsErrors) {
    old::v1::ZBFB client(network, {.appId = "app"});
    const auto hear = [&](const Json& response) { heard += response.dump() + " "; };
    client.getUserFriendsWithApp(hear);
    client.likeObject("7", hear);
    EXPECT_EQ(network.take(), "login5 ");
    network.session(FBEvent::Phase::kLogin);
    EXPECT_TRUE(old::v1::ZBFB::didLogin());
    EXPECT_EQ(network.take(), "me/friends?fields=name,installed ");
    network.answer(
        R"({"data": [{"name": "a", "installed": true}, {"name": "b"}], "paging": {"next": "https://x.example/me/friends?p=2"}})");
    EXPECT_EQ(network.take(), "me/friends?p=2 ");
    network.answer(R"({"data": [], "paging": {"next": "https://x.example/me/friends?p=3"}})");
    EXPECT_EQ(network.take(), "me/friends?p=3 ") << "an empty page is not the last one";
    network.answer(R"({"data": [{"name": "c", "installed": true}]})");
    EXPECT_EQ(network.take(), "7/likes ");
    network.answer("true");
    EXPECT_EQ(heard, R"([{"installed":true,"name":"a"},{"installed":true,"name":"c"}] [] )");

    heard.clear();
    client.likeObject("9", hear);
    client.getUserInfo(hear, "8");
    network.tell({.type = FBEvent::Type::kRequest, .isError = true, .response = "not for T"});
    EXPECT_EQ(heard, R"("not for T" "not for T" )");
    EXPECT_EQ(Dialog::current()->message, "not for ...") << "the token is nobody's business";
    Dialog::answer(1);
    network.take();
    client.getPlatformInfo();
    EXPECT_EQ(network.take(), "platform ") << "an error ends nothing for good";
    network.answer("");

    heard.clear();
    client.logout();
    client.likeObject("7", hear);
    network.session(FBEvent::Phase::kLogout);
    EXPECT_EQ(heard, "") << "who waits is forgotten";
}

TEST_F(OldClients, TheFirstTellsTheConsoleAllButTokens) {
    Journal::startRecording();
    old::v1::ZBFB client(network, {.appId = "app"});
    client.postToWall({{"access_token", "hidden1"}}, [](auto&) {});
    network.tell({.token = "hidden2"});
    network.answer(R"({"id": "post", "access_token": "hidden3"})");
    client.getUserFriends([](auto&) {});
    network.answer(
        R"({"data": ["a"], "paging": {"next": "https:\/\/x.example\/me?access_token=hidden4&p=2"}})");
    network.answer(R"({"data": ["b"]})");
    network.session(FBEvent::Phase::kLogout);
    network.tell({.token = "hidden"});  // as others begin
    network.tell({.type = FBEvent::Type::kRequest, .isError = true, .response = "late for hidden2"});
    std::string notes;
    for (const std::string& note : Journal::takeNotes()) notes += note + "\n";
    EXPECT_EQ(notes.find("hidden"), std::string::npos) << notes;
    for (const char* told :
         {R"(MAKING REQUEST OLD {"httpMethod":"","params":{},"path":"me?access_token=&p=2")",
          R"(FINISH currentRequest ["a","b"])", R"(FB LISTENER {"phase":"logout","type":"session"})",
          R"(FB LISTENER {"isError":true,"response":"late for ...","type":"request"})"})
        EXPECT_NE(notes.find(told), std::string::npos) << told << " isn't in\n" << notes;
}

TEST_F(OldClients, TheFirstSendsScoresBesideItsLine) {
    const LocalServer server({LocalServer::okResponse("true"),
                              "HTTP/1.1 400 Bad\r\nContent-Length: 24\r\n\r\n{\"error\":{\"code\": 3501}}",
                              "HTTP/1.1 400 Bad\r\nContent-Length: 21\r\n\r\n{\"error\":{\"code\": 1}}",
                              "HTTP/1.1 502 Bad\r\nContent-Length: 18\r\n\r\n<h1>Try later</h1>"});
    old::v1::ZBFB client(network, {.appId = "app", .appToken = "A", .baseUrl = server.url()});
    client.setScore(12, [&] { heard += "scored "; });
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"id": "42"})");
    ASSERT_TRUE(LocalServer::waitUntil([&] { return heard == "scored "; }));
    EXPECT_TRUE(server.requests().at(0).starts_with("POST /42/scores?score=12&access_token=A HTTP"));
    for (int i = 0; i < 3; ++i) {
        heard.clear();
        client.completeAchievement("http://a.example/?x=1&y=2",
                                   [&](bool isDone) { heard = isDone ? "done" : "not"; });
        ASSERT_TRUE(LocalServer::waitUntil([&] { return !heard.empty(); }));
        EXPECT_EQ(heard, i == 0 ? "done" : "not");
    }
    EXPECT_NE(server.requests().at(1).find("achievement=http://a.example/?x=1%26y=2&access"),
              std::string::npos);
}

TEST_F(OldClients, AskForNoMoreThanAHundredPages) {
    old::v1::ZBFB client(network, {.appId = "app"});
    client.getUserFriendsWithApp([&](const Json& response) { heard = response.dump(); });
    network.session(FBEvent::Phase::kLogin);
    int pages = 0;
    for (; heard.empty() && pages < 1000; ++pages)
        network.answer(R"({"data": [{"name": "a"}], "paging": {"next": "https://x.example/me/friends"}})");
    EXPECT_EQ(heard, "[]");
    EXPECT_EQ(pages, 100);
}

TEST_F(OldClients, TheSecondSendsTheNextRequestBeforeItTells) {
    old::v2::ZBFB client(network, "app");
    const auto hear = [&](const char* name) {
        return [this, name](const FBAnswer& answer) {
            heard += std::string(name) + (answer.isDone() ? "+" : "-") + "[" + network.take() + "] ";
        };
    };
    client.getUserInfo({.callback = hear("info")});
    client.getScore({.callback = hear("score")});
    network.session(FBEvent::Phase::kLogin);
    EXPECT_EQ(network.take(), "login1 me/permissions ");
    network.answer(R"({"data": [{"basic_info": 1, "publish_stream": 1}]})");
    network.take();
    network.answer("{}");
    network.answer("{}");
    EXPECT_EQ(heard, "score+[me ] info+[] ") << "what a log-in has held up comes after the next one";

    // A permission that the player withholds is asked for once.
    heard.clear();
    network.take();
    client.setScore(5, {.callback = hear("set")});
    EXPECT_EQ(network.take(), "login2 ");
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1}]})");
    EXPECT_EQ(heard, "set-[me/permissions ] ");

    heard.clear();
    client.showDialog({.callback = hear("dialog")});
    client.getScore({.callback = hear("first")});
    client.getScore({.callback = hear("second")});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1}]})");
    network.answer("{}");
    network.answer("{}");
    EXPECT_EQ(heard, "dialog-[login2 me/permissions me/scores me/scores ] first+[] second+[] ")
        << "nobody waits behind what the player withholds";

    heard.clear();
    client.logout();
    client.getScore({.callback = hear("late")});
    network.session(FBEvent::Phase::kLogout);
    EXPECT_EQ(heard, "late-[logout ] ");

    client.getUserFriends({.fields = {"id"}});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": [{"basic_info": 1, "user_friends": 1}]})");
    EXPECT_EQ(network.take(), "login2 me/permissions me/friends?fields=id&access_token=T& ")
        << "with the token of this log-in";
}

TEST_F(OldClients, TheSecondKnowsOfPermissionsAndPicturesUntilThePlayerLeaves) {
    const TemporaryFolder temporary(Files::Folder::kTemporary);
    const LocalServer server({LocalServer::okResponse("face")});
    old::v2::ZBFB client(network, "app");
    std::optional<std::string> picture;
    const auto ask = [&] {
        client.getPermissions({.userId = "7", .callback = [&](const FBAnswer& answer) {
                                   heard += answer.response.dump() + " ";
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
    network.take();
    ask();
    EXPECT_EQ(heard, R"([{"email":1}] [{"email":1}] )");
    EXPECT_EQ(network.take(), "");

    client.postToWall({.callback = [&](const FBAnswer& answer) { heard = answer.response.dump(); }});
    network.tell({.type = FBEvent::Type::kDialog, .response = R"({"link": "fb://success?post_id=1"})"});
    EXPECT_EQ(heard, R"({"link":"fb://success?post_id=1"})");

    client.logout();
    network.session(FBEvent::Phase::kLogout);
    network.take();
    ask();
    EXPECT_EQ(network.take(), "login1 ");
    client.getPermissions({.userId = "8", .queuePush = true});
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    EXPECT_EQ(network.take(), "me/permissions 8/permissions ") << "the picture waits";
}

TEST_F(OldClients, HearTheirOwnAnswersBesideTodaysClient) {
    SocialRequestQueue today({.plugin = network});
    const auto ask = [&] {
        today.makeRequest({.path = "me", .callback = [&](auto&) { heard += "today "; }});
    };
    auto client = std::make_unique<old::v1::ZBFB>(network, old::v1::ZBFB::Config{.appId = "app"});
    ask();
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    network.answer("{}");
    client->getUserInfo([&](auto&) { heard += "old "; });
    network.session(FBEvent::Phase::kLogin);
    network.answer("{}");
    client.reset();
    ask();
    network.answer("{}");
    EXPECT_EQ(heard, "today old today ");
}

TEST_F(OldClients, MayEndInTheCallbackOfTheirOwnRequest) {
    for (const bool isError : {false, true}) {
        auto client = std::make_unique<old::v1::ZBFB>(network, old::v1::ZBFB::Config{.appId = "app"});
        client->getUserInfo([&](auto&) { client.reset(); });
        client->setScore(1, [&] { heard += "never "; });
        network.session(FBEvent::Phase::kLogin);
        network.tell({.type = FBEvent::Type::kRequest, .isError = isError, .response = "{}"});
        EXPECT_FALSE(client);
        Dialog::answer(1);
    }
    auto client = std::make_unique<old::v2::ZBFB>(network, "app");
    client->login();
    network.session(FBEvent::Phase::kLogin);
    network.answer(R"({"data": []})");
    client->logout([&](auto&) { client.reset(); });
    client->getScore({.callback = [&](auto&) { heard += "never "; }});
    network.session(FBEvent::Phase::kLogout);
    EXPECT_FALSE(client);
    EXPECT_EQ(heard, "");
}

}  // namespace
