#include "game/balance/World.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "game/Configs/ChestRewardConfig.h"
#include "game/Configs/Collectibles.h"
#include "game/Configs/LibraryConfig.h"
#include "platform/Files.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBDB.h"

namespace {

constexpr int kFirstSites[] = {1, 5, 14, 23, 33, 43};

const Json& layer(const Json& map, std::string_view name) {
    for (const Json& layer : map.at("layers")) {
        if (layer.at("name") == name) return layer;
    }
    throw std::runtime_error(fmt::format("a dig site has no layer {}", name));
}

Site readSite(int continent, int number) {
    const std::string path = fmt::format("assets/DigSitesContinent{}/DigSite{}.json", continent, number);
    const auto text = Files::read(path, Files::Folder::kResources);
    if (!text) throw std::runtime_error(path + " is missing");
    const Json map = Json::parse(*text);

    Site site{.number = number, .continent = continent, .columns = map.at("width")};
    for (int code : layer(map, "blocks").at("data")) site.cells.push_back(static_cast<BlockType>(code));
    for (const Json& object : layer(map, "blockContents").at("objects")) {
        const int column = object.at("x").get<int>() / object.at("width").get<int>();
        const int row = object.at("y").get<int>() / object.at("height").get<int>();
        site.finds.push_back(
            {object.at("type"), object.at("properties").at("content"), row * site.columns + column});
    }
    return site;
}

CollectibleType collectible(const std::string& storedName) {
    return std::ranges::find(kCollectibles, storedName, &CollectibleInfo::storedName)->type;
}

}  // namespace

World::World() {
    Files::setFolder(Files::Folder::kResources, RESOURCES);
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
                                    .power = row.number("power")};
    });
    ZBDB::forEach("SELECT * FROM bonusattack", {}, [&](const ZBDB::Row& row) {
        items.at(row.integer("equip_id")).bonusOn.emplace(row.integer("block_id"), row.integer("bonus"));
    });
    ZBDB::forEach("SELECT * FROM bonuscollectible", {}, [&](const ZBDB::Row& row) {
        items.at(row.integer("equip_id"))
            .bonusDrops.push_back(
                {collectible(row.text("collectible_id")), row.integer("amount"), row.integer("bonus")});
    });
    for (const Site& site : sites) {
        for (const Find& find : site.finds) {
            if (find.type != "blueprint") continue;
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
        if (find.type != "chest") continue;
        const ChestReward& reward = *chestReward(find.content);
        materials[std::string(reward.credit)] += reward.amount;
    }
}

double powerAgainst(BlockType block, const Item& item) {
    const auto bonus = item.bonusOn.find(block);
    return item.power + (bonus == item.bonusOn.end() ? 0 : bonus->second);
}

double hitsFor(BlockType block, const Outfit& outfit) {
    const BlockInfo& info = *blockInfo(block);
    const double power = powerAgainst(block, info.isEnemy() ? *outfit.weapon : *outfit.pick);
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
    const double strike = std::max(1.0, info.attackPower - powerAgainst(block, *outfit.armor));
    return (hitsFor(block, outfit) - 1) * strike * (1 + kChanceOfEnemyCriticalAttack);
}

double dropsOf(BlockType block, CollectibleType type, const Outfit& outfit) {
    double pickups = 0;
    for (const BlockDrop& drop : blockInfo(block)->drops) {
        if (drop.type != type) continue;
        double weight = drop.weight;
        for (const Item* item : {outfit.pick, outfit.weapon, outfit.armor}) {
            for (const BlockDrop& bonus : item->bonusDrops) {
                if (bonus.type == type && bonus.amount == drop.amount) weight += bonus.weight;
            }
        }
        pickups += drop.amount * weight / 100;
    }
    return pickups;
}
