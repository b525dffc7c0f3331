#include "game/Configs/UpdateTables.h"

#include "zblibrary/storage/ZBDB.h"

namespace UpdateTables {

namespace {

void updateContent() {
    ZBDB::run("DELETE FROM dialogue");
    ZBDB::run("INSERT INTO dialogue SELECT * FROM defaults.dialogue");
    ZBDB::run("DELETE FROM bonusattack");
    ZBDB::run("INSERT INTO bonusattack SELECT * FROM defaults.bonusattack");
    ZBDB::run("DELETE FROM bonuscollectible");
    ZBDB::run("INSERT INTO bonuscollectible SELECT * FROM defaults.bonuscollectible");

    ZBDB::run(
        "UPDATE equip SET equip_type = new.equip_type, name = new.name, description = new.description, "
        "image_name = new.image_name, have_modifier = new.have_modifier, power = new.power "
        "FROM defaults.equip AS new WHERE new.id = equip.id");
    ZBDB::run(
        "UPDATE blueprint SET equip_id = new.equip_id, craft_time = new.craft_time, "
        "min_level = new.min_level, product = new.product, craft_type = new.craft_type "
        "FROM defaults.blueprint AS new WHERE new.id = blueprint.id");
    ZBDB::run(
        "UPDATE relicgroup SET name = new.name, reward_type = new.reward_type, "
        "reward_amount = new.reward_amount FROM defaults.relicgroup AS new WHERE new.id = relicgroup.id");
    ZBDB::run(
        "UPDATE relic SET relicgroup_id = new.relicgroup_id, name = new.name, "
        "description = new.description, image_name = new.image_name "
        "FROM defaults.relic AS new WHERE new.id = relic.id");

    // Names the columns, because the oldest databases have an additional column in this table.
    ZBDB::run(
        "INSERT OR IGNORE INTO equip (id, equip_type, name, description, image_name, have_modifier, power, "
        "locked) SELECT id, equip_type, name, description, image_name, have_modifier, power, locked "
        "FROM defaults.equip");
    ZBDB::run("INSERT OR IGNORE INTO blueprint SELECT * FROM defaults.blueprint");
    ZBDB::run("INSERT OR IGNORE INTO relicgroup SELECT * FROM defaults.relicgroup");
    ZBDB::run("INSERT OR IGNORE INTO relic SELECT * FROM defaults.relic");

    // After the player has gone back to an older version of the game, the database may contain items whose
    // images don't exist in this version. Show a known image for these items. When the player updates the
    // game again, the newer version restores the right images.
    ZBDB::run(
        "UPDATE equip SET image_name = (SELECT image_name FROM defaults.equip AS known "
        "WHERE known.equip_type = equip.equip_type ORDER BY id) WHERE id NOT IN (SELECT id FROM "
        "defaults.equip)");
    ZBDB::run(
        "UPDATE relic SET image_name = (SELECT image_name FROM defaults.relic ORDER BY id) "
        "WHERE id NOT IN (SELECT id FROM defaults.relic)");
}

// Repairs "true" and "false" values after damage to the database file. A damaged byte changes a letter but
// not the length, so a value with four letters must have been "true".
void repairFlags() {
    ZBDB::run(
        "UPDATE equip SET locked = iif(length(locked) = 4, 'true', 'false') "
        "WHERE locked NOT IN ('true', 'false')");
    ZBDB::run(
        "UPDATE blueprint SET available = iif(length(available) = 4, 'true', 'false') "
        "WHERE available NOT IN ('true', 'false')");
    ZBDB::run(
        "UPDATE relicgroup SET claimed = iif(length(claimed) = 4, 'true', 'false') "
        "WHERE claimed NOT IN ('true', 'false')");
    ZBDB::run(
        "UPDATE relicgroup SET completed = iif(length(completed) = 4, 'true', 'false') "
        "WHERE completed NOT IN ('true', 'false')");
    ZBDB::run(
        "UPDATE relic SET collected = iif(length(collected) = 4, 'true', 'false') "
        "WHERE collected NOT IN ('true', 'false')");
}

}  // namespace

void updateFromDefaults() {
    ZBDB::updateFromDefaultDB([] {
        updateContent();
        repairFlags();
    });
}

}  // namespace UpdateTables
