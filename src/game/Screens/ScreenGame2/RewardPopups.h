// What a dig pays out beside its drops.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "zblibrary/life/ZBContentStack.h"

struct ChestReward;
struct CreditEntry;

namespace RewardPopups {

void showLevelUp(ZBContentStack& stack, int level, const CreditEntry& reward);
void showChest(ZBContentStack& stack, const ChestReward& reward, Callback<void()> onClosed);

}  // namespace RewardPopups
