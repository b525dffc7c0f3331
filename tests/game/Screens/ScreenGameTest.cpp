#include "game/Configs/SettingKeys.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Forge/Forge.h"
#include "game/Player/EnergyManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Screens/ScreenGame/Hud.h"
#include "game/Screens/ScreenGame/Ripple.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Screens/ScreenWorkshop/TabEquip.h"
#include "game/Widgets/PlayerStatusHolder.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/GameManager.h"
#include "platform/Wheel.h"
#include "support/ScreenTest.h"
#include "zblibrary/storage/ZBCredits.h"

namespace {

constexpr CellCoord kHouse{14, 16}, kFirstSite{11, 12}, kStoneMan{27, 26};

class ContinentMap : public ScreenTest {
protected:
    ContinentMap() {
        ZBSettings::write(kSettingEnergyForAction, 1);
        ZBCredits::setCredits(kCreditEnergy, 50);
        open();
    }
    static void open() {
        Scenes::goTo<ScreenGame>();
        Frame::advanceFor(1500);
    }
    static Game& game() { return static_cast<ScreenGame*>(Scenes::current())->game(); }
    static Point centerOf(CellCoord cell) {
        return game().grid().field().localToContent(game().grid().field().positionForCoordinates(cell));
    }
    // Waits until the pickups are collected. Before, they would receive the next tap.
    static void waitForPickups() { Frame::advanceFor(8000); }
    static BlockState stateOf(CellCoord cell) { return game().visit().stateAt(cell); }
};

}  // namespace

TEST_F(ContinentMap, ContinuesItsMusicAfterAVisitToADigSite) {
    Scenes::goTo<ScreenGame2>();
    Frame::advanceFor(500);
    Scenes::goTo<ScreenGame>();
    Frame::advanceFor(500);
    double longestPlayed = 0;
    for (int channel = 1; channel <= Sound::kChannels; ++channel)
        longestPlayed = std::max(longestPlayed, Sound::positionOf(channel));
    EXPECT_NEAR(longestPlayed, 2000, 50);
}

TEST_F(ContinentMap, ShowsWiderRipplesForNearerSites) {
    double previousWidth = 1e9;
    for (int distance = 1; distance <= 10; ++distance) {
        auto& ripple = Stage::scenes().add<Ripple>(distance);
        Frame::advanceFor(900);
        const double width = ripple.contentBounds().width;
        EXPECT_LT(width, previousWidth) << distance << " cells";
        previousWidth = width;
        ripple.remove();
    }
}

TEST_F(ContinentMap, FliesToACellOnATapOrHoldButNotOnADragOrPinch) {
    const CellCoord right{kHouse.col + 1, kHouse.row}, below{kHouse.col, kHouse.row + 1},
        left{kHouse.col - 1, kHouse.row};
    tap(centerOf(right));
    Frame::advanceFor(400);
    EXPECT_EQ(stateOf(right), kBlockStateIdle);  // the balloon is still flying
    EXPECT_EQ(EnergyManager::getEnergy(), 50);
    tap(centerOf(below));  // too early: ignored
    Frame::advanceFor(200);
    EXPECT_EQ(stateOf(right), kBlockStateEmpty);
    EXPECT_EQ(EnergyManager::getEnergy(), 49);
    Frame::advanceFor(1000);
    EXPECT_EQ(stateOf(below), kBlockStateIdle);

    waitForPickups();
    Touches::press(0, centerOf(below));
    Frame::advanceFor(1200);
    EXPECT_EQ(stateOf(below), kBlockStateEmpty);
    Touches::release(0, centerOf(below));

    // A drag moves the map and reveals nothing.
    waitForPickups();
    const Point start = centerOf(left);
    Touches::press(0, start);
    for (int offset = 6; offset <= 60; offset += 6) {
        Touches::move(0, start + Point{0, static_cast<double>(offset)});
        Frame::advance();
    }
    Touches::release(0, start + Point{0, 60});
    Frame::advanceFor(1500);
    EXPECT_GT(centerOf(left).y, start.y + 30);

    // A pinch zooms and reveals nothing, even if one of the fingers hardly moves.
    const Point thumb = centerOf(left);
    Touches::press(0, thumb);
    Touches::press(1, {400, 160});
    for (int offset = 0; offset <= 100; offset += 10) {
        Touches::move(0, thumb + Point{offset % 20 / 10.0, 0});
        Touches::move(1, {400.0 - offset, 160});
        Frame::advance();
    }
    EXPECT_LT(game().grid().map().xScale, 0.9);
    Touches::release(1, {300, 160});
    Touches::release(0, thumb);
    Frame::advanceFor(1500);
    EXPECT_EQ(stateOf(left), kBlockStateIdle);
    EXPECT_EQ((EnergyManager::getEnergy() - 48) % kEnergyForItem, 0);  // revealed cells may contain energy
}

