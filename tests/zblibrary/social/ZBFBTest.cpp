#include <gtest/gtest.h>

#include "ScriptedSocialPlugin.h"
#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Journal.h"
#include "platform/Screen.h"
#include "support/LocalServer.h"
#include "support/OpenedUrl.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/social/ZBFB.h"
#include "zblibrary/social/ZBRegister.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

using Calls = std::vector<std::string>;
using Outcome = FBResult::Outcome;

class ZBFBTest : public testing::Test {
protected:
    ZBFBTest() {
        Journal::startRecording();
        Journal::takeNotes();
        NativePlugin<SocialPlugin>::provide(kSocialPlugin, network);
        Screen::setPixelSize({480, 320});
        ZBSettings::start({});
        ZBAnalytics::start({}, ZBStore::kMicrosoft);
        ZBFB::start({.appId = "7", .timeoutTime = 1000});
    }
    ~ZBFBTest() override {
        ZBFB::stop();
        ZBAnalytics::stop();
        ZBSettings::stop();
        NativePlugin<SocialPlugin>::withdraw(kSocialPlugin);
        Frame::advance();
    }

    // Returns a callback that records its name and the answer.
    FBCallback recordAnswer(const std::string& name) {
        return [this, name](const FBResult& answer) {
            finished.push_back(name);
            answers[name] = answer;
        };
    }
    static void waitForResponses() { Frame::advanceFor(900); }

    void login() {
        ZBFB::login();
        waitForResponses();
        network->takeCalls();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    TemporaryFolder temporary{Files::Folder::kTemporary};
    std::shared_ptr<ScriptedSocialPlugin> network = std::make_shared<ScriptedSocialPlugin>();
    Calls finished;
    std::map<std::string, FBResult> answers;
};

TEST_F(ZBFBTest, CallbacksMayStopTheService) {
    for (const auto login : {FBEvent::Phase::kLogin, FBEvent::Phase::kLoginCancelled}) {
        ZBFB::start({.appId = "7"});
        network->loginPhase = login;
        for (int i = 0; i < 3; ++i)
            ZBFB::makeRequest({.path = "2", .callback = [this](auto&) {
                                   finished.emplace_back("2");
                                   ZBFB::stop();
                               }});
        waitForResponses();
        EXPECT_EQ(std::exchange(finished, {}), Calls{"2"});
    }
}

TEST_F(ZBFBTest, LogsInAutomaticallyAndProcessesRequestsInOrder) {
    network->pages = {{"me", R"({"name": "Diru"})"}, {"2", "{}"}, {"3", "{}"}, {"4/permissions", "{}"}};
    EXPECT_FALSE(ZBFB::didLogin());
    ZBFB::getUserInfo({.callback = [&](const FBResult& answer) {
        recordAnswer("me")(answer);
        ZBFB::makeRequest({.path = "3", .queuePush = true, .callback = recordAnswer("3")});
        ZBFB::getPermissions({.userId = "4", .queuePush = true, .callback = recordAnswer("4")});
    }});
    ZBFB::makeRequest({.path = "2", .callback = recordAnswer("2")});
    waitForResponses();
    EXPECT_EQ(network->takeCalls(), (Calls{"login 7 public_profile", "GET me/permissions", " me",
                                           "GET 4/permissions", " 3", " 2"}));
    EXPECT_EQ(finished, (Calls{"me", "4", "3", "2"}));
    EXPECT_EQ(answers["me"].response["name"], "Diru");
    EXPECT_TRUE(ZBFB::isLoggedIn());
    EXPECT_TRUE(ZBFB::didLogin());
}

TEST_F(ZBFBTest, RequestsAPermissionOnceAndThenSendsAnyway) {
    login();
    network->pages["me/photos"] = R"({"id": "1"})";
    for (int time = 0; time < 2; ++time) {
        ZBFB::postPhotoToUserAlbum({.callback = recordAnswer("photo")});
        waitForResponses();
        EXPECT_EQ(network->takeCalls(),
                  (Calls{"login 7 public_profile,publish_actions", "GET me/permissions", "POST me/photos"}));
        EXPECT_TRUE(answers["photo"].isDone());
    }
    // A request with the token in its path is only sent if the permission is granted.
    ZBFB::deleteScore({.callback = recordAnswer("score")});
    waitForResponses();
    EXPECT_EQ(answers["score"].outcome, Outcome::kCancelled);
    network->grants.insert("publish_actions");
    network->pages["me/scores?method=delete&access_token=secret&"] = "true";
    ZBFB::deleteScore({.callback = recordAnswer("score")});
    waitForResponses();
    EXPECT_TRUE(answers["score"].isDone());
}

TEST_F(ZBFBTest, RefreshesCachedPermissionsAfterALogin) {
    const auto count = [&] {
        ZBFB::getPermissions({.callback = recordAnswer("permissions")});
        waitForResponses();
        return answers["permissions"].response.size();
    };
    const size_t before = count();
    network->grants.insert("publish_actions");
    ZBFB::login({.permissions = {"public_profile", "publish_actions"}});
    waitForResponses();
    EXPECT_EQ(count(), before + 1);
}

TEST_F(ZBFBTest, AFailedLoginDropsAllWaitingRequests) {
    login();
    network->pages["me"] = "{}";
    network->loginPhase = FBEvent::Phase::kLoginCancelled;
    ZBFB::showDialog({.callback = recordAnswer("post")});
    ZBFB::getUserInfo({.callback = [&](const FBResult& answer) {
        recordAnswer("info")(answer);
        ZBFB::getUserInfo({.callback = recordAnswer("again")});  // must not be dropped with the others
        network->loginPhase = FBEvent::Phase::kLogin;
    }});
    Frame::advance();
    EXPECT_EQ(answers["info"].outcome, Outcome::kDropped);
    EXPECT_EQ(answers["post"].outcome, Outcome::kDropped);
    EXPECT_FALSE(ZBFB::isLoggedIn());
    EXPECT_FALSE(ZBFB::didLogin());
    waitForResponses();
    EXPECT_TRUE(answers["again"].isDone());
}

TEST_F(ZBFBTest, APostIsDoneOnlyWithAPostId) {
    login();
    struct Case {
        const char* dialogResponse;
        bool isSilent;
        Outcome outcome;
    };
    for (const Case& each : {Case{"fb://success?post_id=4", false, Outcome::kDone},
                             Case{"fb://success", false, Outcome::kCancelled},
                             Case{"", false, Outcome::kCancelled}, Case{"", true, Outcome::kTimedOut}}) {
        network->dialogResponse = each.dialogResponse;
        network->isSilent = each.isSilent;
        ZBFB::postToWall({.requestParams = {{"name", "x"}}, .callback = recordAnswer("post")});
        EXPECT_TRUE(Dialog::isBusy());
        Frame::advanceFor(1100);
        EXPECT_EQ(answers["post"].outcome, each.outcome) << each.dialogResponse;
        EXPECT_FALSE(Dialog::isBusy());
    }
}

TEST_F(ZBFBTest, DropsRequestsWhenTheLoginTimesOut) {
    network->isSilent = true;
    ZBFB::getUserInfo({.callback = recordAnswer("info")});
    Frame::advanceFor(1100);
    EXPECT_EQ(answers["info"].outcome, Outcome::kDropped);
    Frame::advanceFor(5000);
    EXPECT_EQ(network->takeCalls().size(), 1) << "only one log-in attempt";
}

TEST_F(ZBFBTest, MergesThePagesOfAListAndIgnoresDamagedPages) {
    login();
    const std::string first = "me/apprequests?fields=id,data";
    network->pages = {{first, R"({"data": [{"id": 1, "new": true}, {"id": 2}, 3],
                    "paging": {"next": "https://network.example/v2.0/me/more?after=1"}})"},
                      {"me/more?after=1&", R"({"data": [{"id": 4, "new": true}], "paging": []})"}};
    ZBFB::makeRequest({.path = first,
                       .response = FBRequest::Response::kList,
                       .filters = {{"new", true}},
                       .callback = recordAnswer("list")});
    waitForResponses();
    EXPECT_EQ(answers["list"].response, parseJson(R"([{"id": 1, "new": true}, {"id": 4, "new": true}])"));

