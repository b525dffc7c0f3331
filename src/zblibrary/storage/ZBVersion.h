// Brings the player's saved data up to the version of this build, one version at a time.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

inline constexpr std::string_view kZBVersionNumber = "ZBVersionNumber";  // setting: the data's version

// A step answers whether it succeeded.
struct ZBVersionConfig {
    int version = 0;  // left out: the last of `fixtures`, or 1

    // Where there is no data of any version. All of them run once, also after one that has failed.
    std::vector<Callback<bool()>> initialSetup;

    // By the version that each leads to. One that has failed is tried again at the next start, and the later
    // ones wait for it.
    std::map<int, Callback<bool()>> fixtures;
};

namespace ZBVersion {

void init(const ZBVersionConfig& config);

}  // namespace ZBVersion
