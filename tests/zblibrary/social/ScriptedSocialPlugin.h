// A social network for tests. Records each call and responds in the next frame.
#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/Frame.h"
#include "platform/Json.h"
#include "platform/Timer.h"
#include "zblibrary/social/SocialPlugin.h"

struct ScriptedSocialPlugin : SocialPlugin {
    Permissions grants{"public_profile"};  // permissions that the player grants
    FBEvent::Phase loginPhase = FBEvent::Phase::kLogin;
    std::map<std::string, std::string> pages{};  // responses by path; other paths return an error
    std::string dialogResponse = R"({"link": "fb://success?post_id=1"})";
    bool isSilent = false;

    std::vector<std::string> calls;
    std::vector<std::string> takeCalls() { return std::exchange(calls, {}); }

    void emit(const FBEvent& event) const {
        if (listener) listener(event);
    }

    void setListener(Callback<void(const FBEvent&)> newListener) override {
        listener = std::move(newListener);
    }
    void login(const std::string& appId, const Permissions& permissions) override {
        calls.push_back(fmt::format("login {} {}", appId, fmt::join(permissions, ",")));
        respond({.phase = loginPhase, .token = "secret"});
    }
    void logout() override {
        calls.emplace_back("logout");
        respond({.phase = FBEvent::Phase::kLogout});
    }
    void request(const std::string& path, const std::string& method, const Parameters&) override {
        calls.push_back(method + " " + path);
        if (path == "me/permissions") {
            Json list = Json::array();
            for (const std::string& each : grants)
                list.push_back({{"permission", each}, {"status", "granted"}});
            list.push_back({{"permission", "email"}, {"status", "declined"}});
            return respond({.type = FBEvent::Type::kRequest, .response = Json{{"data", list}}.dump()});
        }
        const auto page = pages.find(path);
        respond({.type = FBEvent::Type::kRequest,
                 .isError = page == pages.end(),
                 .response = page == pages.end() ? "no such thing for secret" : page->second});
    }
    void showDialog(const std::string& action, const Parameters& params) override {
        calls.push_back(fmt::format("dialog {} {}", action, fmt::join(params, ",")));
        respond({.type = FBEvent::Type::kDialog, .response = dialogResponse});
    }
    void publishInstall(const std::string& appId) override { calls.push_back("install " + appId); }

private:
    void respond(FBEvent event) {
        if (!isSilent) responseTimer = Timer({.onTick = [this, event = std::move(event)] { emit(event); }});
    }

    Callback<void(const FBEvent&)> listener;
    Timer responseTimer;
};
