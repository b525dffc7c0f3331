#include "zblibrary/social/SocialRequestQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <ranges>
#include <utility>

#include "zblibrary/analytics/ZBAnalytics.h"

namespace {

using Type = FBRequest::Type;
using Outcome = FBResult::Outcome;

FBEvent::Type responseTypeFor(Type type) {
    switch (type) {
        case Type::kRequest: return FBEvent::Type::kRequest;
        case Type::kDialog: return FBEvent::Type::kDialog;
        default: return FBEvent::Type::kSession;
    }
}

void notify(const FBCallback& callback, const FBResult& answer) {
    callback.callWithContext("Failed on request callback", answer);
}

// Reports to the callback that the request isn't sent, because the login failed or the player logged out.
void dropRequest(const FBRequest& request) {
    if (!request.analytics.empty())
        ZBAnalytics::sendErrorHit("FB-Request Failed (Login Failure): " + request.analytics);
    notify(request.callback, {Outcome::kDropped});
}

// Returns the path in the URL of the next page, without the version of the API and with "&" at the end:
// "https://.../v2.0/me/friends?after=1" becomes "me/friends?after=1&". The server in the URL is ignored,
// because only the network's own server may receive the token.
std::string pathOf(const std::string& link) {
    const size_t scheme = link.find("://");
    const size_t host = scheme == std::string::npos ? scheme : link.find('/', scheme + 3);
    if (host == std::string::npos) return {};
    std::string path = link.substr(host + 1);
    if (path.starts_with('v')) path.erase(0, path.find('/') + 1);
    return path + "&";
}

bool matchesFilters(const Json& entry, const std::map<std::string, Json>& filters) {
    return std::ranges::all_of(filters, [&](const auto& filter) {
        return entry.is_object() && entry.contains(filter.first) && entry.at(filter.first) == filter.second;
    });
}

FBResult parsePostResult(const std::string& text) {
    if (text.find("success?post_id") == std::string::npos) return {Outcome::kCancelled, "User cancelled"};
    return {Outcome::kDone, parseJson(text).value_or(Json())};
}

}  // namespace

std::string_view nameOf(FBEvent::Phase phase) {
    switch (phase) {
        case FBEvent::Phase::kLogin: return "login";
        case FBEvent::Phase::kLogout: return "logout";
        case FBEvent::Phase::kLoginCancelled: return "loginCancelled";
        default: return "loginFailed";
    }
}

std::string withoutTokens(std::string text, const std::set<std::string>& tokens) {
    constexpr std::string_view kReplacement = "...";
    // Replace the token "ab" before the token "a", otherwise the "b" would stay.
    for (const std::string& token : tokens | std::views::reverse)
        for (size_t at = 0; (at = text.find(token, at)) != std::string::npos; at += kReplacement.size())
            text.replace(at, token.size(), kReplacement);
    // Also remove tokens that aren't in `tokens`, for example in the network's URLs. They follow the name
    // "access_token".
    constexpr std::string_view kName = "access_token";
    for (size_t at = 0; (at = text.find(kName, at)) != std::string::npos;) {
        at = std::min(text.find_first_not_of("\\\"=:[ \t\r\n", at + kName.size()), text.size());
        text.erase(at, text.find_first_of("\\\"&,] \t\r\n", at) - at);
    }
    return text;
}

bool SocialRequestQueue::isGranted(const SocialPlugin::Permissions& permissions) const {
    return std::ranges::includes(granted_, permissions);
}

void SocialRequestQueue::makeRequest(FBRequest request) {
    if (!current_) return process(std::move(request));
    if (request.queuePush)
        waiting_.push_front(std::move(request));
    else
        waiting_.push_back(std::move(request));
}

void SocialRequestQueue::process(FBRequest request) {
    const bool isSession = responseTypeFor(request.type) == FBEvent::Type::kSession;
    if (!isLoggedIn_) {
        loginBefore(std::move(request), basicPermissions);
    } else if (isSession || request.requestedPermissions || isGranted(request.permissions)) {
        start(std::move(request));
    } else {
        request.requestedPermissions = true;
        const auto permissions = request.permissions;
        loginBefore(std::move(request), permissions);
    }
}

// Logs in and then sends the request, before all waiting ones. Drops the request if the login fails.
void SocialRequestQueue::loginBefore(FBRequest request, const SocialPlugin::Permissions& permissions) {
    request.queuePush = true;
    start({.type = Type::kLogin,
           .permissions = permissions,
           .callback = [this, request = std::move(request)](const FBResult& answer) {
               if (answer.isDone())
                   makeRequest(request);
               else
                   dropRequest(request);
           }});
}

void SocialRequestQueue::start(FBRequest request) {
    current_ = std::move(request);
    pages_ = Json::array();
    pageCount_ = 1;
    send();
}

