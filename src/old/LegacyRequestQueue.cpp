#include "old/LegacyRequestQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "platform/Dialog.h"
#include "platform/Journal.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBSettings.h"

namespace old {

namespace {

using Type = FBRequest::Type;
using Outcome = FBResult::Outcome;

void notify(const FBCallback& callback, const FBResult& answer) {
    callback.callWithContext("Failed on request callback", answer);
}

// Calls the callbacks until one destroys the client that owns the queue: the others may use this client.
void notifyAll(const std::deque<FBRequest>& requests, const FBResult& answer,
               const WeakRef<LegacyRequestQueue>& queue) {
    for (const FBRequest& request : requests)
        if (queue) notify(request.callback, answer);
}

// Returns the part of a URL after the server name. The server in the URL is ignored: the request always goes
// to the social network, so that a URL of another server can't steal the player's token.
std::string pathOf(const std::string& link) {
    const size_t scheme = link.find("://");
    const size_t host = scheme == std::string::npos ? scheme : link.find('/', scheme + 3);
    return host == std::string::npos ? "" : link.substr(host + 1);
}

Json withoutTokens(Json value, const std::set<std::string>& tokens) {
    if (value.is_string()) value = ::withoutTokens(value.get<std::string>(), tokens);
    if (value.is_structured())
        for (const auto& [name, child] : value.items())
            child = name == "access_token" ? Json("") : withoutTokens(child, tokens);
    return value;
}

}  // namespace

bool LegacyRequestQueue::isGranted(const SocialPlugin::Permissions& permissions) const {
    return std::ranges::includes(granted_, permissions);
}

void LegacyRequestQueue::makeRequest(FBRequest request) {
    if (!current_) return process(std::move(request));
    waiting_.insert(request.queuePush ? waiting_.begin() : waiting_.end(), std::move(request));
}

void LegacyRequestQueue::process(FBRequest request) {
    const bool isSession = request.type == Type::kLogin || request.type == Type::kLogout;
    if (!isLoggedIn_ && request.type != Type::kLogin)
        return loginFor(std::move(request), rules_.loginPermissions);
    if (rules_.checksPermissions && !isSession && !isGranted(request.permissions)) {
        if (request.requestedPermissions) {
            const WeakRef<LegacyRequestQueue> self(this);
            processNext();
            if (self) notify(request.callback, {Outcome::kCancelled});
            return;
        }
        request.requestedPermissions = true;
        const auto permissions = request.permissions;
        return loginFor(std::move(request), permissions);
    }
    entries_ = Json::array();
    pageCount_ = 1;
    send(std::move(request));
}

void LegacyRequestQueue::loginFor(FBRequest request, const SocialPlugin::Permissions& permissions) {
    traceRequest(request);
    request.queuePush = true;
    send({.type = Type::kLogin,
          .permissions = permissions,
          .callback = [this, request = std::move(request)](auto& answer) {
              if (answer.isDone())
                  makeRequest(request);
              else if (rules_.notifiesDropped)
                  notify(request.callback, {Outcome::kDropped});
          }});
}

void LegacyRequestQueue::trace(std::string_view what, const Json& fields) const {
    if (rules_.logsRequests)
        Journal::print(fmt::format("{} {}", what, toText(withoutTokens(fields, tokens_))));
}

void LegacyRequestQueue::traceRequest(const FBRequest& request) const {
    constexpr std::array kTypes{"login", "logout", "request", "dialog"};
    trace("MAKING REQUEST OLD", {{"type", kTypes.at(static_cast<size_t>(request.type))},
                                 {"path", request.path},
                                 {"httpMethod", request.httpMethod},
                                 {"params", request.params},
                                 {"permissions", request.permissions}});
}

void LegacyRequestQueue::send(FBRequest request) {
    traceRequest(request);
    current_ = request;
    // Set the listener again for each request: the plug-in has only one, and another client may have replaced
    // it.
    plugin_.setListener([self = WeakRef<LegacyRequestQueue>(this)](const FBEvent& event) {
        if (self) self->handle(event);
    });
    if (rules_.timeoutTime > 0)
        timeout_ = ServiceTimer(
            {.duration = rules_.timeoutTime, .onTick = [this] { finish({Outcome::kTimedOut}); }});
    switch (request.type) {
        case Type::kLogin: return plugin_.login(appId_, request.permissions);
        case Type::kLogout: return plugin_.logout();
        case Type::kRequest: return plugin_.request(request.path, request.httpMethod, request.params);
        case Type::kDialog: return plugin_.showDialog(request.path, request.params);
    }
}

void LegacyRequestQueue::handle(const FBEvent& event) {
    if (event.type == FBEvent::Type::kSession) {
        trace("FB LISTENER", {{"type", "session"}, {"phase", nameOf(event.phase)}});
        return handleSession(event);
    }
    trace("FB LISTENER", {{"type", event.type == FBEvent::Type::kDialog ? "dialog" : "request"},
                          {"isError", event.isError},
                          {"response", event.response}});
    if (!current_) return;
    if (event.isError) {
        const FBResult error{Outcome::kError, event.response};
        const std::string message = withoutTokens(event.response, tokens_);
        if (!rules_.showsErrors) {
            ZBAnalytics::sendErrorHit("FB-Error: " + message);
            return finish(error);
        }
        Dialog::show({.title = "FB-Error", .message = message, .buttons = {"OK"}});
        const WeakRef<LegacyRequestQueue> self(this);
        const auto waiting = std::exchange(waiting_, {});
        finish(error);
        return notifyAll(waiting, error, self);
    }
    switch (current_->response) {
        case FBRequest::Response::kList: return handlePage(event.response);
        case FBRequest::Response::kJson:
            return finish({Outcome::kDone, parseJson(event.response).value_or(Json())});
        case FBRequest::Response::kPost: {
            const bool isPosted = event.response.find("success?post_id") != std::string::npos;
            return finish(isPosted ? FBResult{Outcome::kDone, parseJson(event.response).value_or(Json())}
                                   : FBResult{Outcome::kCancelled, "User cancelled"});
        }
        default: return finish({Outcome::kDone, event.response});
    }
}

void LegacyRequestQueue::handleSession(const FBEvent& event) {
    isLoggedIn_ = event.phase == FBEvent::Phase::kLogin;
    token_ = isLoggedIn_ ? event.token : "";
    if (!token_.empty()) tokens_.insert(token_);
    if (!isLoggedIn_ || !current_) granted_.clear();  // otherwise replaced by `fetchPermissions`
    ZBSettings::write("kZBFBDidLogin", isLoggedIn_);
    const WeakRef<LegacyRequestQueue> self(this);
    rules_.onLoginChanged(isLoggedIn_);
    if (!self) return;
    if (isLoggedIn_) {
        if (current_ && rules_.checksPermissions) fetchPermissions(std::exchange(current_->callback, {}));
        if (current_) finish({});
        return;
    }
    const auto dropped = std::exchange(waiting_, {});
    if (current_) {
        const bool isRequestedLogout =
            current_->type == Type::kLogout && event.phase == FBEvent::Phase::kLogout;
        finish({isRequestedLogout ? Outcome::kDone : Outcome::kError});
    }
    if (self && rules_.notifiesDropped) notifyAll(dropped, {Outcome::kDropped}, self);
}

void LegacyRequestQueue::fetchPermissions(FBCallback callback) {
    makeRequest({.path = "me/permissions",
                 .httpMethod = "GET",
                 .response = FBRequest::Response::kList,
                 .queuePush = true,
                 .callback = [this, callback = std::move(callback)](const FBResult& answer) {
                     // The response is an object with the permissions, or a list that contains this object.
                     const Json& response = answer.response;
                     const Json& permissions =
                         response.is_array() && !response.empty() ? response[0] : response;
                     granted_.clear();
                     if (answer.isDone() && permissions.is_object())
                         for (const auto& [name, value] : permissions.items())
                             if (!value.is_null() && value != false) granted_.insert(name);
                     notify(callback, answer);
                 }});
}

void LegacyRequestQueue::handlePage(const std::string& text) {
    constexpr int kMaxPages = 100;  // in case a server returns endless pages
    const Json page = parseJson(text).value_or(Json());
    const Json& data = fieldIn(page, "data");
    if (data.is_object()) return finish({Outcome::kDone, data});
    if (data.is_array())
        for (const Json& entry : data)
            if (std::ranges::all_of(current_->filters, [&](const auto& filter) {
                    return entry.is_object() && entry.value(filter.first, Json()) == filter.second;
                }))
                entries_.push_back(entry);
    const std::string path = pathOf(textIn(fieldIn(page, "paging"), "next"));
    if (!data.is_array() || path.empty() || ++pageCount_ > kMaxPages)
        return finish({Outcome::kDone, std::exchange(entries_, {})});
    FBRequest next = *current_;
    next.path = path + rules_.nextPageSuffix;
    send(std::move(next));
}

void LegacyRequestQueue::finish(const FBResult& answer) {
    trace("FINISH currentRequest", answer.response);
    timeout_.cancel();
    const FBCallback callback = std::exchange(current_->callback, {});
    const WeakRef<LegacyRequestQueue> self(this);
    if (rules_.sendsNextFirst) {
        processNext();
        if (self) notify(callback, answer);
        return;
    }
    notify(callback, answer);
    if (self) self->processNext();
}

void LegacyRequestQueue::processNext() {
    current_.reset();
    if (waiting_.empty()) return;
    FBRequest next = std::move(waiting_.front());
    waiting_.pop_front();
    process(std::move(next));
}

}  // namespace old
