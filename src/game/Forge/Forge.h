// Crafting with the blueprints that the player has found. A craft takes minutes or hours, also while the game
// is closed. Each craft has a clock that counts down this time.
#pragma once

#include <variant>

#include "game/Configs/UpgradableConfig.h"
#include "game/Player/DBInfoManager.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"

// Sent regularly for each craft while the workshop is open, with the clock of the craft and the name of the
// blueprint's product.
inline const Notification<ClockRecord, std::string> kCraftClocks{"kCraftClocks"};

namespace Forge {

inline constexpr int kFinalBlueprintId = 39;  // the Rescue Machine, which ends the game

enum class Status {
    kLocked,  // the player's level is too low, or materials are missing
    kInitial,
    kCrafting,
    kReady,
};

// Returns kCrafting for running and for finished crafts, because this function doesn't check the clock. The
// forge screen shows kReady when the clock has ended.
Status statusOf(const Blueprint& blueprint);

const CreditList& materialsFor(const Blueprint& blueprint);

const CreditList& priceOfHurry();

// Restarts crafts that have no clock. The tutorial removes the clock to pause a craft, and the game may be
// closed during this pause. Also shortens damaged clocks that would run longer than the craft takes.
void repairClocks(ZBRealWorldClocks& clocks);

// Pays the materials and starts the craft. Returns false without any change if that isn't possible.
bool craft(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// Returns true if the craft has finished or will finish within a second. Then the player shouldn't pay to
// finish it.
bool isAlmostReady(const Blueprint& blueprint);

// Finishes the craft now, for a diamond. Returns false if the player has no diamond.
bool hurry(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

// The item that the player gets for a blueprint. Empty for the Rescue Machine and for the first balloon,
// which every player already has.
using CraftedItem = std::variant<std::monostate, Equip, BalloonLevelInfo>;
struct ClaimResult {
    bool isUsedUp = false;
    CraftedItem item{};
};
// Grants the crafted item, unless the blueprint was already claimed. Removes the blueprint from the forge,
// except for kFinalBlueprintId.
ClaimResult claim(const Blueprint& blueprint, ZBRealWorldClocks& clocks);

}  // namespace Forge