TEST_F(ContinentMap, StopsScrollingOnATapWithoutFlying) {
    Touches::press(0, {240, 240});
    for (int offset = 20; offset <= 80; offset += 20) {
        Frame::advance();
        Touches::move(0, {240, 240.0 - offset});
    }
    Touches::release(0, {240, 160});
    Frame::advanceFor(100);
    const double caught = game().grid().map().y;
    tap(Point{240, 160});
    Frame::advanceFor(1500);
    EXPECT_EQ(game().grid().map().y, caught);
    EXPECT_EQ(EnergyManager::getEnergy(), 50);
    tap(Point{240, 160});
    Frame::advanceFor(1500);
    EXPECT_LT(EnergyManager::getEnergy(), 50);
}

TEST_F(ContinentMap, IgnoresTapsOnHudMeters) {
    const auto& meters = static_cast<ScreenGame*>(Scenes::current())->hud().meters();
    for (const Node* plate :
         {static_cast<const Node*>(&meters.coinsHolder), static_cast<const Node*>(&meters.lifeMeter)}) {
        tap(plate->localToContent({-12, 0}));  // beside the number
        Frame::advanceFor(1000);
        EXPECT_EQ(EnergyManager::getEnergy(), 50);
    }
}

TEST_F(ContinentMap, OpensDigSitesAndTheWorkshopAndReturnsFromADigSite) {
    game().performAction(kFirstSite);  // reveals the site
    Frame::advanceFor(7000);           // its coins are collected automatically
    EXPECT_GE(ZBCredits::getCredits(kCreditCoins), 5);
    game().performAction(kFirstSite);
    Frame::advanceFor(700);
    EXPECT_TRUE(shows("Cave of Beginnings"));
    const int energy = EnergyManager::getEnergy();
    tap(Point{100, 250});  // outside of the bubble
    Frame::advanceFor(1500);
    EXPECT_FALSE(shows("Cave of Beginnings"));
    EXPECT_EQ(EnergyManager::getEnergy(), energy - 1);
    waitForPickups();
    game().performAction(kFirstSite);
    Frame::advanceFor(1500);
    tap("Enter");
    Frame::advanceFor(1000);
    ASSERT_TRUE(isAt<ScreenGame2>());
    tap("btExit");
    Frame::advanceFor(1000);
    ASSERT_TRUE(isAt<ScreenGame>());
    EXPECT_EQ(game().visit().balloonCell(), kFirstSite);
    EXPECT_EQ(stateOf(kFirstSite), kBlockStateTarget);

    game().performAction(kHouse);
    Frame::advanceFor(2000);
    EXPECT_TRUE(isAt<ScreenWorkshop>());
}

