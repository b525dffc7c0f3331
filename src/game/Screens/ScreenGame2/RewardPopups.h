// What a dig pays out beside its drops.
#pragma once

#include <functional>
#include <string>

#include "zblibrary/life/ZBContentStack.h"

struct ChestReward;
struct CreditEntry;

namespace RewardPopups {

void showLevelUp(ZBContentStack& stack, int level, const CreditEntry& reward);
void showChest(ZBContentStack& stack, const ChestReward& reward, std::function<void()> onClosed);

}  // namespace RewardPopups
