#include <gtest/gtest.h>

#include "game/Configs/UpdateTables.h"
#include "game/Player/DBInfoManager.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

std::string allContent() {
    std::string text;
    const auto add = [&](const ZBDB::Row& row) { text += row.text("line") + "\n"; };
    ZBDB::forEach("SELECT id || step || char || dialogue AS line FROM dialogue ORDER BY id", {}, add);
    ZBDB::forEach(
        "SELECT id || power || name || description || have_modifier || locked || equip_type || image_name "
        "AS line FROM equip",
        {}, add);
    ZBDB::forEach("SELECT id || ' ' || equip_id || ' ' || block_id || ' ' || bonus AS line FROM bonusattack",
                  {}, add);
    ZBDB::forEach("SELECT id || ' ' || equip_id || ' ' || bonus AS line FROM bonuscollectible", {}, add);
    ZBDB::forEach(
        "SELECT id || ' ' || craft_time || ' ' || min_level || available || equip_id || product || "
        "craft_type AS line FROM blueprint",
        {}, add);
    ZBDB::forEach(
        "SELECT id || name || reward_type || reward_amount || completed || claimed AS line FROM relicgroup",
        {}, add);
    ZBDB::forEach(
        "SELECT id || name || description || collected || relicgroup_id || image_name AS line FROM relic", {},
        add);
    ZBDB::forEach("SELECT pick_id || ' ' || weapon_id || ' ' || armor_id AS line FROM player", {}, add);
    return text;
}

void makeProgress() {
    DBInfoManager::unlockEquip(3);
    DBInfoManager::savePlayerEquip(*DBInfoManager::getEquipById(3));
    DBInfoManager::setBlueprintAvailable(35, true);
    for (int relic : {1, 2, 3, 4, 7}) DBInfoManager::setRelicCollected(relic);
    DBInfoManager::setRelicGroupClaimed(1);
}

class UpdateTablesTest : public testing::Test {
protected:
    UpdateTablesTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        EXPECT_TRUE(ZBDB::ensureOpen());
        makeProgress();
        expected_ = allContent();
    }
    ~UpdateTablesTest() override { ZBDB::close(); }

    void expectUpdateRestoresEverything() const {
        UpdateTables::updateFromDefaults();
        EXPECT_EQ(allContent(), expected_);
    }

private:
    const TemporaryFolder documents_{Files::Folder::kDocuments};
    std::string expected_;
};

TEST_F(UpdateTablesTest, UpdatesTheContentAndKeepsThePlayersState) {
    ZBDB::run("DELETE FROM dialogue WHERE id > 50");
    ZBDB::run("UPDATE dialogue SET dialogue = 'old'");
    ZBDB::run("UPDATE equip SET name = 'old', description = 'old', have_modifier = 'old', power = 0");
    ZBDB::run("UPDATE bonusattack SET bonus = 0");
    ZBDB::run(
        "INSERT INTO bonuscollectible (equip_id, collectible_id, amount, bonus) VALUES (1, 'old', 1, 1)");
    ZBDB::run("UPDATE blueprint SET craft_time = 1, min_level = 1");
    ZBDB::run("UPDATE relicgroup SET name = 'old', reward_type = 'old', reward_amount = 1");
    ZBDB::run("UPDATE relic SET name = 'old', description = 'old'");
    ZBDB::run("ALTER TABLE equip ADD COLUMN credits TEXT");  // as in the oldest databases
    ZBDB::run("DELETE FROM equip WHERE id = 12");            // a pick that older databases don't have
    ZBDB::run("DELETE FROM blueprint WHERE equip_id = 12");
    ZBDB::run("DELETE FROM relicgroup WHERE id = 4");
    ZBDB::run("DELETE FROM relic WHERE relicgroup_id = 4");
    expectUpdateRestoresEverything();
}

// A screen that shows an item without an image can't open.
TEST_F(UpdateTablesTest, UsesAKnownImageForItemsOfANewerVersion) {
    ZBDB::run(
        "INSERT INTO equip (id, equip_type, name, description, image_name, have_modifier, power, locked) "
        "VALUES (90, 'kWeapon', 'Laser', '', 'weapon_laser', '', 30, 'false')");
    UpdateTables::updateFromDefaults();
    const Equip laser = DBInfoManager::getEquipById(90).value();
    EXPECT_EQ(laser.imageName, "weapon_club");
    EXPECT_EQ(laser.name, "Laser");
    EXPECT_FALSE(laser.locked);
}

TEST_F(UpdateTablesTest, RepairsDamagedTexts) {
    ZBDB::run("UPDATE equip SET equip_type = 'kWeapoo', image_name = 'weapon_clup'");
    ZBDB::run("UPDATE equip SET locked = iif(locked = 'true', 'tsue', 'fblse')");
    ZBDB::run("UPDATE blueprint SET equip_id = 99, product = 'kProduct', craft_type = 'kEquit'");
    ZBDB::run("UPDATE blueprint SET available = iif(available = 'true', 'trte', 'falsm')");
    ZBDB::run("UPDATE relicgroup SET completed = iif(completed = 'true', 'drue', 'falce')");
    ZBDB::run("UPDATE relicgroup SET claimed = iif(claimed = 'true', 'drue', 'falce')");
    ZBDB::run("UPDATE relic SET relicgroup_id = 99, image_name = 'meadllion0'");
    ZBDB::run("UPDATE relic SET collected = iif(collected = 'true', 'trua', 'galse')");
    expectUpdateRestoresEverything();
    ZBDB::run("UPDATE blueprint SET available = upper(available)");  // one wrong bit changes the case
    expectUpdateRestoresEverything();
}

}  // namespace
