#include "old/v1/ZBTwitter.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <stdexcept>
#include <utility>

#include "platform/Frame.h"
#include "platform/Screen.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

namespace old::v1 {

namespace {

constexpr auto kTokenFile = "zbtwitter-token.json";

const std::map<int, std::string> kExpectedErrors = {
    {64, "Your Twitter account is suspended and is not permitted to access this feature."},
    {88, "Rate limit exceeded. Try again later."},
    {130, "Twitter is over capacity. Try again later."},
    {187, "You've already recently shared this message."},
};

std::string valueOf(const OAuth1::Parameters& parameters, std::string_view name) {
    const auto found = std::ranges::find(parameters, name, &std::pair<std::string, std::string>::first);
    return found == parameters.end() ? "" : found->second;
}

// Makes a response safe for error messages: returns "..." if it contains a token.
std::string redactToken(const std::string& answer) {
    return answer.find("oauth_token") == std::string::npos ? answer : "...";
}

// Returns a function that calls `callback` and then `done`, which starts the next call in `calls_`.
template <class OnEnd>
auto andThen(const OnEnd& callback, const ZBTwitter::OnResult& done) {
    return [callback, done](const auto&... args) {
        callback(args...);
        done({});
    };
}

// Reports a request that has failed because there is no response, or because the response isn't JSON. `text`
// is the reason in the first case, and the response in the second.
void fail(const ZBTwitter::OnResult& callback, const std::string& text) {
    ::ZBAnalytics::sendErrorHit("ZBTwitter - send_request failed: " + text);
    callback({.isError = true});
}

}  // namespace

ZBTwitter::ZBTwitter(Config config, std::unique_ptr<SecretStore> secrets)
    : config_(std::move(config)), secrets_(std::move(secrets)) {
    if (config_.application.key.empty() || config_.application.secret.empty())
        throw std::logic_error("ERRROR - Invalid ZBTwitterConfig.");
}

// Runs the calls one after the other, because they share `request_`, `page_` and `busyIndicator_`.
void ZBTwitter::enqueue(OnResult callback, Call call) {
    calls_.push_back(
        [self = WeakRef<ZBTwitter>(this), callback = std::move(callback), call = std::move(call)] {
            call([self, callback](const Result& result) {
                callback(result);
                if (!self) return;
                self->calls_.pop_front();
                self->runNext();
            });
        });
    if (calls_.size() == 1) runNext();
}

void ZBTwitter::runNext() {
    if (!calls_.empty()) calls_.front()();
}

void ZBTwitter::sendSigned(OAuth1::Request request, OnResponse onResponse) {
    request.consumer = config_.application;
    const std::string parameters = OAuth1::encodeForm(request.parameters);
    const bool isPost = request.method == "POST";
    request_ =
        WebRequest({.url = request.url + (isPost || parameters.empty() ? "" : "?" + parameters),
                    .method = request.method,
                    .headers = {"Authorization: " + OAuth1::authorization(request)},
                    .body = isPost ? parameters : "",
                    .acceptsErrorStatus = true,
                    .onResponse = [this, onResponse = std::move(onResponse)](auto& body, auto& whyNot) {
                        busyIndicator_.reset();
                        onResponse(body, whyNot);
                    }});
}

void ZBTwitter::callApi(const Request& request) {
    sendSigned({.method = request.method,
                .url = config_.baseUrl + "/1.1/" + request.path,
                .parameters = request.values,
                .token = request.token},
               [callback = request.callback](const auto& body, const std::string& whyNot) {
                   callback(body ? parseJson(*body) : std::nullopt, body.value_or(whyNot));
               });
}

void ZBTwitter::restoreSavedAccessToken(OnResult callback, bool backgroundRequest) {
    enqueue(std::move(callback),
            [this, backgroundRequest](const OnResult& done) { restore(done, backgroundRequest); });
}

void ZBTwitter::login(OnResult callback, bool skipRestore) {
    enqueue(std::move(callback), [this, skipRestore](const OnResult& done) {
        if (skipRestore)
            signIn(done);
        else
            restoreOrSignIn(done);
    });
}

void ZBTwitter::logout(OnResult callback) {
    enqueue(std::move(callback), [this](const OnResult& done) {
        token_ = {};
        screenName_.clear();
        done({.isError = !saveToken()});
    });
}

void ZBTwitter::tweet(const std::string& message, OnResult callback) {
    enqueue(std::move(callback), [this, message](const OnResult& done) {
        if (isLoggedIn()) return confirm(message, done);
        restoreOrSignIn([this, message, done](const Result& result) {
            if (result.isError)
                done(result);
            else
                confirm(message, done);
        });
    });
}

void ZBTwitter::login(Login login) {
    enqueue({}, [this, login = std::move(login)](const OnResult& done) {
        startLogin({.onError = andThen(login.onError, done),
                    .onCancel = andThen(login.onCancel, done),
                    .onSuccess = andThen(login.onSuccess, done)});
    });
}

void ZBTwitter::sendRequest(Request request) {
    enqueue({}, [this, request = std::move(request)](const OnResult& done) {
        Request queued = request;
        queued.callback = andThen(request.callback, done);
        callApi(queued);
    });
}

bool ZBTwitter::saveToken() {
    const Json token = isLoggedIn() ? Json{{"token", token_.key}, {"secret", token_.secret}} : Json::object();
    return secrets_->save(kTokenFile, toText(token));
}

void ZBTwitter::restore(const OnResult& callback, bool inBackground) {
    const auto saved = secrets_->load(kTokenFile);
    const Json token = saved ? parseJson(*saved).value_or(Json::object()) : Json::object();
    const OAuth1::Credentials credentials{textIn(token, "token"), textIn(token, "secret")};
    if (credentials.key.empty() || credentials.secret.empty())
        return Frame::atEnd([self = WeakRef<ZBTwitter>(this), callback] {
            if (self) callback({.isError = true});
        });
    if (!inBackground) busyIndicator_ = Dialog::showBusyIndicator();
    callApi({.path = "account/verify_credentials.json",
             .values = {{"skip_status", "true"}},
             .token = credentials,
             .callback = [this, credentials, callback](const auto& answer, const std::string& text) {
                 if (!answer) return fail(callback, text);
                 const bool isError = !listIn(*answer, "errors").empty();
                 if (!isError) {
                     token_ = credentials;
                     screenName_ = textIn(*answer, "screen_name");
                 }
                 callback({.isError = isError});
             }});
}

void ZBTwitter::restoreOrSignIn(const OnResult& callback) {
    restore(
        [this, callback](const Result& result) {
            if (result.isError)
                signIn(callback);
            else
                callback(result);
        },
        false);
}

void ZBTwitter::signIn(const OnResult& callback) {
    startLogin({.onError =
                    [callback](const std::string& message) {
                        ::ZBAnalytics::sendErrorHit("ZBTwitter - requestAccessToken onError: " + message);
                        callback({.isError = true, .message = message});
                    },
                .onCancel = [callback] { callback({.isError = true, .message = "User cancelled login."}); },
                .onSuccess =
                    [this, callback](const OAuth1::Parameters& answer) {
                        token_ = {valueOf(answer, "oauth_token"), valueOf(answer, "oauth_token_secret")};
                        screenName_ = valueOf(answer, "screen_name");
                        saveToken();
                        callback({});
                    }});
}

void ZBTwitter::startLogin(const Login& login) {
    if (!WebView::isAvailable()) return login.onError("This device can't show the page for the sign-in.");
    busyIndicator_ = Dialog::showBusyIndicator();
    sendSigned(
        {.method = "POST",
         .url = config_.baseUrl + "/oauth/request_token",
         .oauthParameters = {{"oauth_callback", config_.webURL}}},
        [this, login](const auto& body, const std::string& whyNot) {
            if (!body) return login.onError("Network error getting Request Token. " + whyNot);
            const auto answer = OAuth1::parseForm(*body);
            const OAuth1::Credentials token{valueOf(answer, "oauth_token"),
                                            valueOf(answer, "oauth_token_secret")};
            if (token.key.empty())
                return login.onError("Missing request token in oAuth request. Got: " + redactToken(*body));
            openPage(token, login);
        });
}

void ZBTwitter::openPage(const OAuth1::Credentials& requestToken, const Login& login) {
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this, login] { closePage(login.onCancel); });
    page_ = WebView::open(
        {.url = config_.baseUrl + "/oauth/authenticate?oauth_token=" + urlEncode(requestToken.key),
         .rect = Screen::geometry().visible,
         .onUrlRequest = [this, requestToken, login](const WebView::UrlRequest& next) {
             constexpr int kLoadCancelled = -999;  // because the page opens another URL
             if (next.errorCode == kLoadCancelled) return true;
             if (next.errorCode != 0) {
                 closePage([login] { login.onError("The page for the sign-in can't be shown."); });
                 return false;
             }
             if (next.url.starts_with(config_.webURL)) {
                 const size_t query = next.url.find('?');
                 const auto answer = OAuth1::parseForm(
                     query == std::string::npos ? "" : std::string_view(next.url).substr(query + 1));
                 // Reject tokens that we haven't requested: they could belong to another player.
                 const bool isOurs = valueOf(answer, "oauth_token") == requestToken.key;
                 closePage(isOurs
                               ? Callback<void()>([=, this] { exchangeToken(requestToken, answer, login); })
                               : login.onCancel);
                 return false;
             }
             const bool isServicePage = next.url.starts_with(config_.baseUrl + "/oauth/");
             if (!isServicePage) closePage(login.onCancel);
             return isServicePage;
         }});
}