    for (const char* damaged :
         {"", "{", "[]", "7", R"({"data": 7})", R"({"data": [], "paging": {"next": 7}})",
          R"({"data": [], "paging": {"next": "x"}})", R"({"data": null, "paging": "x"})"}) {
        answers.clear();
        network->pages[first] = damaged;
        ZBFB::getReceivedRequests({.fields = {"id", "data"}, .callback = recordAnswer("list")});
        waitForResponses();
        EXPECT_EQ(answers["list"].response, Json::array()) << damaged;
    }
}

TEST_F(ZBFBTest, RedactsTheTokenInLogs) {
    login();
    ZBFB::makeRequest({.path = "unknown"});
    waitForResponses();
    std::string notes;
    for (const std::string& note : Journal::takeNotes()) notes += note + "\n";
    EXPECT_NE(notes.find("FB-Error (Unk): no such thing for ..."), std::string::npos);
    EXPECT_EQ(notes.find("secret"), std::string::npos) << notes;
}

TEST_F(ZBFBTest, SendsScoresOnlyIfThePlayerAllowsIt) {
    login();
    ZBFB::setScore(5, {.callback = recordAnswer("score")});
    waitForResponses();
    EXPECT_EQ(network->takeCalls(), Calls()) << "no permission to publish";
    std::vector<bool> results;
    const auto onResult = [&](bool isOn) { results.push_back(isOn); };
    ZBFB::setEnableScoreSync(true, onResult);
    waitForResponses();
    network->grants.insert("publish_actions");
    ZBFB::setEnableScoreSync(true, onResult);
    waitForResponses();
    network->takeCalls();
    ZBFB::setScore(5, {});
    waitForResponses();
    EXPECT_EQ(network->takeCalls(), Calls{"POST me/scores?score=5&access_token=secret&"});
    ZBFB::setEnableScoreSync(false, onResult);
    waitForResponses();
    EXPECT_EQ(results, (std::vector<bool>{false, true, false}));
    EXPECT_FALSE(ZBFB::getEnableScoreSync());
}

