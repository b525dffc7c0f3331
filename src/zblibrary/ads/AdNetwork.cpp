#include "zblibrary/ads/AdNetwork.h"

#include "platform/Journal.h"

void reportAd(std::string_view message) { Journal::print(message); }