// Closes the page at the end of the frame, because the page itself may be the caller.
void ZBTwitter::closePage(Callback<void()> then) {
    Frame::atEnd([self = WeakRef<ZBTwitter>(this), then = std::move(then)] {
        if (!self || !self->page_) return;
        self->page_.reset();
        self->backKey_.cancel();
        then();
    });
}

void ZBTwitter::exchangeToken(const OAuth1::Credentials& requestToken, const OAuth1::Parameters& answer,
                              const Login& login) {
    sendSigned(
        {.method = "POST",
         .url = config_.baseUrl + "/oauth/access_token",
         .token = requestToken,
         .oauthParameters = {{"oauth_verifier", valueOf(answer, "oauth_verifier")}}},
        [login](const auto& body, const std::string& whyNot) {
            const auto pairs = OAuth1::parseForm(body.value_or(""));
            if (!valueOf(pairs, "oauth_token").empty() && !valueOf(pairs, "oauth_token_secret").empty())
                return login.onSuccess(pairs);
            login.onError(body ? "Request -> Access Token conversion response in unexpect format: " +
                                     redactToken(*body)
                               : "Network error getting Access Token. " + whyNot);
        });
}

void ZBTwitter::confirm(const std::string& message, const OnResult& callback) {
    Dialog::show({.title = "Twitter",
                  .message = fmt::format("The following message will be posted to {}'s timeline:\n{}",
                                         screenName_, message),
                  .buttons = {"Cancel", "Tweet!"},
                  .onClose = [self = WeakRef<ZBTwitter>(this), message, callback](int button) {
                      if (!self) return;
                      if (button == 2) return self->post(message, callback);
                      callback({.isError = true, .message = "User refused Tweet."});
                  }});
}

void ZBTwitter::post(const std::string& message, const OnResult& callback) {
    ::ZBAnalytics::sendSocialHit("Twitter", "ZB-Send Tweet");
    busyIndicator_ = Dialog::showBusyIndicator();
    callApi({.method = "POST",
             .path = "statuses/update.json",
             .values = {{"status", message}},
             .token = token_,
             .callback = [callback](const std::optional<Json>& answer, const std::string& text) {
                 if (!answer) return fail(callback, text);
                 bool isError = false;
                 for (const Json& error : listIn(*answer, "errors")) {
                     const Json& number = fieldIn(error, "code");
                     const int code = number.is_number_integer() ? number.get<int>() : 0;
                     if (const auto expected = kExpectedErrors.find(code);
                         expected != kExpectedErrors.end()) {
                         Dialog::show({.title = "Twitter",
                                       .message = "Failed to post message: " + expected->second,
                                       .buttons = {"Ok"}});
                         return callback({.isError = true, .message = expected->second, .expected = true});
                     }
                     ::ZBAnalytics::sendErrorHit(
                         fmt::format("Twitter-Error: {} -- {}", code, textIn(error, "message")));
                     isError = true;
                 }
                 callback({.isError = isError});
             }});
}

}  // namespace old::v1
