#include "game/Forge/Forge.h"

#include <stdexcept>

#include "game/Configs/Credits.h"
#include "game/Configs/SettingKeys.h"
#include "game/Player/ExperienceManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace Forge {

namespace {

constexpr std::string_view kHurry = "kProductHurryCraft";

const Product& productNamed(std::string_view name) {
    if (const Product* product = ZBProducts::getProduct(name)) return *product;
    throw std::logic_error("Forge: missing in the product catalogue: " + std::string(name));
}

void sendEvent(std::string_view action, const Blueprint& blueprint) {
    ZBAnalytics::sendEventHit("InGame", action, std::to_string(blueprint.id),
                              ExperienceManager::getCurrentLevel());
}

BalloonLevelInfo upgradeBalloonTo(int level) {
    ZBUpgradable<BalloonLevelInfo> balloon(balloonUpgradable());
    // After a power failure, the database may be older than the saved balloon level. Then the player can
    // claim a blueprint again, which must not upgrade the balloon again.
    if (balloon.getLevel() < level) balloon.upgrade("kChargeCredits");
    ZBSettings::write(kSettingNewLevelUnlocked, level);
    return *balloon.getLevelInfo();
}

CraftedItem grantItem(const Blueprint& blueprint) {
    if (blueprint.craftType == Blueprint::CraftType::kEquip) {
        DBInfoManager::unlockEquip(blueprint.equipId);
        if (auto equip = DBInfoManager::getEquipById(blueprint.equipId)) return std::move(*equip);
        return {};
    }
    // Every player already has the first balloon: its blueprint only teaches how to forge.
    if (blueprint.craftType == Blueprint::CraftType::kBalloon && blueprint.equipId > 1)
        return upgradeBalloonTo(blueprint.equipId);
    return {};
}

}  // namespace

Status statusOf(const Blueprint& blueprint) {
    const Product& product = productNamed(blueprint.product);
    if (product.alreadyBoughtProduct()) return Status::kCrafting;
    const bool isPossible =
        ExperienceManager::getCurrentLevel() >= blueprint.minLevel && product.canBuyProductWithCredits();
    return isPossible ? Status::kCraftable : Status::kLocked;
}

const CreditList& materialsFor(const Blueprint& blueprint) {
    return productNamed(blueprint.product).chargeCredits.value();
}

const CreditList& priceOfHurry() { return productNamed(kHurry).chargeCredits.value(); }

void repairClocks(ZBRealWorldClocks& clocks) {
    const auto running = ZBRealWorldClocks::storedClocks();
    for (const Blueprint& blueprint : DBInfoManager::getAvailableBlueprints()) {
        if (statusOf(blueprint) != Status::kCrafting) continue;
        const auto found = running.find(blueprint.product);
        if (found == running.end()) {
            clocks.setClock(blueprint.product, blueprint.craftTime * 1000.0);
        } else if (const double start = found->second.startTime, end = start + blueprint.craftTime;
                   found->second.endTime > end + 1) {
            clocks.setAbsoluteClock(blueprint.product, {start, end});  // the saved end time was damaged
        }
    }
}

bool craft(const Blueprint& blueprint, ZBRealWorldClocks& clocks) {
    if (statusOf(blueprint) != Status::kCraftable) return false;
    {
        // Atomic: if the process is killed, the player must not have paid the materials for nothing.
        const AtomicSave atomicSave;
        ZBShop::buy(&productNamed(blueprint.product), ZBShop::Payment::kCredits);
        clocks.setClock(blueprint.product, blueprint.craftTime * 1000.0);
    }
    sendEvent("blueprint crafted", blueprint);
    return true;
}

bool isAlmostReady(const Blueprint& blueprint) {
    const auto clocks = ZBRealWorldClocks::storedClocks();
    const auto clock = clocks.find(blueprint.product);
    return clock != clocks.end() && clock->second.remainingTime() <= 1;
}

bool hurry(const Blueprint& blueprint, ZBRealWorldClocks& clocks) {
    const Product& hurry = productNamed(kHurry);
    if (!hurry.canBuyProductWithCredits()) return false;
    {
        const AtomicSave atomicSave;
        ZBShop::buy(&hurry, ZBShop::Payment::kCredits);
        clocks.setClock(blueprint.product, 0);
        ZBCredits::setCredits(kHurryCredit, 0);
    }
    sendEvent("speed-up forging", blueprint);
    return true;
}

ClaimResult claim(const Blueprint& blueprint, ZBRealWorldClocks& clocks) {
    const auto stored = DBInfoManager::getBlueprintById(blueprint.id);
    if (!stored || !stored->available) return {};
    const AtomicSave atomicSave;
    ClaimResult claimed{.isUsedUp = blueprint.id != kFinalBlueprintId, .item = grantItem(blueprint)};
    if (claimed.isUsedUp) {
        clocks.clearClock(blueprint.product);
        DBInfoManager::setBlueprintAvailable(blueprint.id, false);
    }
    sendEvent("blueprint claimed", blueprint);
    return claimed;
}

}  // namespace Forge
