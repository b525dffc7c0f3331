// The rewards for digging and exploring.
//
// Pickups lie on the ground until the player collects them, but they already belong to the player. They are
// saved as pending drops, together with the result of the action. If the game is closed before they are
// collected, they are paid at its next start.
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

// Pays all drops that the player hasn't collected yet. Called at startup and before a game reset.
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