TEST_F(ZBFBTest, StoresPicturesOfTheSameNameInSeparateFiles) {
    const LocalServer server({LocalServer::okResponse("first"), LocalServer::okResponse("second"),
                              LocalServer::okResponse("new"), LocalServer::okResponse("")});
    const auto record = [&](const std::string& path) {
        return Json{{"data", {{"url", server.url() + path + "/face.jpg"}}}}.dump();
    };
    network->pages = {{"1/picture?redirect=false&height=40&width=40&", record("a")},
                      {"..%2F3/picture?redirect=false&height=40&width=40&", record("b")}};
    std::vector<SocialPictures::UserPicture> pictures;
    ZBFB::getUserListPictures({{{"id", "1"}}, {{"id", "2"}}, {{"id", "../3"}}}, {.size = {40, 40}},
                              [&](const auto& found) { pictures = found; });
    ASSERT_TRUE(LocalServer::waitUntil([&] { return !pictures.empty(); }));
    ASSERT_EQ(pictures.size(), 3);
    const auto content = [&](size_t at) {
        return Files::read(pictures[at].picture.value_or("none"), Files::Folder::kTemporary);
    };
    EXPECT_EQ(content(0), "first");
    EXPECT_FALSE(pictures[1].picture);
    EXPECT_EQ(content(2), "second");

    network->takeCalls();
    std::optional<std::string> again;
    ZBFB::getPicture({.userId = "1", .size = {40, 40}}, [&](const auto& picture) { again = picture; });
    EXPECT_EQ(again, pictures[0].picture) << "cached, so the callback runs at once";
    EXPECT_EQ(network->takeCalls(), Calls());

    // The network changes its URLs all the time.
    network->pages["1/picture?redirect=false&height=40&width=40&"] = record("c");
    const auto downloadAgain = [&] {
        again.reset();
        ZBFB::getPicture({.userId = "1", .size = {40, 40}, .invalidateCache = true},
                         [&](const auto& picture) { again = picture; });
        EXPECT_TRUE(LocalServer::waitUntil([&] { return again.has_value(); }));
    };
    downloadAgain();
    EXPECT_NE(again, pictures[0].picture) << "the old file may still be on the screen";
    ZBFB::start({});  // the next run
    downloadAgain();
    EXPECT_EQ(again, pictures[0].picture) << "the next run overwrites the file of this run";
}

TEST_F(ZBFBTest, OpensThePageInTheAppOrInTheBrowser) {
    ZBFB::start({.pageAppLink = "fb://page/me", .pageUrl = "https://maker.example"});
    for (const auto& [system, opened] :
         std::map<std::string, std::string>{{"android", "fb://page/me"},
                                            {"winphone", "https://maker.example"},
                                            {"", "https://maker.example"}}) {
        deviceInfo.system = system;
        ZBFB::openFBPage();
        EXPECT_EQ(takeOpenedUrl(), opened) << system;
    }
    deviceInfo = {};
    ZBFB::start({});
    ZBFB::openFBPage();
    ASSERT_TRUE(Dialog::current()) << "a dialog says that there is no page";
    Dialog::answer(1);
}

TEST_F(ZBFBTest, ReportsTheInstallation) {
    ZBRegister::registerInstall("7");
    EXPECT_EQ(network->takeCalls(), Calls{"install 7"});
}

TEST(ZBFBWithoutANetwork, DropsPostsOrSimulatesThem) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    ZBSettings::start({});
    std::vector<Outcome> outcomes;
    const auto post = [&] {
        ZBFB::postToWall({.requestParams = {{"description", "Come along"}},
                          .callback = [&](const FBResult& answer) { outcomes.push_back(answer.outcome); }});
        Frame::advance();
        Frame::advance();
    };
    ZBFB::start({});
    post();
    ZBFB::stop();

    ZBFB::start({.simulatePosting = true});
    for (const int button : {1, 2, 0}) {
        post();
        ASSERT_TRUE(Dialog::current());
        EXPECT_EQ(Dialog::current()->message, "Do you wish to share the following message? 'Come along'");
        Dialog::answer(button);
        Frame::advance();
    }
    EXPECT_EQ(outcomes,
              (std::vector{Outcome::kDropped, Outcome::kDone, Outcome::kCancelled, Outcome::kCancelled}));
    ZBFB::stop();
    ZBSettings::stop();
}

}  // namespace
