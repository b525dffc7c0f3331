#include "game/balance/World.h"

#include <algorithm>
#include <cmath>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/LibraryConfig.h"
#include "game/World/DigSiteManager.h"
#include "platform/Files.h"
#include "support/Folders.h"
#include "support/Sites.h"
#include "zblibrary/economy/ZBProducts.h"

namespace {

Site readSite(int continent, int number) {
    const GridConfiguration map = DigSiteManager(continent, number).getGridConfiguration();
    Site site{.number = number, .continent = continent, .columns = map.columns()};
    for (const auto& row : map.blockStates) {
        for (const ExplorationBlockState& state : row) site.cells.push_back(state.blockType);
    }
    for (const CollectionObject& object : map.collectionObjects) {
        const int cell = (object.coord.row - 1) * site.columns + object.coord.col - 1;
        site.hiddenObjects.push_back({object.type, object.contentName, cell});
    }
    return site;
}

}  // namespace

World::World() {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    ZBLibrary::start(libraryConfig());

    forEachSite([this](int continent, int number) { sites.push_back(readSite(continent, number)); });
    for (const Equip& equip : DBInfoManager::getAllEquips())
        items[equip.id] = {equip, DBInfoManager::getDigTool(equip)};
    for (const Site& site : sites) {
        for (const HiddenObject& object : site.hiddenObjects) {
            if (object.type != CollectionObject::Type::kBlueprint) continue;
            const auto blueprint = DBInfoManager::getBlueprintById(std::stoi(object.content));
            if (!blueprint) continue;
            const Product* recipe = ZBProducts::getProduct(blueprint->product);
            blueprints.push_back({*blueprint, site.number, site.continent, recipe});
        }
    }
    for (const RelicGroup& group : DBInfoManager::getAllRelicsGroups()) {
        Collection collection{.reward = {group.rewardType, static_cast<double>(group.rewardAmount)}};
        for (const Relic& relic : DBInfoManager::getAllRelicsByGroup(group.id))
            collection.relics.push_back(relic.id);
        collections.push_back(collection);
    }
}

World::~World() { ZBLibrary::stop(); }

std::string_view materialOf(BlockType block) {
    const BlockInfo* info = blockInfo(block);
    return info && !info->drops.empty() ? kCollectibles[info->drops[0].type].credit : "";
}

void addMaterials(const Site& site, Materials& materials) {
    for (BlockType block : site.cells) {
        const std::string_view material = materialOf(block);
        if (!material.empty()) ++materials[std::string(material)];
    }
    for (const HiddenObject& object : site.hiddenObjects) {
        if (object.type != CollectionObject::Type::kChest) continue;
        const ChestReward& reward = *chestReward(object.content);
        materials[std::string(reward.credit)] += reward.amount;
    }
}

double hitsFor(BlockType block, const Outfit& outfit) {
    const BlockInfo& info = *blockInfo(block);
    const double power = (info.isEnemy() ? outfit.weapon : outfit.pick)->powerAgainst(block);
    if (!info.isEnemy()) return std::ceil(info.maxHP / power);

    std::vector<double> hits(info.maxHP + 1);  // index: remaining health
    for (int left = 1; left <= info.maxHP; ++left) {
        const auto after = [&](double damage) { return hits[std::max(0, left - int(damage))]; };
        hits[left] = 1 + kChanceOfPlayerCriticalAttack * after(2 * power) +
                     (1 - kChanceOfPlayerCriticalAttack) * after(power);
    }
    return hits.back();
}

double healthLostTo(BlockType block, const Outfit& outfit) {
    const BlockInfo& info = *blockInfo(block);
    if (!info.isEnemy()) return 0;
    const double strike = std::max(1, info.attackPower - outfit.armor->powerAgainst(block));
    return (hitsFor(block, outfit) - 1) * strike * (1 + kChanceOfEnemyCriticalAttack);
}

std::map<CollectibleType, double> dropsOf(BlockType block, const Outfit& outfit) {
    const DigEquipment equipment{outfit.pick->tool, outfit.weapon->tool, outfit.armor->tool};
    std::map<CollectibleType, double> pickups;
    for (const auto& [type, amounts] : dropChances(*blockInfo(block), equipment)) {
        double sum = 0, weight = 0;
        for (const Weighted& amount : amounts) {
            const double freq = std::max(amount.freq, 0.0);
            sum += amount.number * freq;
            weight += freq;
        }
        pickups[type] = sum / weight;
    }
    return pickups;
}
