// Messages that the maker sends to players' phones: registers the device, and opens what a message points to.
#pragma once

#include <string>

#include "platform/Callback.h"

// Provided by a phone as "push"; see NativePlugin.h.
class PushPlugin {
public:
    struct Message {
        std::string alert;      // its text
        bool isActive = false;  // the player was in the game when it came
    };
    virtual ~PushPlugin() = default;
    virtual void listen(Callback<void(const std::string& deviceToken)> onRegistration,
                        Callback<void(const Message&)> onMessage) = 0;
};

struct ZBPushConfig {
    std::string server{};  // where devices are registered, as "https://..." without a slash at its end
    std::string appKey{};
    std::string appSecret{};    // never for the console
    std::string linkBaseURL{};  // of the short links that a message may name

    // What a message names is what the group in parentheses holds, in any letter case.
    std::string linkRegex = "(try\\s[^[:punct:]]*)";
};

namespace ZBPush {

void start(ZBPushConfig config);
void stop();

void receivedNotification(const PushPlugin::Message& message);

}  // namespace ZBPush
