// Brings the player's saved data up to the version of this build, one version at a time.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

inline constexpr std::string_view kZBVersionNumber = "ZBVersionNumber";  // setting: the data's version

// A step answers whether it succeeded. What failed is tried again at the next start.
struct ZBVersionConfig {
    int version = 0;                             // left out: the last of `fixtures`, or 1
    std::vector<Callback<bool()>> initialSetup;  // where there is no data of any version
    std::map<int, Callback<bool()>> fixtures;    // by the version that each leads to
};

namespace ZBVersion {

void init(const ZBVersionConfig& config);

}  // namespace ZBVersion
