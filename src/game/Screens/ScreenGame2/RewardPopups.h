// The windows that tell the player what he has won.
#pragma once

#include <string>

#include "zblibrary/screens/ZBContentStack.h"

namespace RewardPopups {

void showLevelUp(ZBContentStack& stack, int level);
void showChest(ZBContentStack& stack, const std::string& treasure);  // the key of its reward

}  // namespace RewardPopups

// The player has seen what lay in a chest. Tells the key of the reward.
inline const Notification<std::string> kChestFoundNotification{"kChestFoundNotification"};
