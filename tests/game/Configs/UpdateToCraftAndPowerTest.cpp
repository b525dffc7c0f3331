#include <gtest/gtest.h>

#include "game/Configs/UpdateTables.h"
#include "game/Configs/UpdateToCraftAndPower.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

std::string updatedValues() {
    std::string text;
    const auto add = [&](const ZBDB::Row& row) { text += row.text("line") + "\n"; };
    ZBDB::forEach("SELECT id || ' ' || craft_time AS line FROM blueprint ORDER BY id", {}, add);
    ZBDB::forEach("SELECT id || ' ' || bonus AS line FROM bonuscollectible ORDER BY id", {}, add);
    ZBDB::forEach("SELECT id || ' ' || power || have_modifier AS line FROM equip ORDER BY id", {}, add);
    return text;
}

TEST(UpdateToCraftAndPower, UpdatesOldDataToTheValuesOfANewPlayer) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    ASSERT_TRUE(ZBDB::ensureOpen());
    const std::string newPlayer = updatedValues();

    ZBDB::run("UPDATE blueprint SET craft_time = 1 WHERE id <= 39");
    ZBDB::run("UPDATE bonuscollectible SET bonus = 1 WHERE id IN (3, 8)");
    ZBDB::run("UPDATE equip SET have_modifier = '' WHERE id IN (9, 30)");
    ZBDB::run("UPDATE equip SET power = 1 WHERE id IN (18, 25)");
    EXPECT_TRUE(UpdateToCraftAndPower::updateItems());
    int outdated = 0;
    ZBDB::forEach(
        "SELECT id FROM blueprint WHERE craft_time = 1 UNION ALL "
        "SELECT id FROM equip WHERE id IN (18, 25) AND power = 1 UNION ALL "
        "SELECT id FROM equip WHERE id IN (9, 30) AND have_modifier = '' UNION ALL "
        "SELECT id FROM bonuscollectible WHERE id IN (3, 8) AND bonus = 1",
        {}, [&](auto&) { ++outdated; });
    EXPECT_EQ(outdated, 0);
    UpdateTables::updateFromDefaults();  // as at every start
    EXPECT_EQ(updatedValues(), newPlayer);
    ZBDB::close();
}

}  // namespace
