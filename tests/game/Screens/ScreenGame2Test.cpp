#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <sstream>
#include <vector>

#include "game/Configs/SettingKeys.h"
#include "game/Player/DBInfoManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Journal.h"
#include "platform/Sound.h"
#include "platform/Wheel.h"
#include "support/ScreenTest.h"
#include "support/TestSite.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

// A stone, a bat and a blueprint around an open place, with more rock on all sides.
constexpr CellCoord kStone{7, 6}, kBat{8, 5}, kBluePrint{9, 6};

class DigScreen : public ScreenTest {
protected:
    DigScreen() {
        GridConfiguration cave = newTestSite(site, kBlock2TypeStone2);
        const auto put = [&](CellCoord place, BlockType type) { at(cave.blockStates, place) = {type}; };
        put({8, 6}, kBlock2TypeEmpty);
        put(kStone, kBlock2TypeStone1);
        put(kBat, kBlock2TypeEnemy1);
        put(kBluePrint, kBlock2TypeBluePrint);
        cave.collectionObjects = {{CollectionObject::Type::kBlueprint, kBluePrint, "4"}};
        cave.specialCollectibles.totalBluePrints = 1;
        cave.lastCell = {8, 6};
        site.saveGridConfiguration(cave);
        Scenes::goTo<ScreenGame2>();
        Frame::advanceFor(400);
    }

    static Game2& game() { return static_cast<ScreenGame2*>(Scenes::current())->game(); }
    static int hitPoints(CellCoord place) { return game().site().getExplorationBlock(place)->hitPoints(); }
    static Point middleOf(CellCoord place) {
        return game().grid().field().localToContent(game().grid().field().positionForCoordinates(place));
    }
    static void kill(CellCoord enemy) {
        while (game().site().getExplorationBlock(enemy)->block) {
            tap(middleOf(enemy));
            Frame::advanceFor(1500);
        }
    }

    // They take the taps that are meant for the blocks under them.
    static void waitForPickups() { Frame::advanceFor(5000); }

    const DigSiteManager site{1, 1};
};

const Node* firstOf(std::string_view kind, const Node& node) {
    if (node.kind() == kind) return &node;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children())
            if (const Node* found = firstOf(kind, *child)) return found;
    return nullptr;
}

double silenceBefore(const std::string& file) {
    Sound::startInMemory();
    Sound::play(Sound::load(file));
    double silence = 0;
    const auto isSilent = [](float sample) { return std::abs(sample) < 0.02f; };
    while (silence < 1000 && std::ranges::all_of(Sound::render(5), isSilent)) silence += 5;
    Sound::stop();
    return silence;
}

}  // namespace

TEST_F(DigScreen, TellsTapsFromHoldsDragsAndPinches) {
    kill(kBat);  // it holds the stone
    waitForPickups();
    const Point stone = middleOf(kStone);
    const int whole = hitPoints(kStone);
    tap(stone);
    EXPECT_EQ(hitPoints(kStone), whole - 1);

    Touches::press(0, stone);
    Frame::advanceFor(450);
    EXPECT_EQ(hitPoints(kStone), whole - 1);
    Frame::advanceFor(1000);
    EXPECT_EQ(hitPoints(kStone), whole - 2);
    Touches::release(0, stone);
    EXPECT_EQ(hitPoints(kStone), whole - 2) << "the end of a hold is no tap";

    Touches::press(0, stone);
    Touches::move(0, stone + Point{11, 0});
    Touches::move(0, stone);
    Touches::release(0, stone);
    Frame::advanceFor(1000);
    EXPECT_EQ(hitPoints(kStone), whole - 2) << "a drag is no tap";

    Touches::press(0, stone);
    Touches::press(1, stone + Point{40, 0});
    Frame::advanceFor(1000);
    Touches::release(1, stone + Point{40, 0});
    Touches::release(0, stone);
    EXPECT_EQ(hitPoints(kStone), whole - 2) << "two fingers move the map";
}

TEST_F(DigScreen, ZoomsByAStepWithEachNotchOfTheWheel) {
    const MapScrollGroup& grid = game().grid();
    for (const bool forward : {true, false, false, false, true, false, true, true, true}) {
        const double expected = std::min(grid.map().xScale * (forward ? 1.05 : 0.95), 1.0);
        Wheel::turn({240, 160}, forward);
        EXPECT_DOUBLE_EQ(grid.map().xScale, expected);
        Frame::advance();
    }
}

TEST_F(DigScreen, AnEnemyThatSurvivesAnswersBeforeTheNextStrike) {
    const int life = LifeManager::getLife(), whole = hitPoints(kBat);
    tap(middleOf(kBat));
    const int left = hitPoints(kBat);
    ASSERT_LT(left, whole);
    Frame::advanceFor(150);
    tap(middleOf(kBat));
    EXPECT_EQ(LifeManager::getLife(), life);
    Frame::advanceFor(1100);
    EXPECT_LT(LifeManager::getLife(), life);
    EXPECT_EQ(hitPoints(kBat), left);
    tap(middleOf(kBat));
    EXPECT_LT(hitPoints(kBat), left);
}

