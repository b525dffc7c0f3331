#include "zblibrary/ads/AdNetwork.h"

#include <cstdio>
#include <string>

#include "platform/Journal.h"

void reportAd(std::string_view message) {
    std::fputs(std::string(message).append("\n").c_str(), stderr);
    Journal::note(message);
}
