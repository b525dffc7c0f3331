// Updates the player's saved data to the version of this build, one version at a time.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "platform/Callback.h"

inline constexpr std::string_view kZBVersionNumber = "ZBVersionNumber";  // setting: version of the saved data

// Steps that create or update the saved data. Each step returns true if it succeeds. ZBCredits starts only
// after these steps. To change credits, change the file "ZBCreditsFile.json" with ZBTableToFile.
struct ZBVersionConfig {
    int version = 0;  // data version of this build; 0: the highest key in `fixtures`, or 1 without `fixtures`

    // Steps for saved data without a version, for example at the first start of the game. All steps run once,
    // even if one of them fails.
    std::vector<Callback<bool()>> initialSetup;

    // Steps for older saved data. The key is the version of the data after the step. If a step fails, the
    // later ones don't run, and the next start of the game continues with the failed step.
    std::map<int, Callback<bool()>> fixtures;
};

namespace ZBVersion {

void init(const ZBVersionConfig& config);

}  // namespace ZBVersion