TEST_F(ContinentMap, ShowsTheDialogueOfAStoneManWithoutFlyingMeanwhile) {
    game().performAction(kStoneMan);  // reveals the stone man
    waitForPickups();
    game().performAction(kStoneMan);
    Frame::advanceFor(2500);
    EXPECT_TRUE(shows("Roveze"));

    const double energy = EnergyManager::getEnergy();
    const Point fog = centerOf({kStoneMan.col + 1, kStoneMan.row});
    for (int taps = 0; taps < 100 && shows("Roveze"); ++taps) {
        tap(fog);
        Frame::advanceFor(140);
    }
    EXPECT_EQ(EnergyManager::getEnergy(), energy) << "a tap during the dialogue must not reach the map";
    tap(fog);
    Frame::advanceFor(2000);
    EXPECT_LT(EnergyManager::getEnergy(), energy);
}

TEST_F(ContinentMap, ZoomsByOneStepPerWheelNotch) {
    const MapScrollGroup& grid = game().grid();
    for (const bool forward : {false, false, false, true, true, false, true, true, true, true}) {
        const double expected = std::min(grid.map().xScale * (forward ? 1.05 : 0.95), 1.0);
        Wheel::turn({240, 160}, forward);
        EXPECT_DOUBLE_EQ(grid.map().xScale, expected);
        Frame::advance();
    }
}

TEST_F(ContinentMap, OffersEnergyWhenThePlayerHasNone) {
    ZBCredits::setCredits(kCreditEnergy, 0);
    tap(centerOf({kHouse.col + 1, kHouse.row}));
    Frame::advanceFor(1000);
    EXPECT_TRUE(shows("Buy"));
}

TEST_F(ContinentMap, CollectsPickupsOnExit) {
    game().performAction(kFirstSite);
    Frame::advanceFor(100);
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 0);
    Scenes::goTo<Scene>();
    Frame::advance();
    EXPECT_GE(ZBCredits::getCredits(kCreditCoins), 5);
}

TEST_F(ContinentMap, SavesUncollectedPickupsWhenTheGameIsSuspended) {
    game().performAction(kFirstSite);
    Frame::advanceFor(100);
    Application::emit(Application::Event::kSuspend);
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), 0) << "the coins are only saved, not collected";
    killAndRestart();
    EXPECT_GE(ZBCredits::getCredits(kCreditCoins), 5);
    open();
    EXPECT_EQ(stateOf(kFirstSite), kBlockStateTarget);
}

TEST_F(ContinentMap, DoesNotRestoreAGameThatWasReset) {
    game().performAction(kFirstSite);
    GameManager::reset();
    const double coins = ZBCredits::getCredits(kCreditCoins);
    EXPECT_GE(coins, 5);
    Frame::advanceFor(8000);  // the old map collects its pickups, but they must not give coins
    EXPECT_EQ(ZBCredits::getCredits(kCreditCoins), coins);
    // First, the old map is still open, and exits after the new one has read the saved data. The second time,
    // the process has restarted, so there is no old map.
    for (const bool isKilled : {false, true}) {
        if (isKilled) killAndRestart();
        open();
        EXPECT_EQ(stateOf(kFirstSite), kBlockStateIdle);
        EXPECT_EQ(game().visit().balloonCell(), kHouse);
    }
}

TEST_F(ContinentMap, PlaysTheWindAgainAfterSoundIsSwitchedOffAndOn) {
    pressBack();
    Frame::advanceFor(1000);
    tap("btSound");
    tap("btSound");
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kSFXBalloonLoop));
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kSFXBalloonLoop));
}

