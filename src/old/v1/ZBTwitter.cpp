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

const std::map<int, std::string> kExpected = {
    {64, "Your Twitter account is suspended and is not permitted to access this feature."},
    {88, "Rate limit exceeded. Try again later."},
    {130, "Twitter is over capacity. Try again later."},
    {187, "You've already recently shared this message."},
};

std::string valueOf(const OAuth1::Parameters& parameters, std::string_view name) {
    const auto found = std::ranges::find(parameters, name, &std::pair<std::string, std::string>::first);
    return found == parameters.end() ? "" : found->second;
}

// What the service has answered, for whoever looks for the reason.
std::string withoutToken(const std::string& answer) {
    return answer.find("oauth_token") == std::string::npos ? answer : "...";
}

// The next call may begin once the game has heard of this one.
template <class OnEnd>
auto andThen(const OnEnd& callback, const ZBTwitter::OnResult& done) {
    return [callback, done](const auto&... told) {
        callback(told...);
        done({});
    };
}

// `text` is what came in place of an answer.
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

// One call after the other: each has the web, the page and the player for itself.
void ZBTwitter::inTurn(OnResult callback, Call call) {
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

void ZBTwitter::ask(OAuth1::Request request, Answer answer) {
    request.consumer = config_.application;
    const std::string parameters = OAuth1::form(request.parameters);
    const bool isPost = request.method == "POST";
    request_ = WebRequest({.url = request.url + (isPost || parameters.empty() ? "" : "?" + parameters),
                           .method = request.method,
                           .headers = {"Authorization: " + OAuth1::authorization(request)},
                           .body = isPost ? parameters : "",
                           .acceptsErrorStatus = true,
                           .onResponse = [this, answer = std::move(answer)](auto& body, auto& whyNot) {
                               busyIndicator_.reset();
                               answer(body, whyNot);
                           }});
}

void ZBTwitter::askApi(const Request& request) {
    ask({.method = request.method,
         .url = config_.baseUrl + "/1.1/" + request.path,
         .parameters = request.values,
         .token = request.token},
        [callback = request.callback](const auto& body, const std::string& whyNot) {
            callback(body ? parseJson(*body) : std::nullopt, body.value_or(whyNot));
        });
}

void ZBTwitter::restoreSavedAccessToken(OnResult callback, bool backgroundRequest) {
    inTurn(std::move(callback),
           [this, backgroundRequest](const OnResult& done) { restore(done, backgroundRequest); });
}

void ZBTwitter::login(OnResult callback, bool skipRestore) {
    inTurn(std::move(callback), [this, skipRestore](const OnResult& done) {
        if (skipRestore)
            signIn(done);
        else
            restoreOrSignIn(done);
    });
}

void ZBTwitter::logout(OnResult callback) {
    inTurn(std::move(callback), [this](const OnResult& done) {
        token_ = {};
        screenName_.clear();
        done({.isError = !keepToken()});
    });
}

void ZBTwitter::tweet(const std::string& message, OnResult callback) {
    inTurn(std::move(callback), [this, message](const OnResult& done) {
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
    inTurn({}, [this, login = std::move(login)](const OnResult& done) {
        askForToken({.onError = andThen(login.onError, done),
                     .onCancel = andThen(login.onCancel, done),
                     .onSuccess = andThen(login.onSuccess, done)});
    });
}

void ZBTwitter::sendRequest(Request request) {
    inTurn({}, [this, request = std::move(request)](const OnResult& done) {
        Request asked = request;
        asked.callback = andThen(request.callback, done);
        askApi(asked);
    });
}

bool ZBTwitter::keepToken() {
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
    askApi({.path = "account/verify_credentials.json",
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
    askForToken({.onError =
                     [callback](const std::string& message) {
                         ::ZBAnalytics::sendErrorHit("ZBTwitter - requestAccessToken onError: " + message);
                         callback({.isError = true, .message = message});
                     },
                 .onCancel = [callback] { callback({.isError = true, .message = "User cancelled login."}); },
                 .onSuccess =
                     [this, callback](const OAuth1::Parameters& answer) {
                         token_ = {valueOf(answer, "oauth_token"), valueOf(answer, "oauth_token_secret")};
                         screenName_ = valueOf(answer, "screen_name");
                         keepToken();
                         callback({});
                     }});
}

void ZBTwitter::askForToken(const Login& login) {
    if (!WebView::isAvailable()) return login.onError("This device can't show the page for the sign-in.");
    busyIndicator_ = Dialog::showBusyIndicator();
    ask({.method = "POST",
         .url = config_.baseUrl + "/oauth/request_token",
         .further = {{"oauth_callback", config_.webURL}}},
        [this, login](const auto& body, const std::string& whyNot) {
            if (!body) return login.onError("Network error getting Request Token. " + whyNot);
            const auto answer = OAuth1::readForm(*body);
            const OAuth1::Credentials token{valueOf(answer, "oauth_token"),
                                            valueOf(answer, "oauth_token_secret")};
            if (token.key.empty())
                return login.onError("Missing request token in oAuth request. Got: " + withoutToken(*body));
            openPage(token, login);
        });
}

void ZBTwitter::openPage(const OAuth1::Credentials& requestToken, const Login& login) {
    backKey_ = ZBBackKeyListeners::insertBackKeyListener([this, login] { close(login.onCancel); });
    page_ = WebView::open(
        {.url = config_.baseUrl + "/oauth/authenticate?oauth_token=" + urlEncode(requestToken.key),
         .rect = Screen::geometry().visible,
         .onUrlRequest = [this, requestToken, login](const WebView::UrlRequest& address) {
             constexpr int kGivenUp = -999;  // for the next address
             if (address.errorCode == kGivenUp) return true;
             if (address.errorCode != 0) {
                 close([login] { login.onError("The page for the sign-in can't be shown."); });
                 return false;
             }
             if (address.url.starts_with(config_.webURL)) {
                 const size_t query = address.url.find('?');
                 const auto answer = OAuth1::readForm(
                     query == std::string::npos ? "" : std::string_view(address.url).substr(query + 1));
                 // A token that nobody asked for would sign the player in as somebody else.
                 const bool isOurs = valueOf(answer, "oauth_token") == requestToken.key;
                 close(isOurs ? Callback<void()>([=, this] { exchange(requestToken, answer, login); })
                              : login.onCancel);
                 return false;
             }
             const bool isServicePage = address.url.starts_with(config_.baseUrl + "/oauth/");
             if (!isServicePage) close(login.onCancel);
             return isServicePage;
         }});
}

// Later: it is the page that calls.
void ZBTwitter::close(Callback<void()> then) {
    Frame::atEnd([self = WeakRef<ZBTwitter>(this), then = std::move(then)] {
        if (!self || !self->page_) return;
        self->page_.reset();
        self->backKey_.cancel();
        then();
    });
}

void ZBTwitter::exchange(const OAuth1::Credentials& requestToken, const OAuth1::Parameters& answer,
                         const Login& login) {
    ask({.method = "POST",
         .url = config_.baseUrl + "/oauth/access_token",
         .token = requestToken,
         .further = {{"oauth_verifier", valueOf(answer, "oauth_verifier")}}},
        [login](const auto& body, const std::string& whyNot) {
            const auto pairs = OAuth1::readForm(body.value_or(""));
            if (!valueOf(pairs, "oauth_token").empty() && !valueOf(pairs, "oauth_token_secret").empty())
                return login.onSuccess(pairs);
            login.onError(body ? "Request -> Access Token conversion response in unexpect format: " +
                                     withoutToken(*body)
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
    askApi({.method = "POST",
            .path = "statuses/update.json",
            .values = {{"status", message}},
            .token = token_,
            .callback = [callback](const std::optional<Json>& answer, const std::string& text) {
                if (!answer) return fail(callback, text);
                bool isError = false;
                for (const Json& error : listIn(*answer, "errors")) {
                    const Json& number = fieldIn(error, "code");
                    const int code = number.is_number_integer() ? number.get<int>() : 0;
                    if (const auto expected = kExpected.find(code); expected != kExpected.end()) {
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
