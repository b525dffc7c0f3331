// The line in which requests to the social network waited in the older clients: today's SocialRequestQueue
// has one set of rules, these had one each.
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
        SocialPlugin::Permissions login;  // of the log-in that a request makes by itself
        bool asksPermissions = false;  // reads them after each log-in, and asks once for what a request lacks
        double timeoutTime = 0;        // ms; 0: without end
        bool sendsNextFirst = false;   // before the callback of the last request runs
        bool notifiesDropped = false;  // those who wait when a log-in fails
        bool showsErrors = false;      // to the player; an error then ends all who wait, too
        bool isTraced = false;         // on the console, without tokens
        std::string pageEnd{};         // behind the path of a further page
        Callback<void(bool isLoggedIn)> onLoginChanged{};
    };
    LegacyRequestQueue(SocialPlugin& plugin, std::string appId, Rules rules)
        : plugin_(plugin), appId_(std::move(appId)), rules_(std::move(rules)) {}

    void makeRequest(FBRequest request);
    bool isLoggedIn() const { return isLoggedIn_; }
    const std::string& token() const { return token_; }  // never for the console
    bool isGranted(const SocialPlugin::Permissions& permissions) const;

private:
    void serve(FBRequest request);
    void loginFor(FBRequest request, const SocialPlugin::Permissions& permissions);
    void send(FBRequest request);
    void trace(std::string_view what, const Json& fields) const;
    void traceRequest(const FBRequest& request) const;
    void handle(const FBEvent& event);
    void handleSession(const FBEvent& event);
    void handlePage(const std::string& text);
    void finish(const FBAnswer& answer);
    void serveNext();
    void readPermissions(FBCallback callback);

    SocialPlugin& plugin_;
    std::string appId_;
    Rules rules_;
    bool isLoggedIn_ = false;
    std::string token_;
    std::set<std::string> tokens_;  // of all log-ins: a late answer may still hold one
    SocialPlugin::Permissions granted_;
    std::deque<FBRequest> waiting_;
    std::optional<FBRequest> current_;
    Json entries_;  // of all pages so far
    int pageCount_ = 0;
    ServiceTimer timeout_;
};

}  // namespace old
