// Forges items from the blueprints that the player has found. Forging takes minutes or hours, and continues
// while the game is closed. Each item that is being forged has a clock, which counts down this time.
#pragma once

#include <variant>

#include "game/Configs/UpgradableConfig.h"
#include "game/Player/DBInfoManager.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"

// Sent regularly while the workshop is open, for each item that is being forged or is finished. The data is
// the item's clock and the name of the blueprint's product.
inline const Notification<ClockRecord, std::string> kCraftClocks{"kCraftClocks"};

namespace Forge {

inline constexpr int kFinalBlueprintId = 39;  // the Rescue Machine, which ends the game

enum class Status {
    kLocked,  // the player's level is too low, or materials are missing
    kCraftable,
    kCrafting,
    kReady,
};

// Returns kCrafting also for finished items, because this function doesn't check the item's clock. The forge
// screen shows kReady when the clock has ended.
Status statusOf(const Blueprint& blueprint);

const CreditList& materialsFor(const Blueprint& blueprint);

const CreditList& priceOfHurry();

// Restarts missing clocks, and shortens clocks that would run too long because their saved time is damaged. A
// clock is missing if the game was closed while the tutorial had paused the forging.
void repairClocks(ZBRealWorldClocks& clocks);

// Pays the materials and starts to forge the item. Returns false if the item isn't kCraftable.
bool craft(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// Returns true if the item is finished or will be finished within a second. Then the player shouldn't pay to
// finish it.
bool isAlmostReady(const Blueprint& blueprint);

// Finishes the item now, for a diamond. Returns false if the player has no diamond.
bool hurry(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// The item that the player gets for a blueprint. Empty for the Rescue Machine and for the first balloon,
// which every player already has.
using CraftedItem = std::variant<std::monostate, Equip, BalloonLevelInfo>;
struct ClaimResult {
    bool isUsedUp = false;
    CraftedItem item{};
};
// Grants the forged item, unless the blueprint was already claimed. Removes the blueprint from the forge.
// Only the blueprint of the Rescue Machine stays, so that the player can see the ending again.
ClaimResult claim(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

}  // namespace Forge
