// Everything that is asked of the social network waits here for its turn: one request at a time. Logs in by
// itself, asks for missing permissions, and gives up on whoever doesn't answer.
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

// How a request has ended. Only what is done may be rewarded.
struct FBAnswer {
    enum class Outcome {
        kDone,
        kError,      // the network refused
        kCancelled,  // by the player
        kTimedOut,
        kDropped,  // never asked, since nobody is logged in
    };
    Outcome outcome = Outcome::kDone;
    Json response{};

    bool isDone() const { return outcome == Outcome::kDone; }
};
using FBCallback = Callback<void(const FBAnswer&)>;

struct FBRequest {
    enum class Type { kLogin, kLogout, kRequest, kDialog };
    enum class Response {
        kText,
        kJson,
        kList,  // the entries of all pages together
        kPost,  // whether the player has really posted
    };
    Type type = Type::kRequest;
    std::string path{};  // of a request; of a dialog: what it is for
    std::string httpMethod{};
    SocialPlugin::Parameters params{};
    SocialPlugin::Permissions permissions{};  // to ask for, or needed
    Response response = Response::kText;
    std::map<std::string, Json> filters{};  // what an entry of a list must hold to be kept
    std::string analytics{};                // counts it under this name
    bool blockInterface = false;            // until the network has answered
    bool queuePush = false;                 // before all who wait
    bool requestedPermissions = false;      // once is enough, whatever the player has said
    FBCallback callback{};
};

// What the network has said, fit for the console.
std::string_view nameOf(FBEvent::Phase phase);
std::string withoutTokens(std::string text, const std::set<std::string>& tokens);

class SocialRequestQueue : public Referable {
public:
    static inline const SocialPlugin::Permissions basicPermissions{"public_profile"};

    struct Params {
        SocialPlugin& plugin;
        std::string appId{};
        double timeoutTime = 300'000;                      // ms
        Callback<void(bool isLoggedIn)> onLoginChanged{};  // told before those who wait
    };
    explicit SocialRequestQueue(Params params) : params_(std::move(params)) {}

    void makeRequest(FBRequest request);

    bool isLoggedIn() const { return isLoggedIn_; }
    const std::string& token() const { return token_; }  // never for the console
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
    void finish(const FBAnswer& answer);

    Params params_;
    bool isLoggedIn_ = false;
    std::string token_;
    std::set<std::string> usedTokens_;  // of all log-ins: a late answer may still hold one
    SocialPlugin::Permissions granted_;
    std::deque<FBRequest> waiting_;  // the first is next
    std::optional<FBRequest> current_;
    Json pages_;  // what the current request's pages have brought so far
    int pageCount_ = 0;
    ServiceTimer timeout_;
    Dialog::BusyIndicator busyIndicator_;
};

// Makes the request only once the player has permitted it: its path holds his token.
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
                       .callback = [canSend, send, callback](const FBAnswer& answer) {
                           if (answer.isDone() && canSend()) return send(true);
                           callback({answer.isDone() ? FBAnswer::Outcome::kCancelled : answer.outcome});
                       }});
}
