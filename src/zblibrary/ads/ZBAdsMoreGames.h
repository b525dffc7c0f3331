// Pages of the networks with other games.
#pragma once

#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/AdsDocument.h"
#include "zblibrary/core/ZBNotification.h"

// Whenever a page with more games has closed.
inline const Notification<> kMoreGamesClosedNotification{"kMoreGamesClosedNotification"};

namespace ZBAdsMoreGames {

void start();
void stop();

void addNetwork(const AdsDocument::Network& entry, AdNetwork& network);  // which must outlive this service

bool hasMoreGamesNetwork();
void showMoreGames();  // nothing happens without a network

}  // namespace ZBAdsMoreGames
