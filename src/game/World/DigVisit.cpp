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
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {

void tell(Game2NotificationInfo info) { ZBNotification::announce(kGame2Notification, info); }

bool spend(std::string_view credit) {
    if (!ReviveManager::isHeroAlive()) return false;  // he may have died while a finger held the button
    if (ZBCredits::getCredits(credit) <= 0) return false;
    ZBCredits::removeCredits(credit);
    return true;
}

}  // namespace

DigVisit::DigVisit(DigSiteManager site, Random& random, Callback<double()> clock)
    : digSite_(std::move(site)),
      equipment_(DBInfoManager::getDigEquipment()),
      random_(random),
      grid_({digSite_.getGridConfiguration(), equipment_, random, std::move(clock), Rewards::owe}),
      destruction_(grid_.onDestroyed.add([this](const Destruction& destruction) {
          if (destruction.special) keep(*destruction.special);
      })) {}

Hit DigVisit::performAction(Place place) {
    if (!EnergyManager::canAct()) {
        ZBNotification::announce(kEnergyOfferNotification);
        return {};
    }
    const SavedTogether action;
    const Hit hit = grid_.digBlock(place);
    if (hit) {
        EnergyManager::useEnergy(EnergyManager::costOfAction());
        save(Files::Durability::kProcess);
    }
    return hit;
}

int DigVisit::damageBy(Place enemy) const {
    const ExplorationCell& cell = *grid_.getExplorationBlock(enemy);
    const int armor = equipment_.armor.power + equipment_.armor.bonusAgainst(cell.state.blockType);
    return std::max(1, cell.block->attackPower - armor);
}

DigVisit::Counterstrike DigVisit::drawCounterstrike(Place enemy) {
    const bool isCritical = std::bernoulli_distribution(kChanceOfEnemyCriticalAttack)(random_);
    return {isCritical ? 2 * damageBy(enemy) : damageBy(enemy), isCritical};
}

void DigVisit::keep(const CollectionObject& finding) {
    using enum CollectionObject::Type;
    using enum Game2NotificationInfo::Phase;
    if (finding.type == kChest) {
        if (const ChestReward* reward = chestReward(finding.contentName))
            ZBCredits::addCredits(reward->credit, reward->amount);
        return tell({kChestDestroyed, finding.contentName});
    }
    const int number = std::stoi(finding.contentName);
    LevelSavedInfos& found = ContinentLevelsManager::getLevel().savedInfos;
    const auto statistics = [&](const char* action) {
        ZBAnalytics::sendEventHit("InGame", action, finding.contentName,
                                  ExperienceManager::getCurrentLevel());
    };
    if (finding.type == kRelic) {
        ++found.relicsRevealed;
        DBInfoManager::setRelicCollected(number);
        statistics("relic collected");
    } else {
        ++found.bluePrintsRevealed;
        DBInfoManager::setBlueprintAvailable(number, true);
        ZBNotification::announce(kBlueprintFoundNotification, number);
        statistics("blueprint collected");
    }
    ZBSettings::save();
    tell({kSpecialCollectibleCollected});
}

void DigVisit::explodeBomb(Place place) {
    const SavedTogether action;
    if (!spend(kCreditBomb)) return;
    for (Place hit : grid_.blastArea(place)) grid_.bombBlock(hit);
    save(Files::Durability::kProcess);
    tell({Game2NotificationInfo::Phase::kUsedBomb});
}

void DigVisit::save(Files::Durability durability) const {
    digSite_.saveGridConfiguration(grid_.configuration(), durability);
}

bool DigVisit::useHint() {
    if (!spend(kCreditHints)) return false;
    tell({Game2NotificationInfo::Phase::kUsedHint});
    return true;
}

bool DigVisit::usePotion() {
    const SavedTogether drink;
    if (LifeManager::isLifeMaxed() || !spend(kCreditPotion)) return false;
    LifeManager::addLife(kPotionRecoverAmmount);
    tell({Game2NotificationInfo::Phase::kUsedPotion});
    return true;
}
