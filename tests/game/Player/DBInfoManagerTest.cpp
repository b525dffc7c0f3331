#include <algorithm>

#include "game/Player/DBInfoManager.h"
#include "platform/Application.h"
#include "support/GameServicesTest.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBVersion.h"

namespace {

using DBInfoManagerTest = GameServicesTest;

const Equip& findByName(const std::vector<Equip>& equips, std::string_view name) {
    return *std::ranges::find(equips, name, &Equip::name);
}

TEST_F(DBInfoManagerTest, WearsOneItemOfEachType) {
    const std::vector<Equip> equips = DBInfoManager::getAllEquips();
    DBInfoManager::savePlayerEquip(findByName(equips, "Ice & Fire Pick"));
    DBInfoManager::savePlayerEquip(findByName(equips, "Glacial Blade"));
    const Player player = DBInfoManager::getPlayer();
    EXPECT_EQ(player.pick.name, "Ice & Fire Pick");
    EXPECT_EQ(player.weapon.name, "Glacial Blade");
    EXPECT_EQ(player.armor.id, 26);

    const DigEquipment equipment = DBInfoManager::getDigEquipment();
    EXPECT_EQ(equipment.pick.power, player.pick.power);
    EXPECT_EQ(equipment.pick.bonusAgainst(kBlock2TypeFiregem), 6);
    EXPECT_EQ(equipment.pick.bonusAgainst(kBlock2TypeDirt), 0);
    ASSERT_EQ(equipment.weapon.bonusDrops.size(), 1u);
    EXPECT_EQ(equipment.weapon.bonusDrops[0].type, kCollectibleTypeHeart);
    EXPECT_EQ(equipment.weapon.bonusDrops[0].weight, 5);
}

TEST_F(DBInfoManagerTest, UpdatesTheDialogueOfAnOldDatabase) {
    ZBDB::run("UPDATE dialogue SET dialogue = 'old'");
    ZBSettings::write(kZBVersionNumber, 1);
    restart();
    EXPECT_EQ(ZBDB::run("DELETE FROM dialogue WHERE dialogue = 'old'"), 0);
}

TEST_F(DBInfoManagerTest, RestoresTheStateOfTheLastSuspensionIfDamaged) {
    DBInfoManager::setRelicCollected(1);
    Application::emit(Application::Event::kSuspend);
    stopServices();
    Files::writeAtomically("data.db", Files::Folder::kDocuments, "damaged");
    startServices();
    EXPECT_TRUE(DBInfoManager::getRelicById(1)->collected);
}

TEST_F(DBInfoManagerTest, IgnoresUnknownItemsAndProducts) {
    const size_t count = DBInfoManager::getAllEquips().size();
    for (int blueprint : {3, 4, 5}) DBInfoManager::setBlueprintAvailable(blueprint, true);
    ZBDB::run("UPDATE blueprint SET product = 'kProductOfTomorrow' WHERE id = 5");
    ZBDB::run("UPDATE equip SET equip_type = 'kHat' WHERE id IN (3, 26)");
    ZBDB::run("UPDATE player SET pick_id = -1");
    EXPECT_EQ(DBInfoManager::getAllEquips().size(), count - 2);
    ASSERT_EQ(DBInfoManager::getAvailableBlueprints().size(), 1u);
    EXPECT_EQ(DBInfoManager::getAvailableBlueprints()[0].id, 4);
    EXPECT_EQ(DBInfoManager::getPlayer().pick.name, "Old Pick");
    EXPECT_EQ(DBInfoManager::getPlayer().armor.type, Equip::Type::kArmor);
}

TEST_F(DBInfoManagerTest, LocksAllButTheFirstEquipment) {
    const auto open = [] { return std::ranges::count(DBInfoManager::getAllEquips(), false, &Equip::locked); };
    DBInfoManager::lockAllEquips();
    EXPECT_EQ(open(), 3);
    EXPECT_FALSE(DBInfoManager::getPlayer().armor.locked);
    DBInfoManager::unlockAllEquips();
    EXPECT_EQ(open(), DBInfoManager::getAllEquips().size());
}

TEST_F(DBInfoManagerTest, ReturnsTheItemNameOfABlueprint) {
    for (const auto& [id, name] :
         {std::pair{7, "Ice & Fire Pick"}, {36, "Winter Explorer"}, {39, "Rescue Machine"}})
        EXPECT_EQ(DBInfoManager::getBlueprintItemName(DBInfoManager::getBlueprintById(id).value()), name);
}

TEST_F(DBInfoManagerTest, ListsABlueprintUntilItIsClaimed) {
    EXPECT_TRUE(DBInfoManager::getAvailableBlueprints().empty());
    DBInfoManager::setBlueprintAvailable(7, true);
    DBInfoManager::setBlueprintAvailable(1000, true);
    restart();
    ASSERT_EQ(DBInfoManager::getAvailableBlueprints().size(), 1u);
    EXPECT_EQ(DBInfoManager::getAvailableBlueprints()[0].id, 7);
    DBInfoManager::setBlueprintAvailable(7, false);
    EXPECT_TRUE(DBInfoManager::getAvailableBlueprints().empty());
}

TEST_F(DBInfoManagerTest, CompletesACollectionWithItsLastRelic) {
    const RelicGroup group = DBInfoManager::getAllRelicsGroups().at(1);
    const std::vector<Relic> relics = DBInfoManager::getAllRelicsByGroup(group.id);
    ASSERT_GT(relics.size(), 1u);
    for (const Relic& relic : relics) {
        const bool isLast = relic.id == relics.back().id;
        EXPECT_EQ(DBInfoManager::setRelicCollected(relic.id), isLast);
        EXPECT_EQ(DBInfoManager::getAllRelicsGroups().at(1).completed, isLast);
    }
    EXPECT_FALSE(DBInfoManager::setRelicCollected(1000));
}

TEST_F(DBInfoManagerTest, RestoresTheBackupIfATableOrColumnNameIsDamaged) {
    DBInfoManager::setRelicCollected(1);
    DBInfoManager::setRelicGroupClaimed(1);
    ZBDB::createBackup();
    const auto expectKept = [] {
        restart();
        EXPECT_TRUE(DBInfoManager::getRelicById(1)->collected);
        EXPECT_TRUE(DBInfoManager::getAllRelicsGroups().at(0).claimed);
    };
    ZBDB::run("ALTER TABLE relic RENAME COLUMN collected TO collectee");
    expectKept();
    ZBDB::run("ALTER TABLE relicgroup RENAME COLUMN claimed TO clained");
    expectKept();
    ZBDB::run("ALTER TABLE dialogue RENAME TO dialogua");
    expectKept();
}

}  // namespace
