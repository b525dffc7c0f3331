// Sends requests to the social network, one at a time. Logs in automatically, requests missing permissions,
// and stops waiting after a time-out.
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "platform/Callback.h"
#include "platform/Dialog.h"
#include "platform/Json.h"
#include "platform/Timer.h"
#include "platform/WeakRef.h"
#include "zblibrary/social/SocialPlugin.h"

// The result of a request. Give the player a reward only for kDone.
struct FBResult {
    enum class Outcome {
        kDone,
        kError,
        kCancelled,  // by the player
        kTimedOut,
        kDropped,  // not sent, because the login failed or the player logged out
    };
    Outcome outcome = Outcome::kDone;
    Json response{};

    bool isDone() const { return outcome == Outcome::kDone; }
};
using FBCallback = Callback<void(const FBResult&)>;

struct FBRequest {
    enum class Type { kLogin, kLogout, kRequest, kDialog };
    enum class Response {
        kText,
        kJson,
        kList,  // the field `data`, merged from all pages of the response
        kPost,  // for dialogs; kCancelled if the player closes the dialog without posting
    };
    Type type = Type::kRequest;
    std::string path{};  // URL path, or the type of a dialog
    std::string httpMethod{};
    SocialPlugin::Parameters params{};
    // Permissions for this request. If the player hasn't granted all of them, the queue first logs in again
    // to request them.
    SocialPlugin::Permissions permissions{};
    Response response = Response::kText;
    std::map<std::string, Json> filters{};  // keeps only list entries whose fields have these values
    std::string analytics{};                // name of the request in ZBAnalytics
    bool blockInterface = false;            // shows a busy indicator until the response
    bool queuePush = false;                 // sends this request before all waiting ones
    bool requestedPermissions = false;      // set internally, to request missing permissions only once
    FBCallback callback{};
};

std::string_view nameOf(FBEvent::Phase phase);  // for log messages and analytics

// Removes secret access tokens from the text, so that the text can be logged.
std::string withoutTokens(std::string text, const std::set<std::string>& tokens);

class SocialRequestQueue : public Referable {
public:
    static inline const SocialPlugin::Permissions basicPermissions{"public_profile"};

    struct Params {
        SocialPlugin& plugin;
        std::string appId{};
        double timeoutTime = 300'000;                      // ms to wait for a response
        Callback<void(bool isLoggedIn)> onLoginChanged{};  // called before the requests' callbacks
    };
    explicit SocialRequestQueue(Params params) : params_(std::move(params)) {}

    void makeRequest(FBRequest request);

    bool isLoggedIn() const { return isLoggedIn_; }
    const std::string& token() const { return token_; }  // secret; never log it
    bool isGranted(const SocialPlugin::Permissions& permissions) const;

private:
    void process(FBRequest request);
    void loginBefore(FBRequest request, const SocialPlugin::Permissions& permissions);
    void start(FBRequest request);
    void send();
    void handle(const FBEvent& event);
    void handleSession(const FBEvent& event);
    void handleResponse(const FBEvent& event);
    void fetchPermissions(FBCallback callback);
    bool requestNextPage(const std::string& text);
    void finish(const FBResult& answer);

    Params params_;
    bool isLoggedIn_ = false;
    std::string token_;
    std::set<std::string> usedTokens_;  // tokens of all logins, to remove them from error messages
    SocialPlugin::Permissions granted_;
    std::deque<FBRequest> waiting_;
    std::optional<FBRequest> current_;
    Json pages_;  // merged response pages of the current request
    int pageCount_ = 0;
    ServiceTimer timeout_;
    Dialog::BusyIndicator busyIndicator_;
};

// Sends the request that `build` returns, whose path contains the player's token. If the token or a
// permission is missing, logs in first. If the player doesn't grant the permissions, the request isn't sent.
template <class Queue>
void makeWithToken(Queue& queue, const SocialPlugin::Permissions& permissions, const FBCallback& callback,
                   Callback<FBRequest()> build) {
    const auto canSend = [&queue, permissions] {
        return queue.isGranted(permissions) && !queue.token().empty();
    };
    const auto send = [&queue, permissions, callback, build = std::move(build)](bool queuePush) {
        FBRequest request = build();
        request.queuePush = queuePush;
        request.permissions = permissions;
        request.callback = callback;
        queue.makeRequest(std::move(request));
    };
    if (canSend()) return send(false);
    queue.makeRequest({.type = FBRequest::Type::kLogin,
                       .permissions = permissions,
                       .callback = [canSend, send, callback](const FBResult& answer) {
                           if (answer.isDone() && canSend()) return send(true);
                           callback({answer.isDone() ? FBResult::Outcome::kCancelled : answer.outcome});
                       }});
}
