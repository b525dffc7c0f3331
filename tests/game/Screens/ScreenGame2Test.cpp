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

// A stone, a bat and a blueprint around an empty cell, with rock everywhere else.
constexpr CellCoord kStone{7, 6}, kBat{8, 5}, kBluePrint{9, 6};

class DigScreen : public ScreenTest {
protected:
    DigScreen() {
        GridConfiguration cave = newTestSite(site, kBlock2TypeStone2);
        const auto put = [&](CellCoord coord, BlockType type) { at(cave.blockStates, coord) = {type}; };
        put({8, 6}, kBlock2TypeEmpty);
        put(kStone, kBlock2TypeStone1);
        put(kBat, kBlock2TypeEnemy1);
        put(kBluePrint, kBlock2TypeBluePrint);
        cave.collectionObjects = {{CollectionObject::Type::kBlueprint, kBluePrint, "4"}};
        cave.specialCollectibles.totalBluePrints = 1;
        cave.focusCell = {8, 6};
        site.saveGridConfiguration(cave);
        Scenes::goTo<ScreenGame2>();
        Frame::advanceFor(400);
    }

    static Game2& game() { return static_cast<ScreenGame2*>(Scenes::current())->game(); }
    static int hitPoints(CellCoord coord) { return game().site().getExplorationBlock(coord)->hitPoints(); }
    static Point centerOf(CellCoord coord) {
        return game().grid().field().localToContent(game().grid().field().positionForCoordinates(coord));
    }
    static void kill(CellCoord enemy) {
        while (game().site().getExplorationBlock(enemy)->block) {
            tap(centerOf(enemy));
            Frame::advanceFor(1500);
        }
    }

    // Waits until the pickups are collected. Before, they would receive the taps on the blocks below them.
    static void waitForPickups() { Frame::advanceFor(5000); }

    const DigSiteManager site{1, 1};
};

const Node* findByKind(std::string_view kind, const Node& node) {
    if (node.kind() == kind) return &node;
    if (const auto* group = dynamic_cast<const Group*>(&node))
        for (const auto& child : group->children())
            if (const Node* found = findByKind(kind, *child)) return found;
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

TEST_F(DigScreen, DistinguishesTapsFromHoldsDragsAndPinches) {
    kill(kBat);  // the bat locks the stone
    waitForPickups();
    const Point stone = centerOf(kStone);
    const int initialHitPoints = hitPoints(kStone);
    tap(stone);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 1);

    Touches::press(0, stone);
    Frame::advanceFor(450);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 1);
    Frame::advanceFor(1000);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 2);
    Touches::release(0, stone);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 2) << "releasing a hold must not count as a tap";

    Touches::press(0, stone);
    Touches::move(0, stone + Point{11, 0});
    Touches::move(0, stone);
    Touches::release(0, stone);
    Frame::advanceFor(1000);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 2) << "a drag must not count as a tap";

    Touches::press(0, stone);
    Touches::press(1, stone + Point{40, 0});
    Frame::advanceFor(1000);
    Touches::release(1, stone + Point{40, 0});
    Touches::release(0, stone);
    EXPECT_EQ(hitPoints(kStone), initialHitPoints - 2) << "two fingers move the map";
}

TEST_F(DigScreen, ZoomsByOneStepPerWheelNotch) {
    const MapScrollGroup& grid = game().grid();
    for (const bool forward : {true, false, false, false, true, false, true, true, true}) {
        const double expected = std::min(grid.map().xScale * (forward ? 1.05 : 0.95), 1.0);
        Wheel::turn({240, 160}, forward);
        EXPECT_DOUBLE_EQ(grid.map().xScale, expected);
        Frame::advance();
    }
}

TEST_F(DigScreen, LetsASurvivingEnemyStrikeBackBeforeTheNextHit) {
    const int life = LifeManager::getLife(), initialHitPoints = hitPoints(kBat);
    tap(centerOf(kBat));
    const int remaining = hitPoints(kBat);
    ASSERT_LT(remaining, initialHitPoints);
    Frame::advanceFor(150);
    tap(centerOf(kBat));
    EXPECT_EQ(LifeManager::getLife(), life);
    Frame::advanceFor(1100);
    EXPECT_LT(LifeManager::getLife(), life);
    EXPECT_EQ(hitPoints(kBat), remaining);
    tap(centerOf(kBat));
    EXPECT_LT(hitPoints(kBat), remaining);
}

