#include "game/Player/Rewards.h"

#include <fmt/format.h>

#include "game/Player/DBInfoManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace Rewards {

namespace {

constexpr double kMaxPendingAmount = 500;  // of each type; larger amounts are damaged data and aren't paid

// Returns the name under which the wallet counts the uncollected drops of this type.
std::string pendingCredit(CollectibleType type) {
    return fmt::format("owed {}", kCollectibles[type].storedName);
}

void pay(CollectibleType type, int amount) {
    switch (type) {
        case kCollectibleTypeEnergy: return EnergyManager::addEnergy(amount * kEnergyForItem);
        case kCollectibleTypeHeart:
            if (ReviveManager::isHeroAlive()) LifeManager::addLife(amount * kLifeForItem);
            return;
        case kCollectibleTypeExp: return ExperienceManager::increaseExp(amount * kExperienceForItem);
        case kCollectibleTypeCoin: ZBCredits::addCredits(kCreditCoins, amount * kCoinForItem); return;
        default:
            if (const auto credit = kCollectibles[type].credit; !credit.empty())
                ZBCredits::addCredits(credit, amount);
    }
}

}  // namespace

void payPendingDrops() {
    const AtomicSave atomicSave;
    for (const CollectibleInfo& info : kCollectibles) {
        const double amount = ZBCredits::getCredits(pendingCredit(info.type));
        if (amount <= 0) continue;
        ZBCredits::setCredits(pendingCredit(info.type), 0);
        if (amount <= kMaxPendingAmount) pay(info.type, static_cast<int>(amount));
    }
}

std::vector<Drop> recordPendingDrops(std::vector<Drop> drops) {
    const AtomicSave atomicSave;
    if (LifeManager::isLifeMaxed())
        std::erase_if(drops, [](const Drop& drop) { return drop.type == kCollectibleTypeHeart; });
    for (const Drop& drop : drops) ZBCredits::addCredits(pendingCredit(drop.type), drop.amount);
    return drops;
}

void grant(const PickupItem& item) {
    if (item.blueprintId != 0 || !item.relicFrame.empty()) return;
    // `payPendingDrops` may already have paid this pickup. Don't pay it twice.
    if (ZBCredits::getCredits(pendingCredit(item.type)) <= 0) return;
    const AtomicSave atomicSave;
    ZBCredits::removeCredits(pendingCredit(item.type));
    pay(item.type, 1);
}

void claim(const RelicGroup& collection) {
    const AtomicSave atomicSave;
    if (DBInfoManager::setRelicGroupClaimed(collection.id))
        ZBCredits::addCredits(collection.rewardType, collection.rewardAmount);
}

}  // namespace Rewards
