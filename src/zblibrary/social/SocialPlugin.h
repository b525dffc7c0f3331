// Interface for the native plug-in that connects the game to a social network; see NativePlugin.h.
#pragma once

#include <map>
#include <set>
#include <string>

#include "platform/Callback.h"

inline constexpr auto kSocialPlugin = "Facebook";

// The plug-in's response to the last call.
struct FBEvent {
    enum class Type { kSession, kRequest, kDialog };
    enum class Phase { kLogin, kLogout, kLoginFailed, kLoginCancelled };

    Type type = Type::kSession;
    Phase phase = Phase::kLogin;  // only for kSession
    std::string token{};          // only after a login
    bool isError = false;         // only for kRequest and kDialog
    std::string response{};
};

class SocialPlugin {
public:
    using Parameters = std::map<std::string, std::string>;
    using Permissions = std::set<std::string>;

    virtual ~SocialPlugin() = default;

    // Replaces the previous listener.
    virtual void setListener(Callback<void(const FBEvent&)> listener) = 0;

    virtual void login(const std::string& appId, const Permissions& permissions) = 0;
    virtual void logout() = 0;

    // `path` is relative to the network's URL and may end with a query. If `method` is empty, the plug-in
    // chooses the HTTP method.
    virtual void request(const std::string& path, const std::string& method, const Parameters& params) = 0;
    virtual void showDialog(const std::string& action, const Parameters& params) = 0;

    virtual void publishInstall(const std::string& appId) = 0;
};