// If the button worked during a fight, the hero could die while the screen fades out, and wouldn't be
// revived.
TEST_F(DigScreen, IgnoresTheExitButtonDuringAFight) {
    const Point exit =
        static_cast<ScreenGame2*>(Scenes::current())->hud().exitButton().contentBounds().center();
    const int life = LifeManager::getLife();
    Touches::press(1, exit);
    tap(centerOf(kBat));
    Frame::advanceFor(400);
    Touches::release(1, exit);
    Frame::advanceFor(1100);
    ASSERT_TRUE(isAt<ScreenGame2>());
    EXPECT_LT(LifeManager::getLife(), life);
    tap("btExit");
    Frame::advanceFor(400);
    EXPECT_FALSE(isAt<ScreenGame2>());
}

TEST_F(DigScreen, UsesOneHintForADoubleTap) {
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

TEST_F(DigScreen, UsesNoHintIfAFightStartsWhileTheButtonIsHeld) {
    ZBCredits::setCredits(kCreditHints, 1);
    const Subscription hintUse = ZBNotification::listen(kHintUsedNotification, [] { ADD_FAILURE(); });
    const Point hint = Screen::fromBottomRight(28, 84);
    Touches::press(1, hint);
    tap(centerOf(kBat));
    Touches::release(1, hint);
    EXPECT_EQ(ZBCredits::getCredits(kCreditHints), 1);
}

TEST_F(DigScreen, MarksHiddenItemsAfterAHintWithoutBlockingThePlayer) {
    const Callback<int(const Node&)> rings = [&](const Node& node) {
        int count = node.xScale == 20;
        if (const auto* group = dynamic_cast<const Group*>(&node))
            for (const auto& child : group->children()) count += rings(*child);
        return count;
    };
    ZBCredits::setCredits(kCreditHints, 1);
    tap(kCreditHints);
    EXPECT_EQ(rings(game()), 1);
    const int initialHitPoints = hitPoints(kBat);
    tap(centerOf(kBat));
    EXPECT_LT(hitPoints(kBat), initialHitPoints);
    Frame::advanceFor(4800);
    EXPECT_EQ(rings(game()), 1);
    Frame::advanceFor(300);
    EXPECT_EQ(rings(game()), 0);
}

TEST_F(DigScreen, OpensAtTheCellOfTheLastDestroyedBlock) {
    kill(kBat);
    Wheel::turn({240, 160}, false);
    Scenes::goTo<ScreenGame>();
    Frame::advanceFor(400);
    Scenes::goTo<ScreenGame2>();
    Frame::advanceFor(400);
    EXPECT_EQ(game().grid().map().xScale, 1);
    EXPECT_EQ(centerOf(kBat), Screen::geometry().visible.center());
}

TEST_F(DigScreen, UsesNoConsumablesAfterTheHeroHasDied) {
    ZBSettings::write(kSettingLowLifeAlertShown, true);  // suppresses the dialogue about low health
    ZBCredits::setCredits(kCreditPotion, 2);
    ZBCredits::setCredits(kCreditHints, 2);
    LifeManager::removeLife(LifeManager::getLife() - 1);
    const Point potion = Screen::fromBottomRight(28, 184), hint = Screen::fromBottomRight(28, 84);
    Touches::press(1, potion);
    Touches::press(2, hint);
    tap(centerOf(kBat));
    Frame::advanceFor(1200);
    ASSERT_EQ(LifeManager::getLife(), 0);
    Touches::release(1, potion);
    Touches::release(2, hint);
    EXPECT_EQ(ZBCredits::getCredits(kCreditPotion), 2);
    EXPECT_EQ(ZBCredits::getCredits(kCreditHints), 2);
}

// Reads from the log when each sound was started, and adds the silence at the beginning of its file.
TEST_F(DigScreen, PlaysTheSoundsOfAFightInTheOrderOfTheAnimation) {
    Journal::startRecording();
    Journal::takeNotes();
    const int life = LifeManager::getLife();
    tap(centerOf(kBat));
    const auto isHurt = [&] { return LifeManager::getLife() < life; };
    for (int frames = 0; frames < 60 && !isHurt(); ++frames) Frame::advance();
    ASSERT_TRUE(isHurt());
    const double damageTime = Clock::frameTimestamp();

    std::map<double, std::string> soundStarts;  // key: ms when the player hears the sound
    for (const std::string& note : Journal::takeNotes()) {
        std::istringstream words(note);
        double seconds = 0;
        std::string what, file;
        words >> seconds >> what >> file;
        if (what == "sound" && file.find("critical") == std::string::npos)
            soundStarts[seconds * 1000 + silenceBefore(file)] = std::filesystem::path(file).stem();
    }
    ASSERT_FALSE(soundStarts.empty());
    std::string order;
    for (const auto& [time, name] : soundStarts) order += name.substr(0, name.find("_var")) + ' ';
    EXPECT_EQ(order, "snd_ingame_weapon_hit snd_enemy1_damage snd_enemy1_attack snd_player_damage ");
    EXPECT_NEAR(soundStarts.rbegin()->first, damageTime, 40)
        << "the last sound must start when the hero loses life";
}

TEST_F(DigScreen, CollectsPickupsOnExitAndShowsANewBlueprintFirst) {
    kill(kBat);
    waitForPickups();
    tap(centerOf(kBluePrint));
    Frame::advanceFor(100);
    tap("btExit");
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenGame2>());
    EXPECT_TRUE(shows("Craft"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 1);
    pressBack();
    Frame::advanceFor(1000);
    ASSERT_TRUE(isAt<ScreenGame2>()) << "the player has to leave again after closing the popup";
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_FALSE(isAt<ScreenGame2>());
    EXPECT_FALSE(readDigSiteSummary(1, 1).hasHiddenItems());
    EXPECT_EQ(site.getGridConfiguration().focusCell, kBluePrint);
}

TEST_F(DigScreen, CollectsPickupsWhenTheGameIsSuspended) {
    kill(kBat);
    ASSERT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 0);
    Application::emit(Application::Event::kSuspend);
    EXPECT_EQ(ZBCredits::getCredits(kCreditMaterialLeather), 1);
    EXPECT_EQ(site.getGridConfiguration().focusCell, kBat);
}

