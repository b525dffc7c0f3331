// Shares a message in the phone's own sheet where it has one, else on the network's page in the browser.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"

struct Tweet {
    std::string message{};
    std::string url{};
    std::vector<std::string> hashtags{};
};

// Provided by a phone as "Twitter"; see NativePlugin.h.
class ShareSheetPlugin {
public:
    virtual ~ShareSheetPlugin() = default;
    virtual void share(const Tweet& tweet, Callback<void(bool isSent)> onClose) = 0;
};

namespace ZBTwitter {

struct Result {
    bool traceable = false;  // whether the rest is known
    bool isError = false;
};

bool canTraceTweet();

// `page` is where the browser composes a message, "https://.../intent/tweet"; a setting of the game.
void tweet(const Tweet& tweet, const std::string& composeUrl, Callback<void(Result)> callback = {});

}  // namespace ZBTwitter
