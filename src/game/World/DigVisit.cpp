#include "game/World/DigVisit.h"

#include <algorithm>
#include <utility>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Player/DBInfoManager.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Player/Rewards.h"
#include "game/World/ContinentLevelsManager.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

void notify(Game2NotificationInfo info) { ZBNotification::announce(kGame2Notification, info); }

bool spend(std::string_view credit) {
    if (!ReviveManager::isHeroAlive()) return false;  // the hero may have died while the button was pressed
    if (ZBCredits::getCredits(credit) <= 0) return false;
    ZBCredits::removeCredits(credit);
    return true;
}

}  // namespace

DigVisit::DigVisit(DigSiteManager site, Random& random, Callback<double()> clock)
    : digSite_(std::move(site)),
      equipment_(DBInfoManager::getDigEquipment()),
      random_(random),
      grid_({digSite_.getGridConfiguration(), equipment_, random, std::move(clock),
             Rewards::recordPendingDrops}),
      destructionSubscription_(grid_.onDestroyed.add([this](const Destruction& destruction) {
          if (destruction.foundObject) collectFoundObject(*destruction.foundObject);
      })) {}

Hit DigVisit::performAction(CellCoord coord) {
    if (!EnergyManager::canAct()) {
        ZBNotification::announce(kEnergyOfferNotification);
        return {};
    }
    const AtomicSave atomicSave;
    const Hit hit = grid_.digBlock(coord);
    if (hit) {
        EnergyManager::useEnergy(EnergyManager::costOfAction());
        save(Files::Durability::kStartSync);
    }
    return hit;
}

int DigVisit::damageBy(CellCoord enemy) const {
    const ExplorationCell& cell = *grid_.getExplorationBlock(enemy);
    const int armor = equipment_.armor.power + equipment_.armor.bonusAgainst(cell.state.blockType);
    return std::max(1, cell.block->attackPower - armor);
}

DigVisit::Counterstrike DigVisit::rollCounterstrike(CellCoord enemy) {
    const bool isCritical = std::bernoulli_distribution(kChanceOfEnemyCriticalAttack)(random_);
    return {isCritical ? 2 * damageBy(enemy) : damageBy(enemy), isCritical};
}

void DigVisit::collectFoundObject(const CollectionObject& object) {
    using enum CollectionObject::Type;
    using enum Game2NotificationInfo::Phase;
    if (object.type == kChest) {
        if (const ChestReward* reward = chestReward(object.contentName))
            ZBCredits::addCredits(reward->credit, reward->amount);
        return notify({kChestDestroyed, object.contentName});
    }
    const int number = std::stoi(object.contentName);
    const ContinentLevel& level = *ContinentLevelsManager::getLevel().level;
    LevelSavedInfos& found = ContinentLevelsManager::getLevel().savedInfos;
    const auto sendEvent = [&](const char* action) {
        ZBAnalytics::sendEventHit("InGame", action, object.contentName, ExperienceManager::getCurrentLevel());
    };
    if (object.type == kRelic) {
        found.relicsRevealed = std::min(found.relicsRevealed + 1, level.totalRelics);
        DBInfoManager::setRelicCollected(number);
        sendEvent("relic collected");
    } else {
        found.bluePrintsRevealed = std::min(found.bluePrintsRevealed + 1, level.totalBluePrints);
        DBInfoManager::setBlueprintAvailable(number, true);
        ZBNotification::announce(kBlueprintFoundNotification, number);
        sendEvent("blueprint collected");
    }
    ZBSettings::save();
    notify({kSpecialCollectibleCollected});
}

void DigVisit::explodeBomb(CellCoord coord) {
    const AtomicSave atomicSave;
    if (!spend(kCreditBomb)) return;
    for (CellCoord hit : grid_.blastArea(coord)) grid_.bombBlock(hit);
    save(Files::Durability::kStartSync);
    notify({Game2NotificationInfo::Phase::kUsedBomb});
}

void DigVisit::save(Files::Durability durability) const {
    digSite_.saveGridConfiguration(grid_.configuration(), durability);
}

bool DigVisit::useHint() {
    if (!spend(kCreditHints)) return false;
    notify({Game2NotificationInfo::Phase::kUsedHint});
    return true;
}

bool DigVisit::usePotion() {
    const AtomicSave atomicSave;
    if (LifeManager::isLifeMaxed() || !spend(kCreditPotion)) return false;
    LifeManager::addLife(kPotionRecoverAmmount);
    notify({Game2NotificationInfo::Phase::kUsedPotion});
    return true;
}