TEST_F(DigScreen, CollectsACoinEvenIfTheTouchEndsElsewhere) {
    GameGrid2& grid = game().grid();
    Rewards::recordPendingDrops({{kCollectibleTypeCoin, 1}});
    grid.pickups().spawn({.type = kCollectibleTypeCoin}, 1, grid.field().positionForCoordinates({8, 6}));
    Frame::advanceFor(1500);
    const Node* coin = findByKind("pickup", grid);
    ASSERT_TRUE(coin);
    const int coins = ZBCredits::getCredits(kCreditCoins);
    const Point position = coin->contentBounds().center(), map = grid.map().position();
    Touches::press(0, position);
    Touches::move(0, position + Point{0, 15});
    Touches::move(0, position + Point{0, 55});
    Frame::advance();
    EXPECT_EQ(grid.map().position(), map);
    Touches::release(0, position + Point{0, 55});
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), coins + 1);
}

TEST_F(DigScreen, DoesNotHealADeadHeroWithHearts) {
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

TEST_F(DigScreen, LightsABombOnlyByATapOnItsCell) {
    ZBCredits::setCredits(kCreditBomb, 2);
    tap(kCreditBomb);
    const Point middle = centerOf({8, 6}), edge = middle + Point{18, -21};

    Touches::press(0, middle);  // the bomb is dragged away and back again
    Touches::move(0, middle + Point{100, 0});
    Touches::move(0, middle);
    Touches::release(0, middle);
    EXPECT_TRUE(game().hasBombCursor());

    Touches::press(0, middle);  // one finger rests on the bomb while another one moves the map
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
    EXPECT_EQ(hitPoints({8, 8}), 0) << "at the lower end of the blast area";
}

TEST_F(DigScreen, OpensTheForgeAsSoonAsTheLastPopupIsClosed) {
    ExperienceManager::increaseExp(20);  // enough for the next level
    Frame::advanceFor(1500);
    ZBNotification::notify(kGoToWorkshopNotification, WorkshopTab::kForge);
    Frame::advanceFor(1000);
    EXPECT_TRUE(shows("LEVEL UP!"));
    pressBack();
    Frame::advanceFor(1500);
    EXPECT_TRUE(isAt<ScreenWorkshop>());
}

TEST_F(DigScreen, PlacesCancelsAndLightsABomb) {
    ZBCredits::setCredits(kCreditBomb, 2);
    tap(kCreditBomb);
    Frame::advance();
    EXPECT_TRUE(game().hasBombCursor());
    ZBCredits::addCredits(kCreditPotion);  // must not cancel the bomb
    tap(kCreditBomb);
    EXPECT_FALSE(game().hasBombCursor());
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), 2);

    tap(kCreditBomb);
    Journal::startRecording();
    Journal::takeNotes();
    tap(centerOf({8, 6}) + Point{0, 24.2});  // anywhere on the bomb's cell
    EXPECT_FALSE(game().hasBombCursor());
    EXPECT_EQ(ZBCredits::getCredits(kCreditBomb), 1);
    EXPECT_EQ(hitPoints(kStone), 0);
    const auto isRockSound = [](const std::string& note) { return note.find("rock_hard") != note.npos; };
    EXPECT_EQ(std::ranges::count_if(Journal::takeNotes(), isRockSound), 1)
        << "many blocks break, but the sound must play once";
    Frame::advanceFor(3000);
}
