// Older client, which logs the player in, saves their access token and posts messages for them. Use
// zblibrary/social/ZBTwitter.h instead, which opens the phone's share sheet or the browser.
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "old/v1/OAuth1.h"
#include "old/v1/SecretStore.h"
#include "platform/Callback.h"
#include "platform/Dialog.h"
#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "platform/Web.h"
#include "platform/WebView.h"

namespace old::v1 {

class ZBTwitter : public Referable {
public:
    struct Config {
        OAuth1::Credentials application;  // the game's key and secret on the social network
        std::string webURL;               // the login page redirects to this URL after the login
        std::string baseUrl;              // URL of the social network; https, without a slash at the end
    };
    struct Result {
        bool isError = false;
        std::string message{};
        bool expected = false;  // a known error; a dialog has already told the player the reason
    };
    using OnResult = Callback<void(const Result&)>;

    explicit ZBTwitter(Config config, std::unique_ptr<SecretStore> secrets = SecretStore::inDocuments());

    // Calls run one after the other. If the client is destroyed, the callbacks of unfinished calls aren't
    // called.
    void restoreSavedAccessToken(OnResult callback = {}, bool backgroundRequest = false);
    // Uses the saved token. If that fails, or with `skipRestore`, opens the network's login page.
    void login(OnResult callback = {}, bool skipRestore = false);
    void logout(OnResult callback = {});  // `isError` is true if the saved token can't be erased
    bool isLoggedIn() const { return !token_.key.empty(); }
    const std::string& getScreenName() const { return screenName_; }

    // Logs in if necessary, then posts the message if the player confirms it in a dialog.
    void tweet(const std::string& message, OnResult callback = {});

    // Callbacks for games that save the access token themselves, and pass it to `sendRequest`.
    struct Login {
        Callback<void(const std::string& message)> onError{};
        Callback<void()> onCancel{};
        // `answer` contains `oauth_token` and `oauth_token_secret`.
        Callback<void(const OAuth1::Parameters& answer)> onSuccess{};
    };
    void login(Login login);  // opens the login page; doesn't save the token

    struct Request {
        std::string method = "GET";
        std::string path;  // such as "statuses/update.json"
        OAuth1::Parameters values{};
        OAuth1::Credentials token;
        // `text` is the response, or the reason if there is none. `answer` is nullopt if the response is
        // missing or isn't JSON.
        Callback<void(const std::optional<Json>& answer, const std::string& text)> callback{};
    };
    void sendRequest(Request request);

private:
    using Call = Callback<void(const OnResult& done)>;
    void enqueue(OnResult callback, Call call);
    void runNext();

    using OnResponse = Callback<void(const std::optional<std::string>& body, const std::string& whyNot)>;
    void sendSigned(OAuth1::Request request, OnResponse onResponse);
    void callApi(const Request& request);
    void restore(const OnResult& callback, bool inBackground);
    void restoreOrSignIn(const OnResult& callback);
    void signIn(const OnResult& callback);
    void startLogin(const Login& login);
    void openPage(const OAuth1::Credentials& requestToken, const Login& login);
    void exchangeToken(const OAuth1::Credentials& requestToken, const OAuth1::Parameters& answer,
                       const Login& login);
    void confirm(const std::string& message, const OnResult& callback);
    void post(const std::string& message, const OnResult& callback);
    void closePage(Callback<void()> then);
    bool saveToken();

    Config config_;
    std::unique_ptr<SecretStore> secrets_;
    OAuth1::Credentials token_;
    std::string screenName_;
    WebRequest request_;
    std::unique_ptr<WebView> page_;
    Subscription backKey_;                 // exists while the page is open
    std::deque<Callback<void()>> calls_;   // the first one is running
    Dialog::BusyIndicator busyIndicator_;  // removed when the response arrives
};

}  // namespace old::v1
