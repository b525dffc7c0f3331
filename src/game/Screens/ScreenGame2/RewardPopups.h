// Popups that show the reward for a new level, or the content of a chest.
#pragma once

#include <string>

#include "zblibrary/screens/ZBContentStack.h"

namespace RewardPopups {

void showLevelUp(ZBContentStack& stack, int level);
void showChest(ZBContentStack& stack, const std::string& treasure);  // key of a reward, such as "eyeball"

}  // namespace RewardPopups

// Sent when the player closes the popup of a chest, with the key of the reward.
inline const Notification<std::string> kChestFoundNotification{"kChestFoundNotification"};
