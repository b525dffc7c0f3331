// Opens an ad network's page that advertises other games.
#pragma once

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/core/ZBNotification.h"

inline const Notification<> kMoreGamesClosedNotification{"kMoreGamesClosedNotification"};

namespace ZBAdsMoreGames {

void start();
void stop();

// `network` must outlive this service.
void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);

bool hasMoreGamesNetwork();
void showMoreGames();  // does nothing without a network

}  // namespace ZBAdsMoreGames
