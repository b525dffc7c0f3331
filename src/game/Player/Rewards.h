// The rewards for digging and exploring.
//
// Pickups lie on the ground until they are collected, but they already belong to the player. They are saved
// as pending drops, together with the result of the action. If the process is killed before they are
// collected, the next start pays them.
#pragma once

#include <string>
#include <vector>

#include "game/Player/DigEquipment.h"

struct RelicGroup;

struct PickupItem {
    CollectibleType type = kCollectibleTypeCoin;
    int blueprintId = 0;          // 0: not a blueprint
    std::string relicFrame = {};  // frame of Relics-sheet; only for relics, which ignore `type`
    std::string relicName = {};
};

namespace Rewards {

// Pays all pending drops. Called before a game reset, and at startup for drops that weren't collected before
// the game was closed.
void payPendingDrops();

// Saves the drops as pending and returns them, without the hearts if the hero's health is full.
std::vector<Drop> recordPendingDrops(std::vector<Drop> drops);

// Pays a collected pickup. Ignores relics and blueprints, because the player gets them as soon as they are
// dug up.
void grant(const PickupItem& item);

// Grants the reward of a relic group, unless it was already claimed.
void claim(const RelicGroup& collection);

}  // namespace Rewards
