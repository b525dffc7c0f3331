// The rewards for digging and exploring.
//
// Pickups lie on the ground until the player collects them. Until then, they are saved as pending drops. If
// the game is closed before the player collects them, the player gets them at the next start.
#pragma once

#include <string>
#include <vector>

#include "game/Player/DigEquipment.h"

struct RelicGroup;

struct PickupItem {
    CollectibleType type = kCollectibleTypeCoin;
    int blueprintId = 0;  // 0: not a blueprint
    // Frame of General/Relics-sheet. If it is set, this is a relic, and `type` is ignored.
    std::string relicFrame = {};
    std::string relicName = {};
};

namespace Rewards {

// Gives the player all drops that they haven't collected yet.
void payPendingDrops();

// Saves the drops until the player collects them, and returns the saved drops. If the hero's health is full,
// hearts are neither saved nor returned.
std::vector<Drop> recordPendingDrops(std::vector<Drop> drops);

// Pays a collected pickup. Ignores relics and blueprints, because the player gets them as soon as they are
// dug up.
void grant(const PickupItem& item);

// Grants the reward of a relic group, unless it was already claimed.
void claim(const RelicGroup& collection);

}  // namespace Rewards
