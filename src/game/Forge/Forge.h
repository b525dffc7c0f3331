// What the forge does with a found blueprint. Forging takes real time, on a clock under the name of the
// blueprint's product.
#pragma once

#include <variant>

#include "game/Configs/UpgradableConfig.h"
#include "game/Player/DBInfoManager.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"

// The clocks of the forge, each under the name of its blueprint's product.
inline const Notification<ClockRecord, std::string> kCraftClocks{"kCraftClocks"};

namespace Forge {

inline constexpr int kFinalBlueprintId = 39;  // the machine that ends the game

enum class Status {
    kLocked,  // the player lacks a level or materials
    kInitial,
    kCrafting,
    kReady,
};

// Whether a craft has ended is up to its clock: it counts as kCrafting here.
Status statusOf(const Blueprint& blueprint);

const CreditList& materialsFor(const Blueprint& blueprint);

const CreditList& priceOfHurry();

// What was being forged when its clock was lost begins anew; a damaged clock never runs longer than the
// craft.
void repairClocks(ZBRealWorldClocks& clocks);

// Takes the materials and begins. False, and nothing has happened, when that isn't possible.
bool craft(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// In its last second a craft ends by itself: nothing is to be paid for that.
bool isAlmostReady(const Blueprint& blueprint);

// Ends the craft now, for a diamond; false when there is none.
bool hurry(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// Hands over what has been made. The blueprint is then used up, but for the last one of the game.
using CraftedItem =
    std::variant<std::monostate, Equip, BalloonLevelInfo>;  // nothing to show for the first balloon
struct ClaimResult {
    bool isUsedUp = false;
    CraftedItem item{};
};
ClaimResult claim(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

}  // namespace Forge
