// The windows that tell the player what he has won.
#pragma once

#include <string>

#include "game/Player/Wins.h"
#include "zblibrary/life/ZBContentStack.h"

namespace RewardPopups {

// Null when there is nothing left to tell: he may have come upon the blueprint in the forge by now.
ZBContent* show(ZBContentStack& stack, const Win& win);

}  // namespace RewardPopups

// The player has seen what lay in a chest. Tells the key of the reward.
inline const Notification<std::string> kChestFoundNotification{"kChestFoundNotification"};
