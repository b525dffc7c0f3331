#include "game/Player/DBInfoManager.h"

#include <algorithm>

#include "game/Configs/Collectibles.h"
#include "game/Configs/UpgradableConfig.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/storage/PersistentObjects.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace DBInfoManager {

namespace {

struct WornIds {
    int pick = 0;
    int weapon = 0;
    int armor = 0;
};

struct AttackBonus {
    BlockType block{};
    int bonus = 0;
};

std::vector<std::string_view> collectibleNames() {
    std::vector<std::string_view> names;
    for (const CollectibleInfo& collectible : kCollectibles) names.push_back(collectible.storedName);
    return names;
}

const PersistentObjects<Equip> kEquips("equip", {{"equip_type", &Equip::type, {"kPick", "kWeapon", "kArmor"}},
                                                 {"name", &Equip::name},
                                                 {"description", &Equip::description},
                                                 {"image_name", &Equip::imageName},
                                                 {"have_modifier", &Equip::specialEffect},
                                                 {"power", &Equip::power},
                                                 {"locked", &Equip::locked}});

const PersistentObjects<WornIds> kPlayers("player", {{"pick_id", &WornIds::pick},
                                                     {"weapon_id", &WornIds::weapon},
                                                     {"armor_id", &WornIds::armor}});

const PersistentObjects<AttackBonus> kAttackBonuses("bonusattack", {{"block_id", &AttackBonus::block},
                                                                    {"bonus", &AttackBonus::bonus}});

const PersistentObjects<BlockDrop> kDropBonuses("bonuscollectible",
                                                {{"collectible_id", &BlockDrop::type, collectibleNames()},
                                                 {"amount", &BlockDrop::amount},
                                                 {"bonus", &BlockDrop::weight}});

const PersistentObjects<Blueprint> kBlueprints(
    "blueprint", {{"equip_id", &Blueprint::equipId},
                  {"craft_time", &Blueprint::craftTime},
                  {"min_level", &Blueprint::minLevel},
                  {"product", &Blueprint::product},
                  {"craft_type", &Blueprint::craftType, {"kEquip", "kBalloon", "kRescueMachine"}},
                  {"available", &Blueprint::available}});

const PersistentObjects<RelicGroup> kRelicGroups("relicgroup", {{"name", &RelicGroup::name},
                                                                {"reward_type", &RelicGroup::rewardType},
                                                                {"reward_amount", &RelicGroup::rewardAmount},
                                                                {"completed", &RelicGroup::completed},
                                                                {"claimed", &RelicGroup::claimed}});

const PersistentObjects<Relic> kRelics("relic", {{"relicgroup_id", &Relic::groupId},
                                                 {"name", &Relic::name},
                                                 {"description", &Relic::description},
                                                 {"image_name", &Relic::imageName},
                                                 {"collected", &Relic::collected}});

void setAllEquipsLocked(bool isLocked) {
    const AtomicSave atomicSave;
    for (const Equip& equip : kEquips.find("id NOT IN (1, 13, 26)"))
        kEquips.set(equip.id, &Equip::locked, isLocked);
}

}  // namespace

Player getPlayer() {
    const WornIds worn = kPlayers.find(1).value_or(WornIds{});
    const auto equipOf = [](Equip::Type type, int id) {
        const auto equip = kEquips.find(id);
        // If the saved id is damaged, the hero wears the first item of this type.
        return equip && equip->type == type ? *equip : kEquips.find(&Equip::type, type).at(0);
    };
    return {.pick = equipOf(Equip::Type::kPick, worn.pick),
            .weapon = equipOf(Equip::Type::kWeapon, worn.weapon),
            .armor = equipOf(Equip::Type::kArmor, worn.armor)};
}

void savePlayerEquip(const Equip& equip) {
    switch (equip.type) {
        case Equip::Type::kPick: kPlayers.set(1, &WornIds::pick, equip.id); break;
        case Equip::Type::kWeapon: kPlayers.set(1, &WornIds::weapon, equip.id); break;
        case Equip::Type::kArmor: kPlayers.set(1, &WornIds::armor, equip.id); break;
    }
}

std::vector<Equip> getAllEquips() { return kEquips.find(); }
std::optional<Equip> getEquipById(int id) { return kEquips.find(id); }
void unlockEquip(int id) { kEquips.set(id, &Equip::locked, false); }
void unlockAllEquips() { setAllEquipsLocked(false); }
void lockAllEquips() { setAllEquipsLocked(true); }

DigTool getDigTool(const Equip& equip) {
    DigTool tool{.power = equip.power, .bonusDrops = kDropBonuses.find("equip_id = ?", equip.id)};
    for (const auto& [block, bonus] : kAttackBonuses.find("equip_id = ?", equip.id))
        tool.bonusAttack.emplace(block, bonus);
    return tool;
}

DigEquipment getDigEquipment() {
    const Player player = getPlayer();
    return {.pick = getDigTool(player.pick),
            .weapon = getDigTool(player.weapon),
            .armor = getDigTool(player.armor)};
}

std::optional<Blueprint> getBlueprintById(int id) { return kBlueprints.find(id); }

std::optional<Blueprint> getBlueprintByProduct(std::string_view product) {
    const auto blueprints = kBlueprints.find("product = ?", product);
    return blueprints.empty() ? std::nullopt : std::optional(blueprints.front());
}

std::vector<Blueprint> getAvailableBlueprints() {
    auto blueprints = kBlueprints.find(&Blueprint::available, true);
    // Ignore blueprints whose product doesn't exist in this version of the game. They come from a newer
    // version that the player had installed before. Also ignore blueprints whose item isn't in the database.
    std::erase_if(blueprints, [](const Blueprint& blueprint) {
        return !ZBProducts::getProduct(blueprint.product) ||
               (blueprint.craftType == Blueprint::CraftType::kEquip && !getEquipById(blueprint.equipId));
    });
    return blueprints;
}

void setBlueprintAvailable(int id, bool available) { kBlueprints.set(id, &Blueprint::available, available); }

std::string getBlueprintItemName(const Blueprint& blueprint) {
    switch (blueprint.craftType) {
        case Blueprint::CraftType::kBalloon:
            return balloonUpgradable().levels.at(static_cast<size_t>(blueprint.equipId - 1)).info.title;
        case Blueprint::CraftType::kRescueMachine: return "Rescue Machine";
        case Blueprint::CraftType::kEquip: break;
    }
    const auto equip = getEquipById(blueprint.equipId);
    return equip ? equip->name : "";
}

std::vector<RelicGroup> getAllRelicsGroups() { return kRelicGroups.find(); }

bool haveRelicsToClaim() {
    return std::ranges::any_of(getAllRelicsGroups(),
                               [](const RelicGroup& group) { return group.completed && !group.claimed; });
}

std::vector<Relic> getAllRelicsByGroup(int groupId) { return kRelics.find(&Relic::groupId, groupId); }
std::optional<Relic> getRelicById(int id) { return kRelics.find(id); }

bool setRelicCollected(int id) {
    const auto relic = kRelics.find(id);
    if (!relic) return false;
    const AtomicSave atomicSave;
    kRelics.set(id, &Relic::collected, true);
    const bool completed = std::ranges::all_of(getAllRelicsByGroup(relic->groupId), &Relic::collected);
    kRelicGroups.set(relic->groupId, &RelicGroup::completed, completed);
    return completed;
}

bool setRelicGroupClaimed(int groupId) {
    const auto group = kRelicGroups.find(groupId);
    return group && !group->claimed && kRelicGroups.set(groupId, &RelicGroup::claimed, true);
}

}  // namespace DBInfoManager
