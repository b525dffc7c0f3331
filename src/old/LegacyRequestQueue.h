// Sends requests to the social network, one at a time, for the older clients in v1/ and v2/. Use
// zblibrary/social/SocialRequestQueue.h instead.
#pragma once

#include <deque>
#include <optional>
#include <set>
#include <string>

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "platform/WeakRef.h"
#include "zblibrary/social/SocialRequestQueue.h"

namespace old {

class LegacyRequestQueue : public Referable {
public:
    struct Rules {
        SocialPlugin::Permissions loginPermissions;  // for the automatic login before a request
        // If true, reads the granted permissions after each login. If a request needs more, logs in again to
        // ask the player for them. If the player doesn't grant them, cancels the request.
        bool checksPermissions = false;
        double timeoutTime = 0;  // ms; 0: no time-out
        // Whether to send the next request before calling the callback of the finished one.
        bool sendsNextFirst = false;
        // Whether to call the callbacks of requests that are dropped after a logout or a failed login.
        bool notifiesDropped = false;
        // Whether an error opens a dialog and makes all waiting requests fail.
        bool showsErrors = false;
        bool logsRequests = false;     // on the console, without tokens
        std::string nextPageSuffix{};  // for lists: appended to the URL path of each page after the first
        Callback<void(bool isLoggedIn)> onLoginChanged{};
    };
    LegacyRequestQueue(SocialPlugin& plugin, std::string appId, Rules rules)
        : plugin_(plugin), appId_(std::move(appId)), rules_(std::move(rules)) {}

    void makeRequest(FBRequest request);
    bool isLoggedIn() const { return isLoggedIn_; }
    const std::string& token() const { return token_; }  // secret; never log it
    bool isGranted(const SocialPlugin::Permissions& permissions) const;

private:
    void process(FBRequest request);
    void loginFor(FBRequest request, const SocialPlugin::Permissions& permissions);
    void send(FBRequest request);
    void trace(std::string_view what, const Json& fields) const;
    void traceRequest(const FBRequest& request) const;
    void handle(const FBEvent& event);
    void handleSession(const FBEvent& event);
    void handlePage(const std::string& text);
    void finish(const FBResult& answer);
    void processNext();
    void fetchPermissions(FBCallback callback);

    SocialPlugin& plugin_;
    std::string appId_;
    Rules rules_;
    bool isLoggedIn_ = false;
    std::string token_;
    // The tokens of all logins, to remove them from logs and error messages. Late responses may contain old
    // tokens.
    std::set<std::string> tokens_;
    SocialPlugin::Permissions granted_;
    std::deque<FBRequest> waiting_;
    std::optional<FBRequest> current_;
    Json entries_;  // of all pages received so far
    int pageCount_ = 0;
    ServiceTimer timeout_;
};

}  // namespace old