// He could die on the way out, and then nobody would revive him.
TEST_F(DigScreen, NobodySlipsOutOfAFight) {
    const Point exit =
        static_cast<ScreenGame2*>(Scenes::current())->hud().exitButton().contentBounds().center();
    const int life = LifeManager::getLife();
    Touches::press(1, exit);
    tap(middleOf(kBat));
    Frame::advanceFor(400);
    Touches::release(1, exit);
    Frame::advanceFor(1100);
    ASSERT_TRUE(isAt<ScreenGame2>());
    EXPECT_LT(LifeManager::getLife(), life);
    tap("btExit");
    Frame::advanceFor(400);
    EXPECT_FALSE(isAt<ScreenGame2>());
}

TEST_F(DigScreen, ADoubleTapCostsOneHint) {
    ZBCredits::setCredits(kCreditHints, 3);
    const Point hint = Screen::fromBottomRight(28, 84);
    tap(hint);
    Frame::advanceFor(100);
    tap(hint);
    EXPECT_EQ(ZBCredits::getCredits(kCreditHints), 2);
    Frame::advanceFor(1000);
    tap(hint);
    EXPECT_EQ(ZBCredits::getCredits(kCreditHints), 1);
}

TEST_F(DigScreen, AnEyeMarksTheHiddenWhileThePlayerGoesOn) {
    const Callback<int(const Node&)> rings = [&](const Node& node) {
        int count = node.xScale == 20;
        if (const auto* group = dynamic_cast<const Group*>(&node))
            for (const auto& child : group->children()) count += rings(*child);
        return count;
    };
    ZBCredits::setCredits(kCreditHints, 1);
    tap(kCreditHints);
    EXPECT_EQ(rings(game()), 1);
    const int whole = hitPoints(kBat);
    tap(middleOf(kBat));
    EXPECT_LT(hitPoints(kBat), whole);
    Frame::advanceFor(4800);
    EXPECT_EQ(rings(game()), 1);
    Frame::advanceFor(300);
    EXPECT_EQ(rings(game()), 0);
}

TEST_F(DigScreen, OpensWhereTheLastBlockWasBroken) {
    kill(kBat);
    Wheel::turn({240, 160}, false);
    Scenes::goTo<ScreenGame>();
    Frame::advanceFor(400);
    Scenes::goTo<ScreenGame2>();
    Frame::advanceFor(400);
    EXPECT_EQ(game().grid().map().xScale, 1);
    EXPECT_EQ(middleOf(kBat), Screen::geometry().visible.center());
}

TEST_F(DigScreen, TheDeadUseNothingUp) {
    ZBSettings::write(kSettingLowLifeAlertShown, true);  // nobody interrupts
    ZBCredits::setCredits(kCreditPotion, 2);
    ZBCredits::setCredits(kCreditHints, 2);
    LifeManager::removeLife(LifeManager::getLife() - 1);
    const Point potion = Screen::fromBottomRight(28, 184), hint = Screen::fromBottomRight(28, 84);
    Touches::press(1, potion);
    Touches::press(2, hint);
    tap(middleOf(kBat));
    Frame::advanceFor(1200);
    ASSERT_EQ(LifeManager::getLife(), 0);
    Touches::release(1, potion);
    Touches::release(2, hint);
    EXPECT_EQ(ZBCredits::getCredits(kCreditPotion), 2);
    EXPECT_EQ(ZBCredits::getCredits(kCreditHints), 2);
}

// By the log, and by the silence with which the files begin.
TEST_F(DigScreen, SoundsOfAFightFollowEachOtherAsInThePicture) {
    Journal::startRecording();
    Journal::takeNotes();
    const int life = LifeManager::getLife();
    tap(middleOf(kBat));
    const auto isHurt = [&] { return LifeManager::getLife() < life; };
    for (int frames = 0; frames < 60 && !isHurt(); ++frames) Frame::advance();
    ASSERT_TRUE(isHurt());
    const double bitten = Clock::frameTimestamp();

    std::map<double, std::string> heard;  // by the ms
    for (const std::string& note : Journal::takeNotes()) {
        std::istringstream words(note);
        double seconds = 0;
        std::string what, file;
        words >> seconds >> what >> file;
        if (what == "sound" && file.find("critical") == std::string::npos)
            heard[seconds * 1000 + silenceBefore(file)] = std::filesystem::path(file).stem();
    }
    ASSERT_FALSE(heard.empty());
    std::string order;
    for (const auto& [time, name] : heard) order += name.substr(0, name.find("_var")) + ' ';
    EXPECT_EQ(order, "snd_ingame_weapon_hit snd_enemy1_damage snd_enemy1_attack snd_player_damage ");
    EXPECT_NEAR(heard.rbegin()->first, bitten, 40) << "when the life drops";
}

TEST_F(DigScreen, WhoLeavesTakesEverythingAlongAndSeesHisBlueprintFirst) {
    kill(kBat);
    waitForPickups();
    tap(middleOf(kBluePrint));
    Frame::advanceFor(100);
    tap("btExit");
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenGame2>());
    EXPECT_TRUE(shows("Craft"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 1);
    pressBack();
    Frame::advanceFor(1000);
    ASSERT_TRUE(isAt<ScreenGame2>()) << "he has to ask again";
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_FALSE(isAt<ScreenGame2>());
    EXPECT_FALSE(readDigSiteSummary(1, 1).hasHiddenItems());
    EXPECT_EQ(site.getGridConfiguration().lastCell, kBluePrint);
}

