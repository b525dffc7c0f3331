#include "game/Player/DBInfoManager.h"

#include <algorithm>
#include <stdexcept>
#include <type_traits>

#include "game/Configs/Collectibles.h"
#include "game/Configs/UpgradableConfig.h"
#include "platform/Errors.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBDB.h"

namespace DBInfoManager {

namespace {

// As the database spells them, in the order of their enums.
constexpr std::string_view kEquipTypes[] = {"kPick", "kWeapon", "kArmor"};
constexpr std::string_view kCraftTypes[] = {"kEquip", "kBalloon", "kRescueMachine"};

template <class Enum, size_t count>
Enum parse(const std::string_view (&names)[count], const std::string& text) {
    const auto found = std::ranges::find(names, text);
    if (found == std::end(names)) throw std::runtime_error("DBInfoManager: unknown type " + text);
    return static_cast<Enum>(found - names);
}

Equip toEquip(const ZBDB::Row& row) {
    return {.id = row.integer("id"),
            .type = parse<Equip::Type>(kEquipTypes, row.text("equip_type")),
            .name = row.text("name"),
            .description = row.text("description"),
            .imageName = row.text("image_name"),
            .haveModifier = row.text("have_modifier"),
            .power = row.integer("power"),
            .locked = row.flag("locked")};
}

Blueprint toBlueprint(const ZBDB::Row& row) {
    return {.id = row.integer("id"),
            .equipId = row.integer("equip_id"),
            .craftTime = row.integer("craft_time"),
            .minLevel = row.integer("min_level"),
            .product = row.text("product"),
            .craftType = parse<Blueprint::CraftType>(kCraftTypes, row.text("craft_type")),
            .available = row.flag("available")};
}

RelicGroup toRelicGroup(const ZBDB::Row& row) {
    return {.id = row.integer("id"),
            .name = row.text("name"),
            .rewardType = row.text("reward_type"),
            .rewardAmount = row.integer("reward_amount"),
            .completed = row.flag("completed"),
            .claimed = row.flag("claimed")};
}

Relic toRelic(const ZBDB::Row& row) {
    return {.id = row.integer("id"),
            .groupId = row.integer("relicgroup_id"),
            .name = row.text("name"),
            .description = row.text("description"),
            .imageName = row.text("image_name"),
            .collected = row.flag("collected")};
}

// A row that this build doesn't know is reported and left out.
template <class Read, class... Values>
auto readRows(ZBDB::Sql sql, Read&& read, const Values&... values) {
    std::vector<std::invoke_result_t<Read, const ZBDB::Row&>> results;
    ZBDB::forEach(sql, {ZBDB::Value(values)...},
                  [&](const ZBDB::Row& row) { Errors::protect([&] { results.push_back(read(row)); }); });
    return results;
}

template <class T>
std::optional<T> first(std::vector<T> rows) {
    if (rows.empty()) return std::nullopt;
    return std::move(rows.front());
}

void setAllEquipsLocked(bool isLocked) {
    ZBDB::run("UPDATE equip SET locked = ? WHERE id NOT IN (1, 13, 26)", isLocked);
}

}  // namespace

Player getPlayer() {
    const auto worn = readRows(
        "SELECT equip.* FROM equip JOIN player ON equip.id IN (pick_id, weapon_id, armor_id) "
        "WHERE player.id = 1 ORDER BY equip.id",
        toEquip);
    const auto all = getAllEquips();
    const auto wornOf = [&](Equip::Type type) {
        // With a damaged record the hero begins again with the first of a kind.
        for (const auto* equips : {&worn, &all})
            if (const auto found = std::ranges::find(*equips, type, &Equip::type); found != equips->end())
                return *found;
        throw std::runtime_error("DBInfoManager: the player lacks equipment");
    };
    return {.pick = wornOf(Equip::Type::kPick),
            .weapon = wornOf(Equip::Type::kWeapon),
            .armor = wornOf(Equip::Type::kArmor)};
}

void savePlayerEquip(const Equip& equip) {
    switch (equip.type) {
        case Equip::Type::kPick: ZBDB::run("UPDATE player SET pick_id = ? WHERE id = 1", equip.id); break;
        case Equip::Type::kWeapon: ZBDB::run("UPDATE player SET weapon_id = ? WHERE id = 1", equip.id); break;
        case Equip::Type::kArmor: ZBDB::run("UPDATE player SET armor_id = ? WHERE id = 1", equip.id); break;
    }
}

std::vector<Equip> getAllEquips() { return readRows("SELECT * FROM equip ORDER BY id", toEquip); }

std::optional<Equip> getEquipById(int id) {
    return first(readRows("SELECT * FROM equip WHERE id = ?", toEquip, id));
}

void unlockEquip(int id) { ZBDB::run("UPDATE equip SET locked = ? WHERE id = ?", false, id); }
void unlockAllEquips() { setAllEquipsLocked(false); }
void lockAllEquips() { setAllEquipsLocked(true); }

DigTool getDigTool(const Equip& equip) {
    DigTool tool{.power = equip.power};
    ZBDB::forEach(
        "SELECT * FROM bonusattack WHERE equip_id = ? ORDER BY id", {equip.id}, [&](const ZBDB::Row& row) {
            tool.bonusAttack.emplace(static_cast<BlockType>(row.integer("block_id")), row.integer("bonus"));
        });
    ZBDB::forEach(
        "SELECT * FROM bonuscollectible WHERE equip_id = ? ORDER BY id", {equip.id},
        [&](const ZBDB::Row& row) {
            const auto kind =
                std::ranges::find(kCollectibles, row.text("collectible_id"), &CollectibleInfo::storedName);
            if (kind == std::end(kCollectibles)) return;
            tool.bonusDrops.push_back(
                {.type = kind->type, .amount = row.integer("amount"), .weight = row.integer("bonus")});
        });
    return tool;
}

DigEquipment getDigEquipment() {
    const Player player = getPlayer();
    return {.pick = getDigTool(player.pick),
            .weapon = getDigTool(player.weapon),
            .armor = getDigTool(player.armor)};
}

std::optional<Blueprint> getBlueprintById(int id) {
    return first(readRows("SELECT * FROM blueprint WHERE id = ?", toBlueprint, id));
}

std::optional<Blueprint> getBlueprintByProduct(std::string_view product) {
    return first(readRows("SELECT * FROM blueprint WHERE product = ? ORDER BY id", toBlueprint, product));
}

std::vector<Blueprint> getAvailableBlueprints() {
    auto blueprints = readRows("SELECT * FROM blueprint WHERE available = ? ORDER BY id", toBlueprint, true);
    // A newer version may know more of them.
    std::erase_if(blueprints, [](const Blueprint& blueprint) {
        return !ZBProducts::getProduct(blueprint.product) ||
               (blueprint.craftType == Blueprint::CraftType::kEquip && !getEquipById(blueprint.equipId));
    });
    return blueprints;
}

void setBlueprintAvailable(int id, bool available) {
    ZBDB::run("UPDATE blueprint SET available = ? WHERE id = ?", available, id);
}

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

std::vector<RelicGroup> getAllRelicsGroups() {
    return readRows("SELECT * FROM relicgroup ORDER BY id", toRelicGroup);
}

bool haveRelicsToClaim() {
    return std::ranges::any_of(getAllRelicsGroups(),
                               [](const RelicGroup& group) { return group.completed && !group.claimed; });
}

std::vector<Relic> getAllRelicsByGroup(int groupId) {
    return readRows("SELECT * FROM relic WHERE relicgroup_id = ? ORDER BY id", toRelic, groupId);
}

std::optional<Relic> getRelicById(int id) {
    return first(readRows("SELECT * FROM relic WHERE id = ?", toRelic, id));
}

bool setRelicCollected(int id) {
    const auto relic = getRelicById(id);
    if (!relic) return false;
    ZBDB::run("UPDATE relic SET collected = ? WHERE id = ?", true, id);
    const bool completed = std::ranges::all_of(getAllRelicsByGroup(relic->groupId), &Relic::collected);
    ZBDB::run("UPDATE relicgroup SET completed = ? WHERE id = ?", completed, relic->groupId);
    return completed;
}

bool setRelicGroupClaimed(int groupId) {
    return ZBDB::run("UPDATE relicgroup SET claimed = ? WHERE id = ? AND lower(claimed) IS NOT 'true'", true,
                     groupId) > 0;
}

}  // namespace DBInfoManager
