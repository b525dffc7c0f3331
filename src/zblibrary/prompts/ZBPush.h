// Push notifications: registers the device at a server, and opens the links in the messages.
#pragma once

#include <string>

#include "platform/Callback.h"

// Native plug-in "push"; see NativePlugin.h.
class PushPlugin {
public:
    struct Message {
        std::string alert;      // text of the message
        bool isActive = false;  // whether the game was active when the message arrived
    };
    virtual ~PushPlugin() = default;
    virtual void listen(Callback<void(const std::string& deviceToken)> onRegistration,
                        Callback<void(const Message&)> onMessage) = 0;
};

struct ZBPushConfig {
    std::string server{};  // URL of the registration server, without a slash at the end; empty: no push
    std::string appKey{};
    std::string appSecret{};    // must not be logged
    std::string linkBaseURL{};  // start of the links that `linkRegex` creates, with its slash at the end

    // Creates links for messages that contain no URL. The text that matches the first group in parentheses is
    // added to `linkBaseURL`, in lower case and with "-" instead of spaces. For example, "Try the new mine!"
    // opens `linkBaseURL` + "try-the-new-mine". The expression ignores case.
    std::string linkRegex = "(try\\s[^[:punct:]]*)";
};

namespace ZBPush {

void start(ZBPushConfig config);
void stop();

void receivedNotification(const PushPlugin::Message& message);

}  // namespace ZBPush
