#include <gtest/gtest.h>

#include <fstream>

#include "game/World/DigSiteManager.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

namespace {

class DigSiteManagerTest : public testing::Test {
protected:
    DigSiteManagerTest() { Files::setFolder(Files::Folder::kResources, kSourceFolder); }

    TemporaryFolder documents{Files::Folder::kDocuments};
};

TEST_F(DigSiteManagerTest, ReadsTheMapOfASite) {
    const GridConfiguration site = DigSiteManager(1, 1).getGridConfiguration();
    EXPECT_EQ(site.digSiteName, "Cave of Beginnings");
    EXPECT_EQ(site.columns(), 18);
    EXPECT_EQ(site.rows(), 21);
    EXPECT_EQ(site.blockSize, (Size{58.5, 49}));
    EXPECT_EQ(site.lastPlace, (Place{11, 17}));  // as the map says
    ASSERT_EQ(site.collectionObjects.size(), 3);
    EXPECT_EQ(site.collectionObjects[0].type, CollectionObject::Type::kBlueprint);
    EXPECT_EQ(site.collectionObjects[0].place, (Place{14, 5}));
    EXPECT_EQ(site.collectionObjects[0].contentName, "34");

    const Place entrance = *DigSiteManager(2, 5).getGridConfiguration().lastPlace;
    const auto& states = DigSiteManager(2, 5).getGridConfiguration().blockStates;
    EXPECT_EQ(states[static_cast<size_t>(entrance.row - 1)][static_cast<size_t>(entrance.col - 1)].blockType,
              kBlock2TypeEntrance);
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
    EXPECT_EQ(saveFrom(configurationFromMap(edited)), saveFrom(configurationFromMap(written)));
}

TEST_F(DigSiteManagerTest, SavesASiteAsItIs) {
    for (const auto& [continent, number] : {std::pair{1, 1}, {2, 13}, {3, 14}, {4, 30}, {5, 42}}) {
        const DigSiteManager site(continent, number);
        const GridConfiguration before = site.getGridConfiguration();
        site.saveGridConfiguration(before);
        EXPECT_EQ(saveFrom(site.getGridConfiguration()), saveFrom(before)) << "site " << number;
    }
}

TEST_F(DigSiteManagerTest, TellsWhatTheLastVisitHasLeft) {
    const DigSiteManager site(4, 23);
    EXPECT_EQ(site.getSaveFileName(), "save_file_continent_4_site_23.json");
    EXPECT_EQ(site.configurationFilePath(), "DigSitesContinent4.DigSite23");
    GridConfiguration visited = site.getGridConfiguration();
    ASSERT_TRUE(site.hasHiddenItems());

    visited.blockStates[2][3] = {kBlock2TypeStone1, 4};
    visited.specialCollectibles.relicsCollected = visited.specialCollectibles.totalRelics;
    visited.specialCollectibles.bluePrintsCollected = visited.specialCollectibles.totalBluePrints;
    site.saveGridConfiguration(visited);
    EXPECT_FALSE(site.hasHiddenItems());
    EXPECT_EQ(site.getGridConfiguration().blockStates[2][3].currentHP, 4);

    site.clearGridConfiguration();
    EXPECT_EQ(site.getDigSiteInfo().specialCollectiblesCollected, 0);
}

TEST_F(DigSiteManagerTest, StartsADamagedSiteAfreshAndKeepsTheFile) {
    const DigSiteManager site(1, 2);
    Json save = saveFrom(site.getGridConfiguration());
    save["explorationLayerBlockStates"].erase(0);
    std::ofstream(documents.path() / site.getSaveFileName()) << save;

    int reports = 0;
    const Subscription listening = Errors::onUnhandled([&](auto&) { ++reports; });
    EXPECT_EQ(site.getGridConfiguration().rows(), save["dimensions"]["rows"]);
    EXPECT_EQ(reports, 1);
    EXPECT_TRUE(std::filesystem::exists(documents.path() / (site.getSaveFileName() + "-damaged")));
}

TEST_F(DigSiteManagerTest, KnowsAStoneManByHisWords) {
    const DigSiteManager stoneMan(3, 57), other(4, 57);
    EXPECT_TRUE(stoneMan.isSiteStoneMan());
    EXPECT_FALSE(stoneMan.hasHiddenItems());
    ASSERT_FALSE(stoneMan.getStoneManDialogue().empty());
    EXPECT_EQ(stoneMan.getStoneManDialogue()[0].character, "Roveze");
    EXPECT_NE(stoneMan.getStoneManDialogue()[0].dialogue, other.getStoneManDialogue()[0].dialogue);
    EXPECT_THROW(DigSiteManager(1, 43).getGridConfiguration(), std::runtime_error);
}

}  // namespace
