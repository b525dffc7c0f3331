#include <gtest/gtest.h>

#include "support/StorageTest.h"
#include "zblibrary/progress/ZBGameLevelsManager.h"

namespace {

struct Continent {
    std::string name;
    bool locked = false;
};
const std::vector<Continent> kContinents{{"Ismia"}, {"Gitsis", true}, {"Kryos", true}};

struct Progress {
    int relics = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Progress, relics)

using Continents = ZBGameLevelsManager<Continent, Progress>;

class ZBGameLevelsManagerTest : public StorageTest {
protected:
    const Continents::Params params{.levels = kContinents};
};

TEST_F(ZBGameLevelsManagerTest, StartsWithTheSavedInfosOfALevel) {
    struct Cave {
        std::string name;
        bool locked = false;
        Progress savedInfos{};
    };
    const std::vector<Cave> caves{{"first"}, {.name = "second", .savedInfos = {3}}};
    ZBGameLevelsManager<Cave, Progress> levels({.key = "caves", .levels = caves});
    EXPECT_EQ(levels.getLevelForIndex(2)->savedInfos.relics, 3);
    levels.getLevelForIndex(2)->savedInfos.relics = 4;
    ZBSettings::save();
    restart();
    ZBGameLevelsManager<Cave, Progress> later({.key = "caves", .levels = {{"first"}, {"second"}}});
    EXPECT_EQ(later.getLevelForName("second")->savedInfos.relics, 4);
}

TEST_F(ZBGameLevelsManagerTest, EntersLockedLevelsOnlyWithUnlock) {
    Continents continents(params);
    EXPECT_FALSE(continents.goToPreviousLevel());
    EXPECT_FALSE(continents.goToNextLevel());
    EXPECT_EQ(continents.getLevel()->level->name, "Ismia");
    EXPECT_TRUE(continents.goToNextLevel(true));
    EXPECT_TRUE(continents.goToPreviousLevel());
    EXPECT_TRUE(continents.goToNextLevel());
    continents.setLevel("Kryos");
    EXPECT_TRUE(continents.getLevel()->locked);
    EXPECT_FALSE(continents.goToNextLevel(true));
    continents.setLevel(9);
    EXPECT_EQ(continents.getLevel(), nullptr);
    EXPECT_THROW(continents.setLevel("Atlantis"), std::logic_error);
}

TEST_F(ZBGameLevelsManagerTest, SavesChangedInfosWhenAnySettingIsSaved) {
    {
        Continents continents(params);
        continents.goToNextLevel(true);
        continents.getLevel()->savedInfos.relics = 5;
        ZBSettings::write("anything", 1);
    }
    restart();
    {
        Continents continents(params);
        EXPECT_EQ(continents.getLevel()->index, 2);
        EXPECT_EQ(continents.getLevel()->savedInfos.relics, 5);
        EXPECT_FALSE(continents.getLevel()->locked);  // from the saved data, not from `kContinents`
        continents.reset();
    }
    restart();
    Continents continents(params);
    EXPECT_EQ(continents.getLevel()->index, 1);
    EXPECT_EQ(continents.getLevelForName("Gitsis")->savedInfos.relics, 0);
    EXPECT_TRUE(continents.getLevelForName("Gitsis")->locked);
}

TEST_F(ZBGameLevelsManagerTest, ResetsOnlyDamagedValues) {
    ZBSettings::write("ZBGameLevelsManager", Json::parse(R"({"currentLevel": 2,
                        "levels": [{"relics": "many"}, {"relics": 3}, {"relics": [], "locked": false}, 7]})"));
    Continents continents(params);
    EXPECT_EQ(continents.getLevelForIndex(1)->savedInfos.relics, 0);
    EXPECT_EQ(continents.getLevel()->savedInfos.relics, 3);
    EXPECT_FALSE(continents.getLevelForIndex(3)->locked);
}

TEST_F(ZBGameLevelsManagerTest, KeepsSavedLevelsThatThisBuildLacks) {
    {
        Continents continents(params);
        continents.getLevelForIndex(3)->savedInfos.relics = 5;
        ZBSettings::save();
    }
    const std::vector<Continent> fewer{{"Ismia"}, {"Gitsis", true}};
    Continents({.levels = fewer}).setLevel(1);
    restart();
    EXPECT_EQ(Continents(params).getLevelForIndex(3)->savedInfos.relics, 5);
}

}  // namespace
