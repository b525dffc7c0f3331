// Updates the player's saved data to the version of this build, one version at a time.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

inline constexpr std::string_view kZBVersionNumber = "ZBVersionNumber";  // setting: version of the saved data

// All steps return true if they succeed.
struct ZBVersionConfig {
    int version = 0;  // default: the last version in `fixtures`, or 1

    // Steps for saved data without a version, for example at the first start of the game. All steps run once,
    // even if one of them fails.
    std::vector<Callback<bool()>> initialSetup;

    // Update steps by the version that they lead to. If a step fails, the later ones don't run. The next
    // start continues with the failed step.
    std::map<int, Callback<bool()>> fixtures;
};

namespace ZBVersion {

void init(const ZBVersionConfig& config);

}  // namespace ZBVersion