TEST_F(DigScreen, KeepsWhatLiesAboutWhenThePhoneRings) {
    kill(kBat);
    ASSERT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 0);
    Application::emit(Application::Event::kSuspend);
    EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 1);
    EXPECT_EQ(site.getGridConfiguration().lastCell, kBat);
}

TEST_F(DigScreen, ATouchThatBeginsOnACoinTakesItWhereverItEnds) {
    GameGrid2& grid = game().grid();
    Rewards::recordPendingDrops({{kCollectibleTypeCoin, 1}});
    grid.pickups().spawn({.type = kCollectibleTypeCoin}, 1, grid.field().positionForCoordinates({8, 6}));
    Frame::advanceFor(1500);
    const Node* coin = firstOf("pickup", grid);
    ASSERT_TRUE(coin);
    const int coins = ZBCredits::getCredits(kCreditCoins);
    const Point place = coin->contentBounds().center(), map = grid.map().position();
    Touches::press(0, place);
    Touches::move(0, place + Point{0, 15});
    Touches::move(0, place + Point{0, 55});
    Frame::advance();
    EXPECT_EQ(grid.map().position(), map);
    Touches::release(0, place + Point{0, 55});
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), coins + 1);
}

TEST_F(DigScreen, AFallenHeroHealsByNoHeart) {
    LifeManager::removeLife(1);
    for (const Drop& drop :
         Rewards::recordPendingDrops({{kCollectibleTypeHeart, 2}, {kCollectibleTypeExp, 20}}))
        game().grid().pickups().spawn({.type = drop.type}, drop.amount, {300, 300});
    Frame::advanceFor(500);
    LifeManager::removeLife(LifeManager::getLife());
    Frame::advanceFor(500);
    EXPECT_EQ(LifeManager::getLife(), 0);
    EXPECT_EQ(ExperienceManager::getCurrentLevel(), 2);
    Frame::advanceFor(1500);
    EXPECT_FALSE(isAt<ScreenGame2>());
}

TEST_F(DigScreen, ABombIsLitByATapAloneAndWhereItLies) {
    ZBCredits::setCredits(kCreditBomb, 2);
    tap(kCreditBomb);
    const Point middle = middleOf({8, 6}), edge = middle + Point{18, -21};

    Touches::press(0, middle);  // dragged there and back again
    Touches::move(0, middle + Point{100, 0});
    Touches::move(0, middle);
    Touches::release(0, middle);
    EXPECT_TRUE(game().hasBombCursor());

    Touches::press(0, middle);  // a thumb that rests on it while another finger moves the map
    Touches::press(1, middle + Point{120, 0});
    Touches::move(1, middle + Point{125, 0});
    Touches::release(1, middle + Point{125, 0});
    Touches::release(0, middle);
    Frame::advanceFor(500);
    ASSERT_TRUE(game().hasBombCursor());

    tap(kCreditBomb);
    tap(kCreditBomb);
    Touches::press(0, edge);
    Touches::move(0, edge - Point{0, 5});
    Touches::release(0, edge - Point{0, 5});
    EXPECT_FALSE(game().hasBombCursor());
    EXPECT_EQ(hitPoints({8, 8}), 0) << "the lower end of its blast";
}

TEST_F(DigScreen, LeadsToTheForgeAsSoonAsTheLastPopupIsClosed) {
    ExperienceManager::increaseExp(20);  // the next level
    Frame::advanceFor(1500);
    ZBNotification::notify(kGoToWorkshopNotification, WorkshopTab::kForge);
    Frame::advanceFor(1000);
    EXPECT_TRUE(shows("LEVEL UP!"));
    pressBack();
    Frame::advanceFor(1500);
    EXPECT_TRUE(isAt<ScreenWorkshop>());
}

TEST_F(DigScreen, ABombIsPlacedTakenBackAndLit) {
    ZBCredits::setCredits(kCreditBomb, 2);
    tap(kCreditBomb);
    Frame::advance();
    EXPECT_TRUE(game().hasBombCursor());
    ZBCredits::addCredits(kCreditPotion);  // which is no reason to forget the bomb
    tap(kCreditBomb);
    EXPECT_FALSE(game().hasBombCursor());
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), 2);

    tap(kCreditBomb);
    Journal::startRecording();
    Journal::takeNotes();
    tap(middleOf({8, 6}) + Point{0, 24.2});  // anywhere on its square
    EXPECT_FALSE(game().hasBombCursor());
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), 1);
    EXPECT_EQ(hitPoints(kStone), 0);
    const auto isBreaking = [](const std::string& note) { return note.find("rock_hard") != note.npos; };
    EXPECT_EQ(std::ranges::count_if(Journal::takeNotes(), isBreaking), 1) << "a dozen at once would hurt";
    Frame::advanceFor(3000);
}
