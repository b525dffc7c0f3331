#include "zblibrary/prompts/ZBMoreGames.h"

#include "platform/Dialog.h"
#include "zblibrary/analytics/ZBAnalytics.h"

void ZBMoreGames::open(const std::string& url) {
    ZBAnalytics::sendEventHit("ZB-General", "Opened More Games");
    if (!Dialog::openAddress(url))
        Dialog::show(
            {.title = "Error", .message = "There is no browser to show more games.", .buttons = {"Ok"}});
}
