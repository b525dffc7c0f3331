#include "game/balance/World.h"

#include <algorithm>
#include <cmath>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/LibraryConfig.h"
#include "game/World/DigSiteManager.h"
#include "platform/Files.h"
#include "support/Folders.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBDB.h"

namespace {

constexpr int kFirstSites[] = {1, 5, 14, 23, 33, 43};

Site readSite(int continent, int number) {
    const GridConfiguration map = DigSiteManager(continent, number).getGridConfiguration();
    Site site{.number = number, .continent = continent, .columns = map.columns()};
    for (const auto& row : map.blockStates) {
        for (const ExplorationBlockState& state : row) site.cells.push_back(state.blockType);
    }
    for (const CollectionObject& object : map.collectionObjects) {
        const int cell = (object.place.row - 1) * site.columns + object.place.col - 1;
        site.finds.push_back({object.type, object.contentName, cell});
    }
    return site;
}

CollectibleType collectible(const std::string& storedName) {
    return std::ranges::find(kCollectibles, storedName, &CollectibleInfo::storedName)->type;
}

}  // namespace

World::World() {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    ZBLibrary::start(libraryConfig());

    for (int continent = 1; continent <= 5; ++continent) {
        for (int number = kFirstSites[continent - 1]; number < kFirstSites[continent]; ++number) {
            sites.push_back(readSite(continent, number));
        }
    }
    ZBDB::forEach("SELECT * FROM equip", {}, [&](const ZBDB::Row& row) {
        items[row.integer("id")] = {.id = row.integer("id"),
                                    .type = row.text("equip_type"),
                                    .name = row.text("name"),
                                    .tool = {.power = row.integer("power")}};
    });
    ZBDB::forEach("SELECT * FROM bonusattack", {}, [&](const ZBDB::Row& row) {
        const auto block = static_cast<BlockType>(row.integer("block_id"));
        items.at(row.integer("equip_id")).tool.bonusAttack.emplace(block, row.integer("bonus"));
    });
    ZBDB::forEach("SELECT * FROM bonuscollectible", {}, [&](const ZBDB::Row& row) {
        items.at(row.integer("equip_id"))
            .tool.bonusDrops.push_back(
                {collectible(row.text("collectible_id")), row.integer("amount"), row.integer("bonus")});
    });
    for (const Site& site : sites) {
        for (const Find& find : site.finds) {
            if (find.type != CollectionObject::Type::kBlueprint) continue;
            ZBDB::forEach("SELECT * FROM blueprint WHERE id = ?", {std::stoi(find.content)},
                          [&](const ZBDB::Row& row) {
                              blueprints.push_back({.id = row.integer("id"),
                                                    .equipId = row.integer("equip_id"),
                                                    .minLevel = row.integer("min_level"),
                                                    .craftType = row.text("craft_type"),
                                                    .site = site.number,
                                                    .continent = site.continent,
                                                    .product = ZBProducts::getProduct(row.text("product"))});
                          });
        }
    }
    ZBDB::forEach("SELECT * FROM relicgroup", {}, [&](const ZBDB::Row& row) {
        const auto relics = ZBDB::select(
            "SELECT id FROM relic WHERE relicgroup_id = ?",
            [](const ZBDB::Row& relic) { return relic.integer("id"); }, row.integer("id"));
        collections.push_back({relics, {row.text("reward_type"), row.number("reward_amount")}});
    });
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
    for (const Find& find : site.finds) {
        if (find.type != CollectionObject::Type::kChest) continue;
        const ChestReward& reward = *chestReward(find.content);
        materials[std::string(reward.credit)] += reward.amount;
    }
}

double hitsFor(BlockType block, const Outfit& outfit) {
    const BlockInfo& info = *blockInfo(block);
    const double power = (info.isEnemy() ? outfit.weapon : outfit.pick)->powerAgainst(block);
    if (!info.isEnemy()) return std::ceil(info.maxHP / power);

    std::vector<double> hits(info.maxHP + 1);  // by what is left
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

double dropsOf(BlockType block, CollectibleType type, const Outfit& outfit) {
    double pickups = 0;
    for (const BlockDrop& drop : blockInfo(block)->drops) {
        if (drop.type != type) continue;
        double weight = drop.weight;
        for (const Item* item : {outfit.pick, outfit.weapon, outfit.armor}) {
            for (const BlockDrop& bonus : item->tool.bonusDrops) {
                if (bonus.type == type && bonus.amount == drop.amount) weight += bonus.weight;
            }
        }
        pickups += drop.amount * weight / 100;
    }
    return pickups;
}