void SocialRequestQueue::send() {
    const FBRequest request = *current_;  // a copy, because a response during this call resets `current_`
    // Set the listener again for each request: the plug-in has only one, and src/old may have replaced it.
    params_.plugin.setListener([self = WeakRef<SocialRequestQueue>(this)](const FBEvent& event) {
        if (self) self->handle(event);
    });
    if (request.blockInterface) busyIndicator_ = Dialog::showBusyIndicator();
    timeout_ = ServiceTimer({.duration = params_.timeoutTime, .onTick = [this] {
                                 busyIndicator_.reset();
                                 finish({Outcome::kTimedOut});
                             }});
    switch (request.type) {
        case Type::kLogin: return params_.plugin.login(params_.appId, request.permissions);
        case Type::kLogout: return params_.plugin.logout();
        case Type::kRequest: return params_.plugin.request(request.path, request.httpMethod, request.params);
        case Type::kDialog: return params_.plugin.showDialog(request.path, request.params);
    }
}

void SocialRequestQueue::handle(const FBEvent& event) {
    busyIndicator_.reset();
    if (!current_ || responseTypeFor(current_->type) != event.type) return;  // late response after a time-out
    if (event.type == FBEvent::Type::kSession)
        handleSession(event);
    else
        handleResponse(event);
}

void SocialRequestQueue::handleSession(const FBEvent& event) {
    isLoggedIn_ = event.phase == FBEvent::Phase::kLogin;
    token_ = isLoggedIn_ ? event.token : "";
    if (!token_.empty()) usedTokens_.insert(token_);
    granted_.clear();
    const WeakRef<SocialRequestQueue> self(this);
    params_.onLoginChanged(isLoggedIn_);
    if (!self) return;
    if (isLoggedIn_) {
        fetchPermissions(std::exchange(current_->callback, {}));
        return finish({});
    }
    ZBAnalytics::sendErrorHit(fmt::format("FB-Error (Login): {}", nameOf(event.phase)));
    // First clear `waiting_`, because a callback may send a new request, which must not be dropped.
    for (const FBRequest& request : std::exchange(waiting_, {}) | std::views::reverse)
        if (self) dropRequest(request);
    if (!self) return;
    const bool isRequestedLogout = current_->type == Type::kLogout && event.phase == FBEvent::Phase::kLogout;
    finish({isRequestedLogout                                ? Outcome::kDone
            : event.phase == FBEvent::Phase::kLoginCancelled ? Outcome::kCancelled
                                                             : Outcome::kError});
}

// Reads which permissions the player has granted, and only then calls the callback of the login.
void SocialRequestQueue::fetchPermissions(FBCallback callback) {
    makeRequest({.path = "me/permissions",
                 .httpMethod = "GET",
                 .response = FBRequest::Response::kList,
                 .queuePush = true,
                 .callback = [this, callback = std::move(callback)](const FBResult& answer) {
                     if (answer.isDone())
                         for (const Json& each : answer.response)
                             if (textIn(each, "status") == "granted")
                                 granted_.insert(textIn(each, "permission"));
                     notify(callback, answer);
                 }});
}

void SocialRequestQueue::handleResponse(const FBEvent& event) {
    const std::string label = current_->analytics;
    if (event.isError) {
        ZBAnalytics::sendErrorHit(fmt::format("FB-Error ({}): {}", label.empty() ? "Unk" : label,
                                              withoutTokens(event.response, usedTokens_)));
        return finish({Outcome::kError, event.response});
    }
    FBResult answer;
    switch (current_->response) {
        case FBRequest::Response::kText: answer.response = event.response; break;
        case FBRequest::Response::kJson: answer.response = parseJson(event.response).value_or(Json()); break;
        case FBRequest::Response::kPost: answer = parsePostResult(event.response); break;
        case FBRequest::Response::kList:
            if (requestNextPage(event.response)) return;
            answer.response = std::move(pages_);
            break;
    }
    if (answer.isDone() && !label.empty()) ZBAnalytics::sendSocialHit("Facebook", label);
    finish(answer);
}

bool SocialRequestQueue::requestNextPage(const std::string& text) {
    constexpr int kMaxPages = 100;  // in case a server returns endless pages
    const Json page = parseJson(text).value_or(Json());
    if (!page.is_object() || !page.contains("data")) return false;
    const Json& data = page.at("data");
    if (data.is_array()) {
        for (const Json& entry : data)
            if (matchesFilters(entry, current_->filters) && pages_.is_array()) pages_.push_back(entry);
    } else if (data.is_object()) {  // for example, the response for a picture
        if (!pages_.is_object()) pages_ = Json::object();
        pages_.update(data);
    }
    const std::string path = pathOf(textIn(fieldIn(page, "paging"), "next"));
    if (path.empty() || ++pageCount_ > kMaxPages) return false;
    current_->path = path;
    send();
    return true;
}

// `current_` stays set while the callback runs, so that new requests from the callback have to wait.
void SocialRequestQueue::finish(const FBResult& answer) {
    const WeakRef<SocialRequestQueue> self(this);
    timeout_.cancel();
    notify(std::exchange(current_->callback, {}), answer);
    if (!self) return;
    current_.reset();
    if (waiting_.empty()) return;
    FBRequest next = std::move(waiting_.front());
    waiting_.pop_front();
    process(std::move(next));
}