// The dialogue would cover some HUD parts partly, so it hides them. On narrow screens, it also hides the
// buttons next to it.
TEST_F(ContinentMap, HidesHudPartsDuringADialogue) {
    for (const auto& [size, isNarrow] : {std::pair{Size{1136, 640}, false}, {Size{960, 640}, true}}) {
        Screen::setPixelSize(size);
        open();
        const Hud& hud = static_cast<ScreenGame*>(Scenes::current())->hud();
        const auto equipment = std::ranges::find_if(
            hud.children(), [](auto& node) { return dynamic_cast<PlayerStatusHolder*>(node.get()); });
        ASSERT_NE(equipment, hud.children().end());
        const std::vector<const Node*> buttons{&hud.worldButton(), &hud.workshopButton(),
                                               &hud.settingsButton(), equipment->get()};
        ZBNotification::notify(kShowDialoguePopupNotification, {{"Roveze", "Hello."}});
        Frame::advanceFor(2000);
        EXPECT_EQ(hud.levelInfo().alpha, 0);
        for (const Node* button : buttons) EXPECT_EQ(button->alpha, isNarrow ? 0 : 1);
        tap({240, 290});
        Frame::advanceFor(1000);
        EXPECT_EQ(hud.levelInfo().alpha, 1);
        for (const Node* button : buttons) EXPECT_EQ(button->alpha, 1);
    }
}

TEST_F(ContinentMap, AlwaysOpensTheFirstTabOfTheWorkshop) {
    ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kForge);
    Frame::advanceFor(1000);
    ASSERT_TRUE(isAt<ScreenWorkshop>());
    EXPECT_TRUE(dynamic_cast<TabEquip*>(static_cast<ScreenWorkshop*>(Scenes::current())->tab()));
}

TEST_F(ContinentMap, IgnoresTapsWhileTheSettingsSlideAway) {
    pressBack();
    Frame::advanceFor(1000);
    pressBack();
    Frame::advanceFor(200);  // the settings are still sliding down
    tap({240, 250});
    Frame::advanceFor(1500);
    EXPECT_EQ(EnergyManager::getEnergy(), 50);
}

TEST_F(ContinentMap, HandlesATapThatBeganDuringAFlight) {
    const CellCoord first{kHouse.col + 1, kHouse.row}, below{kHouse.col, kHouse.row + 1};
    tap(centerOf(first));
    Frame::advanceFor(300);
    Touches::press(0, centerOf(below));
    Frame::advanceFor(1500);
    EXPECT_EQ(stateOf(below), kBlockStateIdle);
    Touches::release(0, centerOf(below));
    Frame::advanceFor(1000);
    EXPECT_EQ(stateOf(below), kBlockStateEmpty);
}

TEST_F(ContinentMap, ShowsOneBubbleAfterATouchThatBeganDuringTheFlight) {
    const auto cellRightOfSite = [](int distance) {
        return CellCoord{kFirstSite.col + distance, kFirstSite.row};
    };
    game().performAction(kFirstSite);    // reveals the site
    for (const int distance : {0, 1}) {  // first touches the site again, then an empty cell
        waitForPickups();
        game().performAction(cellRightOfSite(distance + 1));  // moves the balloon away
        waitForPickups();
        tap(centerOf(kFirstSite));
        Touches::press(0, centerOf(cellRightOfSite(distance)));
        Frame::advanceFor(3000);
        Touches::release(0, centerOf(cellRightOfSite(distance)));
        Frame::advanceFor(1000);
        EXPECT_EQ(std::ranges::count(game().grid().field().children(), "dig site info",
                                     [](const auto& node) { return node->kind(); }),
                  1)
            << distance;
    }
}

TEST_F(ContinentMap, DoesNotOpenTheWorkshopUnderTheSettings) {
    game().performAction(kFirstSite);
    Frame::advanceFor(1500);
    game().performAction(kHouse);
    pressBack();
    Frame::advanceFor(2000);
    ASSERT_TRUE(Scenes::overlay());
    EXPECT_FALSE(Touches::isMultitouch());
    pressBack();
    Frame::advanceFor(1000);
    EXPECT_TRUE(Touches::isMultitouch());
    EXPECT_EQ(game().visit().balloonCell(), kHouse);
    game().performAction(kHouse);
    Frame::advanceFor(1000);
    EXPECT_TRUE(isAt<ScreenWorkshop>());
}
