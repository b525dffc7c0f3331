// Unlike today's sharing, which opens the service's own page, this client signs the player in and posts for
// him. A game that keeps the tokens itself has a `login` with callbacks of its own, and `sendRequest`.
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
        OAuth1::Credentials application;  // key and secret are settings of the game's
        std::string webURL;               // where the service leads to after the sign-in
        std::string baseUrl;              // of the service: https, without a slash at its end
    };
    struct Result {
        bool isError = false;
        std::string message{};
        bool expected = false;  // the player has been told why
    };
    using OnResult = Callback<void(const Result&)>;

    explicit ZBTwitter(Config config, std::unique_ptr<SecretStore> secrets = SecretStore::inDocuments());

    // These wait for each other. Nobody hears of one that was under way when the client ended.
    void restoreSavedAccessToken(OnResult callback = {}, bool backgroundRequest = false);
    // With the saved token, else on the service's page.
    void login(OnResult callback = {}, bool skipRestore = false);
    void logout(OnResult callback = {});  // an error: the saved token could not be erased
    bool isLoggedIn() const { return !token_.key.empty(); }
    const std::string& getScreenName() const { return screenName_; }

    void tweet(const std::string& message, OnResult callback = {});  // signs in first, and asks

    // On the service's page, for a caller who keeps the token himself.
    struct Login {
        Callback<void(const std::string& message)> onError{};
        Callback<void()> onCancel{};
        Callback<void(const OAuth1::Parameters& answer)> onSuccess{};  // with `oauth_token` and its secret
    };
    void login(Login login);

    struct Request {
        std::string method = "GET";
        std::string path;  // such as "statuses/update.json"
        OAuth1::Parameters values{};
        OAuth1::Credentials token;
        // Without an answer that can be read, `text` is what came instead, or why nothing did.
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
    Subscription backKey_;                 // while the page is open
    std::deque<Callback<void()>> calls_;   // the first is under way
    Dialog::BusyIndicator busyIndicator_;  // until the answer has come
};

}  // namespace old::v1
