#include <gtest/gtest.h>
#include <sys/stat.h>

#include "old/v1/ZBTwitter.h"
#include "platform/Application.h"
#include "platform/Dialog.h"
#include "support/LocalServer.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace {

using namespace old::v1;

// The example of RFC 5849, section 1.2.
TEST(OAuth1, CreatesTheSignaturesOfThePublishedExample) {
    const OAuth1::Credentials consumer{"dpf43f3p2l4k3l03", "kd94hf93k423kf44"};
    const struct {
        OAuth1::Request request;
        const char* signature;
    } cases[] = {
        {{.method = "POST",
          .url = "https://photos.example.net/token",
          .consumer = consumer,
          .token = {"hh5s93j4hdidpola", "hdhd0244k9j7ao03"},
          .oauthParameters = {{"oauth_verifier", "hfdp7dh39dks9884"}},
          .nonce = "walatlh",
          .timestamp = "137131201"},
         "gKgrFCywp7rO0OXSjdot%2FIHF7IU%3D"},
        {{.method = "GET",
          .url = "http://photos.example.net/photos",
          .parameters = {{"file", "vacation.jpg"}, {"size", "original"}},
          .consumer = consumer,
          .token = {"nnch734d00sl2jdk", "pfkkdhi9sl3r4s00"},
          .nonce = "chapoH",
          .timestamp = "137131202"},
         "MdpQcU8iPSUjWoN%2FUDMsK2sui9I%3D"},
    };
    for (const auto& [request, signature] : cases) {
        const std::string header = OAuth1::authorization(request);
        EXPECT_NE(header.find(std::string("oauth_signature=\"") + signature + "\""), std::string::npos)
            << header;
    }
}

TEST(SecretStore, EncryptsSecretsAndDetectsChanges) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    const auto secrets = SecretStore::inDocuments();
    EXPECT_FALSE(secrets->load("token"));
    EXPECT_TRUE(secrets->save("token", "my secret"));
    EXPECT_EQ(SecretStore::inDocuments()->load("token"), "my secret");
    std::string file = Files::read("token", Files::Folder::kDocuments).value();
    EXPECT_EQ(file.find("secret"), std::string::npos);
    struct stat status {};
    ASSERT_EQ(::stat((documents.path() / "zbsecrets.key").c_str(), &status), 0);
    EXPECT_EQ(status.st_mode & 0777, 0600U);
    file.back() ^= 1;
    Files::writeAtomically("token", Files::Folder::kDocuments, file);
    EXPECT_FALSE(secrets->load("token"));
}

// A web page that the test controls.
class Page : public WebView {
public:
    explicit Page(Params opened) : params(std::move(opened)) {}
    bool go(const std::string& url) { return params.onUrlRequest({.url = url}); }
    Params params;
};

class Twitter : public testing::Test {
protected:
    Twitter() {
        ZBBackKeyListeners::start();
        WebView::setFactory([this](WebView::Params params) {
            auto opened = std::make_unique<Page>(std::move(params));
            page = opened.get();
            return opened;
        });
    }
    ~Twitter() override {
        WebView::setFactory({});
        ZBBackKeyListeners::stop();
    }

