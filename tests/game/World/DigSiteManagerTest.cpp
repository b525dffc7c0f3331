#include <gtest/gtest.h>

#include <fstream>
#include <functional>

#include "game/World/DigSiteManager.h"
#include "game/World/MapDocument.h"
#include "platform/Dialog.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

namespace {

class DigSiteManagerTest : public testing::Test {
protected:
    DigSiteManagerTest() { Files::setFolder(Files::Folder::kResources, kSourceFolder); }
    ~DigSiteManagerTest() override {
        while (Dialog::current()) Dialog::answer(0);  // otherwise the next test would tap it
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(DigSiteManagerTest, ReadsTheMapOfASite) {
    const GridConfiguration site = DigSiteManager(1, 1).getGridConfiguration();
    EXPECT_EQ(site.digSiteName, "Cave of Beginnings");
    EXPECT_EQ(site.columns(), 18);
    EXPECT_EQ(site.rows(), 21);
    EXPECT_EQ(site.blockSize, (Size{58.5, 49}));
    EXPECT_EQ(site.focusCell, (CellCoord{11, 17}));  // set in the map
    ASSERT_EQ(site.collectionObjects.size(), 3);
    EXPECT_EQ(site.collectionObjects[0].type, CollectionObject::Type::kBlueprint);
    EXPECT_EQ(site.collectionObjects[0].coord, (CellCoord{14, 5}));
    EXPECT_EQ(site.collectionObjects[0].contentName, "34");

    const CellCoord entrance = *DigSiteManager(2, 5).getGridConfiguration().focusCell;
    const auto& states = DigSiteManager(2, 5).getGridConfiguration().blockStates;
    EXPECT_EQ(states[entrance.row - 1][entrance.col - 1].blockType, kBlock2TypeEntrance);

    Json map = readResource("assets/DigSitesContinent2/DigSite5.json");
    map["properties"]["startRow"] = "2";
    EXPECT_EQ(configurationFromMap(map).focusCell, (CellCoord{entrance.col, 2}));

    map["layers"][0]["data"][0] = 99;  // unknown block
    EXPECT_EQ(configurationFromMap(map).blockStates[0][0].blockType, kBlock2TypeEmptyOutside);
}

TEST_F(DigSiteManagerTest, ReadsAMapThatTheEditorHasSaved) {
    std::ifstream file(std::string(kSourceFolder) + "/assets/DigSitesContinent1/DigSite1.json");
    const Json written = Json::parse(file);
    const auto listProperties = [](Json& node) {
        Json list = Json::array();
        for (const auto& [name, value] : node["properties"].items())
            list.push_back({{"name", name}, {"type", "string"}, {"value", value}});
        node["properties"] = list;
    };
    Json edited = written;
    listProperties(edited);
    for (Json& object : edited["layers"][1]["objects"]) listProperties(object);
    EXPECT_EQ(toSaveData(configurationFromMap(edited)), toSaveData(configurationFromMap(written)));
}

TEST_F(DigSiteManagerTest, LoadsASavedSiteUnchanged) {
    for (const auto& [continent, number] : {std::pair{1, 1}, {2, 13}, {3, 14}, {4, 30}, {5, 42}}) {
        const DigSiteManager site(continent, number);
        const GridConfiguration before = site.getGridConfiguration();
        site.saveGridConfiguration(before);
        EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(before)) << "site " << number;
    }
}

TEST_F(DigSiteManagerTest, SummaryMatchesTheLastVisit) {
    const DigSiteManager site(4, 23);
    EXPECT_EQ(site.getSaveFileName(), "save_file_continent_4_site_23.json");
    EXPECT_EQ(site.analyticsName(), "DigSitesContinent4.DigSite23");
    GridConfiguration visited = site.getGridConfiguration();
    ASSERT_TRUE(readDigSiteSummary(4, 23).hasHiddenItems());

    visited.blockStates[2][3] = {kBlock2TypeStone1, 4};
    visited.specialCollectibles.relicsCollected = visited.specialCollectibles.totalRelics;
    visited.specialCollectibles.bluePrintsCollected = visited.specialCollectibles.totalBluePrints;
    site.saveGridConfiguration(visited);
    EXPECT_FALSE(readDigSiteSummary(4, 23).hasHiddenItems());
    EXPECT_EQ(site.getGridConfiguration().blockStates[2][3].currentHP, 4);

    site.clearGridConfiguration();
    EXPECT_EQ(readDigSiteSummary(4, 23).specialCollectiblesCollected, 0);
}

TEST_F(DigSiteManagerTest, KeepsTheSavedSiteIfAnUpdateChangesTheMap) {
    const DigSiteManager site(1, 2);
    for (const bool isLarger : {true, false}) {
        GridConfiguration dug = site.getGridConfiguration();
        auto& states = dug.blockStates;
        if (isLarger)
            states.push_back(states.back());
        else
            for (auto& row : states) row.resize(row.size() - 3);
        states.back().back() = {kBlock2TypeStone1, 4};
        dug.digSiteName = "Its name before the update";
        site.saveGridConfiguration(dug);
        EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(dug));
    }
}

TEST_F(DigSiteManagerTest, RestoresTheLastGoodStateOfADamagedSiteOrStartsAgain) {
    const DigSiteManager site(1, 2);
    const GridConfiguration fresh = site.getGridConfiguration();
    GridConfiguration dug = fresh;
    dug.blockStates[0][0] = {kBlock2TypeEmpty};
    int reports = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { ++reports; });
    const auto damage = [&](auto&& change) {
        site.saveGridConfiguration(dug);
        Json save = toSaveData(dug);
        change(save);
        std::ofstream(documents.path() / site.getSaveFileName()) << save;
        reports = 0;
    };
    const auto shorten = [](Json& save) { save["explorationLayerBlockStates"].erase(0); };
    damage(shorten);
    EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(fresh));
    EXPECT_EQ(reports, 1);
    EXPECT_TRUE(std::filesystem::exists(documents.path() / (site.getSaveFileName() + "-damaged")));

    site.saveGridConfiguration(dug, Files::Durability::kFsync);
    const std::function<void(Json&)> changes[] = {
        [](Json& save) { save["explorationLayerBlockStates"][3][3]["blockType"] = 99; },
        [](Json& save) { save["collectionObjects"][0]["contentName"] = "q"; },
        [](Json& save) { save["collectionObjects"][0]["col"] = save["collectionObjects"][0]["row"] = 1; }};
    for (const auto& change : changes) {
        damage(change);
        EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(dug));
        EXPECT_EQ(reports, 1);
    }

    damage([](Json& save) { save["explorationLayerBlockStates"][0][0]["currentHP"] = 3; });  // an empty cell
    EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(dug));
    EXPECT_EQ(reports, 0);

    site.clearGridConfiguration();
    damage([](Json& save) {
        save["explorationLayerBlockStates"] = Json::array();
        save["dimensions"] = {{"rows", 0}, {"columns", 0}};
    });
    EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(fresh));
    EXPECT_EQ(reports, 1);

    site.clearGridConfiguration();
    damage(shorten);
    EXPECT_EQ(toSaveData(site.getGridConfiguration()), toSaveData(fresh))
        << "the saved state belongs to the game before the reset";
}

TEST_F(DigSiteManagerTest, ReadsTheDialogueOfAStoneMan) {
    const DigSiteSummary stoneMan = readDigSiteSummary(3, 57);
    EXPECT_TRUE(stoneMan.isStoneMan());
    EXPECT_FALSE(stoneMan.hasHiddenItems());
    ASSERT_FALSE(stoneMan.dialogue.empty());
    EXPECT_EQ(stoneMan.dialogue[0].character, "Roveze");
    EXPECT_NE(stoneMan.dialogue[0].dialogue, readDigSiteSummary(4, 57).dialogue[0].dialogue);
    EXPECT_THROW(readDigSiteSummary(1, 43), std::runtime_error);
}

}  // namespace
