#include "zblibrary/social/ZBTwitter.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <utility>

#include "platform/Dialog.h"
#include "platform/Web.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"

bool ZBTwitter::canTraceTweet() { return ZBDevices::platform().ios; }

void ZBTwitter::tweet(const Tweet& tweet, const std::string& composeUrl, Callback<void(Result)> callback) {
    ZBAnalytics::sendSocialHit("Twitter", "ZB-Post Tweet");
    if (canTraceTweet()) {
        if (auto* const sheet = NativePlugin<ShareSheetPlugin>::find("Twitter"))
            return sheet->share(
                tweet, [callback](bool isSent) { callback({.traceable = true, .isError = !isSent}); });
        return callback({.traceable = true, .isError = true});
    }
    std::string url = composeUrl;
    char separator = '?';
    const auto add = [&](const char* name, const std::string& value) {
        if (!value.empty())
            url += fmt::format("{}{}={}", std::exchange(separator, '&'), name, urlEncode(value));
    };
    add("text", tweet.message);
    add("url", tweet.url);
    add("hashtags", fmt::to_string(fmt::join(tweet.hashtags, ",")));
    Dialog::openUrl(url);
    callback({});
}
