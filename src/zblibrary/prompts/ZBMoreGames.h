// Shows other games: on an ad network's page if there is one, otherwise in the publisher's catalogue. The
// catalogue opens in a web view, or in the browser on Windows phones and if there is no web view.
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
