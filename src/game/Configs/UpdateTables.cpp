#include "game/Configs/UpdateTables.h"

#include "zblibrary/stores/ZBDB.h"

namespace UpdateTables {

namespace {

void update() {
    ZBDB::run("DELETE FROM dialogue");
    ZBDB::run("INSERT INTO dialogue SELECT * FROM defaults.dialogue");
    ZBDB::run("DELETE FROM bonusattack");
    ZBDB::run("INSERT INTO bonusattack SELECT * FROM defaults.bonusattack");
    ZBDB::run("DELETE FROM bonuscollectible");
    ZBDB::run("INSERT INTO bonuscollectible SELECT * FROM defaults.bonuscollectible");

    ZBDB::run(
        "UPDATE equip SET name = new.name, description = new.description, have_modifier = new.have_modifier, "
        "power = new.power FROM defaults.equip AS new WHERE new.id = equip.id");
    ZBDB::run(
        "UPDATE blueprint SET craft_time = new.craft_time, min_level = new.min_level "
        "FROM defaults.blueprint AS new WHERE new.id = blueprint.id");
    ZBDB::run(
        "UPDATE relicgroup SET name = new.name, reward_type = new.reward_type, "
        "reward_amount = new.reward_amount FROM defaults.relicgroup AS new WHERE new.id = relicgroup.id");
    ZBDB::run(
        "UPDATE relic SET name = new.name, description = new.description FROM defaults.relic AS new "
        "WHERE new.id = relic.id");

    // The first players' table has a column more.
    ZBDB::run(
        "INSERT OR IGNORE INTO equip (id, equip_type, name, description, image_name, have_modifier, power, "
        "locked) SELECT id, equip_type, name, description, image_name, have_modifier, power, locked "
        "FROM defaults.equip");
    ZBDB::run("INSERT OR IGNORE INTO blueprint SELECT * FROM defaults.blueprint");
    ZBDB::run("INSERT OR IGNORE INTO relicgroup SELECT * FROM defaults.relicgroup");
    ZBDB::run("INSERT OR IGNORE INTO relic SELECT * FROM defaults.relic");
}

}  // namespace

bool updateFromDefaults() {
    ZBDB::updateFromDefaultDB(update);
    ZBDB::keepCopy();  // or a damaged file would bring the old numbers back
    return true;
}

}  // namespace UpdateTables
