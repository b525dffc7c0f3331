// Shows other games. If an ad network has a page that advertises games, that page opens. Otherwise, the
// publisher's catalogue opens in a web view, or in the browser if the device has no web view.
#pragma once

#include <string>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/device/ZBStore.h"

// Sent when the player wants to see other games. kMoreGamesClosedNotification (see ZBAdsMoreGames.h) only
// follows if a page has opened inside the game.
inline const Notification<> kMoreGamesOpenedNotification{"kMoreGamesOpenedNotification"};

struct ZBMoreGamesConfig {
    std::string url{};  // URL of the catalogue; empty: a dialog says that there are no other games

    // Start of all links to games on a store's web site, without "https://", for example
    // "store.example/app/". If the player taps such a link in the catalogue, the store itself opens.
    std::string appStoreUrlPrefix{};
    std::string googlePlayUrlPrefix{};  // these links must also contain "?id="
};

namespace ZBMoreGames {

void start(ZBMoreGamesConfig config, ZBStore store);
void stop();

void open(const std::string& url = {});  // `url`: a page to show instead of the catalogue
void close();

}  // namespace ZBMoreGames
