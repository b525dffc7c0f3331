// A social network that does as it is told: it writes down each call and answers it in the next frame.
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
    Permissions grants{"public_profile"};  // of those that it is asked for
    FBEvent::Phase loginPhase = FBEvent::Phase::kLogin;
    std::map<std::string, std::string> pages{};  // answers by path; all others are errors
    std::string dialogAnswer = R"({"link": "fb://success?post_id=1"})";
    bool isSilent = false;

    std::vector<std::string> calls;
    std::vector<std::string> take() { return std::exchange(calls, {}); }

    void tell(const FBEvent& event) const {
        if (listener) listener(event);
    }

    void setListener(Callback<void(const FBEvent&)> heard) override { listener = std::move(heard); }
    void login(const std::string& appId, const Permissions& permissions) override {
        calls.push_back(fmt::format("login {} {}", appId, fmt::join(permissions, ",")));
        answer({.phase = loginPhase, .token = "secret"});
    }
    void logout() override {
        calls.emplace_back("logout");
        answer({.phase = FBEvent::Phase::kLogout});
    }
    void request(const std::string& path, const std::string& method, const Parameters&) override {
        calls.push_back(method + " " + path);
        if (path == "me/permissions") {
            Json list = Json::array();
            for (const std::string& each : grants)
                list.push_back({{"permission", each}, {"status", "granted"}});
            list.push_back({{"permission", "email"}, {"status", "declined"}});
            return answer({.type = FBEvent::Type::kRequest, .response = Json{{"data", list}}.dump()});
        }
        const auto page = pages.find(path);
        answer({.type = FBEvent::Type::kRequest,
                .isError = page == pages.end(),
                .response = page == pages.end() ? "no such thing for secret" : page->second});
    }
    void showDialog(const std::string& action, const Parameters& params) override {
        calls.push_back(fmt::format("dialog {} {}", action, fmt::join(params, ",")));
        answer({.type = FBEvent::Type::kDialog, .response = dialogAnswer});
    }
    void publishInstall(const std::string& appId) override { calls.push_back("install " + appId); }

private:
    void answer(FBEvent event) {
        if (!isSilent) next = Timer({.onTick = [this, event = std::move(event)] { tell(event); }});
    }

    Callback<void(const FBEvent&)> listener;
    Timer next;
};
