// The social network's software on a phone; see NativePlugin.h.
#pragma once

#include <map>
#include <set>
#include <string>

#include "platform/Callback.h"

inline constexpr auto kSocialPlugin = "Facebook";  // the name that a phone provides it under

// What the software tells, later, about whatever it was asked last.
struct FBEvent {
    enum class Type { kSession, kRequest, kDialog };
    enum class Phase { kLogin, kLogout, kLoginFailed, kLoginCancelled };

    Type type = Type::kSession;
    Phase phase = Phase::kLogin;  // of a session
    std::string token{};          // after a log-in
    bool isError = false;         // of the others
    std::string response{};
};

class SocialPlugin {
public:
    using Parameters = std::map<std::string, std::string>;
    using Permissions = std::set<std::string>;

    virtual ~SocialPlugin() = default;

    // The latest listener hears every event from now on.
    virtual void setListener(Callback<void(const FBEvent&)> listener) = 0;

    virtual void login(const std::string& appId, const Permissions& permissions) = 0;
    virtual void logout() = 0;

    // `path` is relative to the network's own address and may end with a query; an empty method is the
    // network's choice.
    virtual void request(const std::string& path, const std::string& method, const Parameters& params) = 0;
    virtual void showDialog(const std::string& action, const Parameters& params) = 0;

    virtual void publishInstall(const std::string& appId) = 0;
};
