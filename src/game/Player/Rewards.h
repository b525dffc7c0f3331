// What the player earns by digging and exploring, and how it reaches him.
//
// What bursts out of a cell lies about for a while before it is collected, but it is his from the start: it
// is written down together with what the action has changed, and what a killed game has left lying is paid at
// the next start.
#pragma once

#include <string>
#include <vector>

#include "game/Player/DigEquipment.h"

struct RelicGroup;

struct PickupItem {
    CollectibleType type = kCollectibleTypeCoin;
    int blueprintId = 0;          // its number, if it is one
    std::string relicFrame = {};  // in place of a type: a frame of the general relics' sheet
    std::string relicName = {};   // of the relic
};

namespace Rewards {

// Pays all that lies about: what the last game has left, and what a reset takes away.
void payPendingDrops();

// Answers what lies about from now on: hearts are only for a hero who is hurt.
std::vector<Drop> recordPendingDrops(std::vector<Drop> drops);

// Pays a pickup that has been collected. Relics and blueprints are the player's as soon as they are dug up.
void grant(const PickupItem& item);

// Pays the reward for a whole collection of relics, once.
void claim(const RelicGroup& collection);

}  // namespace Rewards
