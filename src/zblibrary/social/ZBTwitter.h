// Shares a message: on iOS in the native share sheet, elsewhere on the network's page in the browser.
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"

struct Tweet {
    std::string message{};
    std::string url{};
    std::vector<std::string> hashtags{};
};

// Native plug-in "Twitter"; see NativePlugin.h.
class ShareSheetPlugin {
public:
    virtual ~ShareSheetPlugin() = default;
    virtual void share(const Tweet& tweet, Callback<void(bool isSent)> onClose) = 0;
};

namespace ZBTwitter {

struct Result {
    bool traceable = false;  // whether `isError` is known; only true on iOS
    bool isError = false;
};

bool canTraceTweet();

// `composeUrl` is the web page for new messages, such as "https://.../intent/tweet".
void tweet(const Tweet& tweet, const std::string& composeUrl, Callback<void(Result)> callback = {});

}  // namespace ZBTwitter
