// The maker's other games: the page of an advertising network that has one, else his own catalogue, above the
// game where the device can show pages there and in the browser where it can't.
#pragma once

#include <string>

#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/device/ZBStore.h"

// At every opening. ZBAdsMoreGames.h has the notification of the closing; a browser never tells of it.
inline const Notification<> kMoreGamesOpenedNotification{"kMoreGamesOpenedNotification"};

struct ZBMoreGamesConfig {
    std::string url{};  // of the catalogue; left out: the player is told that there is none

    // How the stores' pages begin, without "https://", so that a link on the catalogue leads into the store.
    std::string appStoreUrlPrefix{};
    std::string googlePlayUrlPrefix{};
};

namespace ZBMoreGames {

void start(ZBMoreGamesConfig config, ZBStore store);
void stop();

void open(const std::string& url = {});  // left out: the catalogue
void close();

}  // namespace ZBMoreGames