    ZBTwitter client(const LocalServer& server) const {
        return ZBTwitter({.application = {"app", "secret"},
                          .webURL = "https://game.example/back",
                          .baseUrl = server.url().substr(0, server.url().size() - 1)});
    }
    ZBTwitter::OnResult saveResult() {
        result.reset();
        return [this](const ZBTwitter::Result& received) { result = received; };
    }
    bool waitForResult() {
        return LocalServer::waitUntil([&] { return result.has_value(); });
    }
    bool waitForPage() {
        return LocalServer::waitUntil([&] { return page != nullptr; });
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    Page* page = nullptr;
    std::optional<ZBTwitter::Result> result;
    const std::string requestToken = LocalServer::okResponse("oauth_token=t1&oauth_token_secret=s1");
    const std::string accessToken =
        LocalServer::okResponse("oauth_token=t2&oauth_token_secret=s2&screen_name=diru");
};

TEST_F(Twitter, SignsInOnAPageAndLaterWithTheSavedToken) {
    {
        const LocalServer server({requestToken, accessToken});
        ZBTwitter twitter = client(server);
        twitter.login(saveResult());
        ASSERT_TRUE(waitForPage());
        EXPECT_TRUE(page->go(page->params.url));
        EXPECT_FALSE(page->go("https://game.example/back?oauth_token=t1&oauth_verifier=v"));
        ASSERT_TRUE(waitForResult());
        EXPECT_FALSE(result->isError);
        EXPECT_EQ(twitter.getScreenName(), "diru");
        EXPECT_NE(server.requests().at(1).find("oauth_verifier=\"v\""), std::string::npos);
    }
    page = nullptr;
    const LocalServer server({LocalServer::okResponse(R"({"screen_name": "diru"})"),
                              "HTTP/1.1 403 No\r\nContent-Length: 47\r\n\r\n"
                              R"({"errors": [{"code": 187, "message": "again"}]})"});
    ZBTwitter twitter = client(server);
    twitter.tweet("Hello & goodbye", saveResult());
    ASSERT_TRUE(LocalServer::waitUntil([] { return Dialog::current() != nullptr; }));
    EXPECT_EQ(Dialog::current()->message,
              "The following message will be posted to diru's timeline:\nHello & goodbye");
    Dialog::answer(2);
    ASSERT_TRUE(waitForResult());
    EXPECT_TRUE(result->isError && result->expected);
    EXPECT_EQ(result->message, "You've already recently shared this message.");
    EXPECT_TRUE(server.requests().at(1).ends_with("\r\n\r\nstatus=Hello%20%26%20goodbye"));
    EXPECT_FALSE(page);
    Dialog::answer(1);
    twitter.logout(saveResult());
    EXPECT_TRUE(result && !result->isError);
    twitter.restoreSavedAccessToken(saveResult());
    ASSERT_TRUE(waitForResult());
    EXPECT_TRUE(result->isError);
}

TEST_F(Twitter, LogoutFailsIfTheSavedTokenCannotBeErased) {
    struct FailingStore : SecretStore {
        bool save(std::string_view, std::string_view) override { return false; }
        std::optional<std::string> load(std::string_view) override { return std::nullopt; }
    };
    ZBTwitter twitter({.application = {"app", "secret"}}, std::make_unique<FailingStore>());
    twitter.logout(saveResult());
    EXPECT_TRUE(result && result->isError);
}

TEST_F(Twitter, LetsAGameManageItsOwnTokens) {
    const LocalServer server({requestToken, accessToken, LocalServer::okResponse(R"({"id":7})"),
                              LocalServer::okResponse("busy"), requestToken});
    ZBTwitter twitter = client(server);
    std::string events;
    const ZBTwitter::Login login{
        .onError = [&](const std::string&) { events += "failed"; },
        .onCancel = [&] { events += "cancelled "; },
        .onSuccess = [&](const OAuth1::Parameters& answer) { events += OAuth1::encodeForm(answer) + " "; }};
    const ZBTwitter::Request request{.path = "users/show.json",
                                     .values = {{"id", "7"}},
                                     .token = {"mine", "s"},
                                     .callback = [&](const auto& answer, const std::string& text) {
                                         events += (answer ? "read " : "unread ") + text + " ";
                                     }};
    twitter.login(login);
    twitter.sendRequest(request);
    twitter.sendRequest(request);
    twitter.login(login);
    twitter.login(login);  // fails, because the server has stopped
    for (const char* answer : {"oauth_token=t1&oauth_verifier=v", "denied=1"}) {
        ASSERT_TRUE(waitForPage());
        std::exchange(page, nullptr)->go(std::string("https://game.example/back?") + answer);
    }
    EXPECT_TRUE(LocalServer::waitUntil([&] { return events.ends_with("failed"); }));
    EXPECT_EQ(events,
              "oauth_token=t2&oauth_token_secret=s2&screen_name=diru read {\"id\":7} unread busy cancelled "
              "failed");
    const std::string apiRequest = server.requests().at(2);
    EXPECT_TRUE(apiRequest.starts_with("GET /1.1/users/show.json?id=7 ")) << apiRequest;
    EXPECT_NE(apiRequest.find("oauth_token=\"mine\""), std::string::npos) << apiRequest;
    EXPECT_FALSE(twitter.isLoggedIn());
    EXPECT_FALSE(SecretStore::inDocuments()->load("zbtwitter-token.json"));
}

TEST_F(Twitter, RunsCallsOneAfterTheOther) {
    SecretStore::inDocuments()->save("zbtwitter-token.json", R"({"token": "t", "secret": "s"})");
    const LocalServer server({LocalServer::okResponse(R"({"screen_name": "diru"})"),
                              LocalServer::okResponse(R"({"screen_name": "diru"})"),
                              LocalServer::okResponse("{}")});
    ZBTwitter twitter = client(server);
    std::string events;
    const auto record = [&](const char* name) {
        return [&events, name](const ZBTwitter::Result& received) {
            events += std::string(name) + (received.isError ? "- " : "+ ");
        };
    };
    twitter.restoreSavedAccessToken(record("restored"));
    EXPECT_FALSE(twitter.isLoggedIn()) << "the service hasn't confirmed the token yet";
    twitter.login(record("signed in"));
    twitter.tweet("Hello", record("posted"));
    EXPECT_TRUE(Dialog::isBusy());
    ASSERT_TRUE(LocalServer::waitUntil([] { return Dialog::current() != nullptr; }));
    EXPECT_TRUE(Dialog::current()->message.find("diru's timeline") != std::string::npos);
    Dialog::answer(2);
    twitter.logout();
    ASSERT_TRUE(LocalServer::waitUntil([&] { return !twitter.isLoggedIn(); }));
    EXPECT_EQ(events, "restored+ signed in+ posted+ ");
    EXPECT_FALSE(Dialog::isBusy());
}

TEST_F(Twitter, CanBeDestroyedAtAnyTime) {
    const LocalServer server({requestToken});
    {
        ZBTwitter twitter = client(server);
        twitter.login(saveResult());  // without a saved token
    }
    Frame::advance();
    EXPECT_FALSE(Dialog::isBusy());
    {
        ZBTwitter twitter = client(server);
        twitter.login(saveResult(), true);
        EXPECT_TRUE(Dialog::isBusy());
    }
    EXPECT_FALSE(Dialog::isBusy());
    EXPECT_FALSE(result);

    auto twitter = std::make_unique<ZBTwitter>(
        ZBTwitter::Config{.application = {"app", "secret"}, .webURL = "w", .baseUrl = "http://127.0.0.1:1"});
    twitter->login([&](const auto&) { twitter.reset(); }, true);
    twitter->login(saveResult());
    EXPECT_TRUE(LocalServer::waitUntil([&] { return !twitter; }));
    EXPECT_FALSE(result);
}

TEST_F(Twitter, IgnoresTokensItHasNotRequested) {
    for (const char* address :
         {"https://game.example/back?denied=1", "https://game.example/back?oauth_token=stolen",
          "https://elsewhere.example/?u=https://game.example/back&oauth_token=t1"}) {
        page = nullptr;
        const LocalServer server({requestToken});
        ZBTwitter twitter = client(server);
        twitter.login(saveResult(), true);
        ASSERT_TRUE(waitForPage());
        EXPECT_FALSE(page->go(address));
        ASSERT_TRUE(waitForResult()) << address;
        EXPECT_EQ(result->message, "User cancelled login.");
        EXPECT_FALSE(twitter.isLoggedIn());
    }
}

TEST_F(Twitter, ReportsWhyALoginFails) {
    const LocalServer server({requestToken, requestToken, requestToken,
                              LocalServer::okResponse("oauth_token=t2"),
                              LocalServer::okResponse(R"({"oauth_token": "t1", "oauth_token_secret": "s1"})"),
                              LocalServer::okResponse("no such application")});
    ZBTwitter twitter = client(server);
    const auto loginError = [&](const auto& act) {
        page = nullptr;
        twitter.login(saveResult(), true);
        if (!waitForPage()) return std::string("no page");
        act();
        return waitForResult() ? result->message : "no answer";
    };
    EXPECT_EQ(loginError([] { Application::handle({"back", false}); }), "User cancelled login.");
    EXPECT_EQ(loginError([&] {
                  EXPECT_TRUE(page->params.onUrlRequest({"https://elsewhere.example", -999}));
                  EXPECT_FALSE(page->params.onUrlRequest({"https://elsewhere.example", -1009}));
              }),
              "The page for the sign-in can't be shown.");
    EXPECT_EQ(loginError([&] { page->go("https://game.example/back?oauth_token=t1"); }),
              "Request -> Access Token conversion response in unexpect format: ...")
        << "the response has no token secret";
    for (const char* got : {"...", "no such application"}) {
        twitter.login(saveResult(), true);
        ASSERT_TRUE(waitForResult());
        EXPECT_EQ(result->message, std::string("Missing request token in oAuth request. Got: ") + got);
    }
}

}  // namespace
