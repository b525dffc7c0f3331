// Used if the native SocialPlugin is missing. Every login fails in the next frame, so that callers don't wait
// for the time-out.
#pragma once

#include <utility>

#include "platform/Callback.h"
#include "platform/Timer.h"
#include "zblibrary/social/SocialPlugin.h"

class NoSocialNetwork : public SocialPlugin {
public:
    void setListener(Callback<void(const FBEvent&)> listener) override { listener_ = std::move(listener); }
    void login(const std::string&, const Permissions&) override {
        failureTimer_ =
            ServiceTimer({.onTick = [this] { listener_({.phase = FBEvent::Phase::kLoginFailed}); }});
    }

    // Required by the interface, but never called on this class.
    void logout() override {}
    void request(const std::string&, const std::string&, const Parameters&) override {}
    void showDialog(const std::string&, const Parameters&) override {}
    void publishInstall(const std::string&) override {}

private:
    Callback<void(const FBEvent&)> listener_;
    ServiceTimer failureTimer_;
};
