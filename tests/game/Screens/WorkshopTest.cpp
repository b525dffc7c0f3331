/*
 * Plays through the workshop: crafting in the forge, claiming finished items, collecting relics
 * and buying upgrades. A craft takes its materials at once and runs on the wall clock, which tests
 * move through "now"; the waits in play() move it as well. Clocks are kept in a file, so tests can
 * restart the game, damage that file or go back to a copy of it. Some tests call Forge directly
 * where the screen does not matter.
 */
#include <algorithm>

#include "game/Configs/SettingKeys.h"
#include "game/Forge/Forge.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Widgets/AlertIcon.h"
#include "support/PopupTest.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

class Workshop : public PopupTest {
protected:
    // The back key leads from the workshop to a Table, which lets a test see that the workshop was
    // left.
    void openTab(WorkshopTab tab) {
        Scenes::change([tab] {
            return std::make_unique<ScreenWorkshop>(ScreenWorkshop::Params{
                .backToScreen = [] { return std::make_unique<Table>(); }, .initialTab = tab});
        });
        EXPECT_TRUE(play("wait 600"));
    }

    // Makes a blueprint available, and gives exactly the materials that it needs.
    static void addBlueprintWithMaterials(int blueprint) {
        DBInfoManager::setBlueprintAvailable(blueprint, true);
        // Sets amounts and does not add to them: if two blueprints share a material, the later
        // call decides.
        for (const CreditEntry& material : materials(blueprint))
            ZBCredits::setCredits(material.name, material.quantity);
    }
    static CreditList materials(int blueprint) {
        return *ZBProducts::getProduct(DBInfoManager::getBlueprintById(blueprint)->product)->chargeCredits;
    }
    // True if at least one material is left, so a false result means that the craft took all of
    // them.
    static bool hasMaterials(int blueprint) {
        return std::ranges::any_of(materials(blueprint),
                                   [](auto& each) { return ZBCredits::getCredits(each.name) > 0; });
    }

    static constexpr int kExplorersPick = 2;    // requires level 1 and takes 2 minutes
    static constexpr int kIronPick = 3;         // requires level 2
    static constexpr int kFirstBalloon = 34;    // requires level 1 and takes 5 minutes
    static constexpr int kSuperBalloon = 35;    // the second balloon
    static constexpr int kWinterExplorer = 36;  // the third balloon
    static constexpr int kRescueMachine = 39;
};

TEST_F(Workshop, CraftsInRealTimeEvenWhileTheGameIsClosed) {
    addBlueprintWithMaterials(kExplorersPick);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap craft 2\nwait 200\nexpect 00:01:59 left"));
    EXPECT_FALSE(hasMaterials(kExplorersPick));
    auto clocks = ZBRealWorldClocks::storedClocks();
    // Changes a copy of the stored clocks and writes it back before the restart, so that the game
    // loads the damaged end time. The remaining time must not follow it.
    clocks.begin()->second.endTime += 1e9;  // as if the file was damaged
    ZBTableToFile::write(Json(clocks), ZBRealWorldClocks::kDefaultFile);
    restart();
    // The craft takes 120 seconds. After these 80, fewer than 40 are left, so it is still running;
    // the 40 added below finish it.
    now += 80;
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("wait 100\nexpect hurry 2"));
    // play() returns false, as a running craft has no "craft" button to tap.
    EXPECT_FALSE(play("tap craft 2"));
    now += 40;
    EXPECT_TRUE(play("wait 200\nexpect Finished!\ntap claim 2\nwait 400\nexpect Power: 2"));
    // The claim must do three things: unlock the item, use up the blueprint and remove the clock.
    EXPECT_FALSE(DBInfoManager::getEquipById(2)->locked);
    EXPECT_TRUE(DBInfoManager::getAvailableBlueprints().empty());
    EXPECT_TRUE(ZBRealWorldClocks::storedClocks().empty());
}

TEST_F(Workshop, ShowsAnAlertOnOtherTabsWhenACraftEnds) {
    // The lambda calls itself for the children, so its type must be written out; "auto" does not
    // allow that.
    const Callback<bool(const Node&)> isAlertShown = [&](const Node& node) {
        if (!node.visible) return false;
        const auto* group = dynamic_cast<const Group*>(&node);
        return dynamic_cast<const AlertIcon*>(&node) ||
               (group &&
                std::ranges::any_of(group->children(), [&](auto& child) { return isAlertShown(*child); }));
    };
    addBlueprintWithMaterials(kExplorersPick);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap craft 2\nwait 200\ntap tabShop\nwait 500"));
    EXPECT_FALSE(isAlertShown(Stage::root()));
    // Keeps the state with the craft still running, so that the same craft can end in a second way
    // below.
    const auto copy = copyFiles();
    now += 120;
    EXPECT_TRUE(play("wait 200"));
    EXPECT_TRUE(isAlertShown(Stage::root()));

    restartFrom(copy);  // the alert also appears when the player pays to finish the craft
    // Sets the time back to that of the copy, or the restored craft would already be finished.
    now -= 120;
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap hurry 2\nwait 200\ntap tabShop\nwait 500"));
    EXPECT_TRUE(isAlertShown(Stage::root()));
}

TEST_F(Workshop, RefusesToCraftWithoutTheMaterialsOrTheLevel) {
    addBlueprintWithMaterials(kExplorersPick);
    addBlueprintWithMaterials(kIronPick);
    // Two different obstacles: the first item lacks one material, and the second has all its
    // materials but needs a higher level.
    ZBCredits::setCredits(materials(kExplorersPick)[0].name, 0);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap locked 2\ntap locked 3"));
    EXPECT_TRUE(hasMaterials(kIronPick));
    // A refused tap must neither start a clock nor take materials.
    EXPECT_TRUE(ZBRealWorldClocks::storedClocks().empty());
}

TEST_F(Workshop, FinishesACraftForADiamond) {
    addBlueprintWithMaterials(kExplorersPick);
    // Without a diamond, the tap opens an offer of diamonds and the craft goes on. The wait before
    // the tap is needed because the button takes no taps right after "craft".
    ZBCredits::setCredits(kCreditDiamonds, 0);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(
        play("tap craft 2\nwait 1100\ntap hurry 2\nwait 600\nexpect buy kProductDiamondPack1\nkey back\nwait "
             "700"));
    ZBCredits::setCredits(kCreditDiamonds, 3);
    // About 112 of the 120 seconds have passed, so the craft is not yet in its last second, when
    // the button costs nothing.
    now += 110;
    EXPECT_TRUE(play("tap hurry 2\nexpect claim 2"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), 2);
    // The diamond is exchanged for this credit, which the craft must use up completely.
    EXPECT_EQ(ZBCredits::getCredits(kHurryCredit), 0);
}

// When a craft ends, the "Claim" button replaces the one that costs a diamond. A player who taps a little too
// early must not pay.
TEST_F(Workshop, TakesNoDiamondInTheLastSecondOfACraft) {
    addBlueprintWithMaterials(kExplorersPick);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap craft 2"));
    // 120 - 117 - 1.5 leaves 1.5 seconds, shown as 1. Another 0.7 and 0.2 leave 0.6, shown as 0,
    // and now the tap must be free.
    now += 117;
    EXPECT_TRUE(play("wait 1500\nexpect 00:00:01 left\nexpect finish now"));
    now += 0.7;
    EXPECT_TRUE(play("wait 200\nexpect 00:00:00 left\ntap hurry 2\nwait 1000\nexpect claim 2"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), 2);
}

TEST_F(Workshop, OpensListsAtTheTopEvenIfAClaimableItemIsBelow) {
    ZBRealWorldClocks clocks({.notification = kCraftClocks});
    addBlueprintWithMaterials(kFirstBalloon);
    ASSERT_TRUE(Forge::craft(DBInfoManager::getBlueprintById(kFirstBalloon).value(), clocks));
    // The five minutes that this balloon takes, so it can be claimed when the tab opens.
    now += 300;
    // These blueprints fill the list above the balloon and push it off the screen. The complete
    // relic group does the same job for the relics tab.
    for (int blueprint : {3, 4, 5, 6}) DBInfoManager::setBlueprintAvailable(blueprint, true);
    for (const Relic& relic : DBInfoManager::getAllRelicsByGroup(12))
        DBInfoManager::setRelicCollected(relic.id);

    const auto isOnScreen = [](const char* what) {
        // An item can have a position even when it is scrolled out of view, so finding it is not
        // enough.
        return Screen::geometry().visible.contains(positionOf(what));
    };
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(isOnScreen("locked 3"));
    EXPECT_FALSE(isOnScreen("claim 34"));
    openTab(WorkshopTab::kRelics);
    EXPECT_FALSE(isOnScreen("Claim"));
}

TEST_F(Workshop, IgnoresFinishNowRightAfterATapOnCraft) {
    addBlueprintWithMaterials(kExplorersPick);
    openTab(WorkshopTab::kForge);
    // Remembers the point, because after the first tap another button with another name is in this
    // place.
    const Point button = positionOf("craft 2");
    // The first tap starts the craft. The other nine, within a second, hit "finish now" and must
    // cost no diamond.
    for (int taps = 0; taps < 10; ++taps) {
        tap(button);
        Frame::advanceFor(100);
    }
    EXPECT_TRUE(shows("hurry 2"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), 2);
}

TEST_F(Workshop, RestartsACraftWhenItsClockIsLostOrTheTimeIsSetBack) {
    addBlueprintWithMaterials(kExplorersPick);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("tap craft 2"));
    // The craft would now have more time left than it takes in total, so it starts again with its
    // full two minutes.
    now -= 1e8;
    EXPECT_TRUE(play("wait 200\nexpect 00:01:59 left"));
    restart();
    // The clock is gone but the craft is still marked as begun. Opening the tab must give it a new
    // clock.
    ZBTableToFile::write(Json::object(), ZBRealWorldClocks::kDefaultFile);
    openTab(WorkshopTab::kForge);
    EXPECT_TRUE(play("expect 00:01:59 left"));
}

TEST_F(Workshop, RaisesTheBalloonOncePerBlueprintAndKeepsTheRescueMachine) {
    ZBRealWorldClocks clocks({.notification = kCraftClocks});
    const Blueprint balloon = DBInfoManager::getBlueprintById(kWinterExplorer).value();
    const Blueprint rescue = DBInfoManager::getBlueprintById(kRescueMachine).value();
    addBlueprintWithMaterials(kWinterExplorer);
    addBlueprintWithMaterials(kRescueMachine);
    const ZBUpgradable<BalloonLevelInfo> level(balloonUpgradable());
    EXPECT_TRUE(Forge::claim(balloon, clocks).isUsedUp);
    // A claim raises the balloon by one level, from 1 to 2, even though this blueprint is the
    // third balloon.
    EXPECT_EQ(level.getLevel(), 2);
    EXPECT_EQ(ZBSettings::read<int>(kSettingNewLevelUnlocked), 3);
    // The blueprint is already used up, so the second claim gives the first alternative of the
    // result and leaves the level alone.
    EXPECT_EQ(Forge::claim(balloon, clocks).item.index(), 0U);
    EXPECT_EQ(level.getLevel(), 2);

    // The machine that ends the game stays in the forge, so that the player can see the ending again.
    EXPECT_FALSE(Forge::claim(rescue, clocks).isUsedUp);
    EXPECT_EQ(DBInfoManager::getAvailableBlueprints().size(), 1u);
}

TEST_F(Workshop, RaisesTheBalloonOnceWhenAnOlderDatabaseOffersItsBlueprintAgain) {
    ZBRealWorldClocks clocks({.notification = kCraftClocks});
    const ZBUpgradable<BalloonLevelInfo> level(balloonUpgradable());
    for (int claims = 0; claims < 2; ++claims) {
        // Offers the blueprint again in the second round. That claim still uses it up, but the
        // balloon already has its level.
        addBlueprintWithMaterials(kSuperBalloon);
        EXPECT_TRUE(Forge::claim(DBInfoManager::getBlueprintById(kSuperBalloon).value(), clocks).isUsedUp);
        EXPECT_EQ(level.getLevel(), 2);
    }
}

TEST_F(Workshop, PaysTheRewardOfACollectionOnce) {
    const RelicGroup group = DBInfoManager::getAllRelicsGroups()[0];
    for (const Relic& relic : DBInfoManager::getAllRelicsByGroup(group.id))
        DBInfoManager::setRelicCollected(relic.id);
    // Read before the claim, as the player may already own some of this credit.
    const double before = ZBCredits::getCredits(group.rewardType);
    openTab(WorkshopTab::kRelics);
    EXPECT_TRUE(Screen::geometry().visible.contains(positionOf("Claim")));
    EXPECT_TRUE(play("tap Claim\nexpect Complete!"));
    EXPECT_EQ(ZBCredits::getCredits(group.rewardType), before + group.rewardAmount);
    // Leaving the tab and coming back must not offer the reward again.
    EXPECT_TRUE(play("tap tabEquip\ntap tabRelics\nexpect Complete!"));
    EXPECT_FALSE(play("tap Claim"));
}

TEST_F(Workshop, ShowsASeventhRelicNextToTheClaimButton) {
    // Moves a relic from another group into group 2, which makes it one longer than usual. The tap
    // below must reach this relic and not the button beside it.
    ZBDB::run("UPDATE relic SET relicgroup_id = 2 WHERE image_name = 'letter1'");
    for (const Relic& relic : DBInfoManager::getAllRelicsByGroup(2))
        DBInfoManager::setRelicCollected(relic.id);
    openTab(WorkshopTab::kRelics);
    EXPECT_TRUE(play("expect Claim\ntap letter1\nwait 600\nexpect First Letter"));
}

TEST_F(Workshop, SellsTheNextLevelOfAnUpgrade) {
    const ZBUpgradable<UpgradeLevelInfo> energy(diamondUpgradable(kUpgradableEnergyAmount));
    const double price = energy.getNextLevelPrice(kCreditDiamonds)->front().quantity;
    ZBCredits::setCredits(kCreditDiamonds, price);
    openTab(WorkshopTab::kUpgrades);
    tap("buy kUpgradableEnergyAmount");
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), 0);
    // The price is read again because it now belongs to the level after the one just bought. One
    // diamond less must lead to the offer and change nothing.
    const double notEnough = energy.getNextLevelPrice(kCreditDiamonds)->front().quantity - 1;
    ZBCredits::setCredits(kCreditDiamonds, notEnough);
    EXPECT_TRUE(play("tap buy kUpgradableEnergyAmount\nwait 600\nexpect buy kProductDiamondPack1"));
    EXPECT_EQ(ZBCredits::getCredits(kCreditDiamonds), notEnough);
    EXPECT_EQ(energy.getLevel(), 2);
}

TEST_F(Workshop, OpensAnItemOnATapAndScrollsOnADrag) {
    openTab(WorkshopTab::kEquip);
    // The finger moves by 7 and 6 units, about 9 in all, which is still a tap and opens the item.
    EXPECT_TRUE(
        play("press 0 80 105\nmove 0 73 99\nrelease 0\nwait 600\nexpect Power: 1\nkey back\nwait 300"));
    // 20 units make a drag, so no item may open.
    EXPECT_TRUE(play("press 0 80 105\nmove 0 60 105\nrelease 0\nwait 400"));
    EXPECT_FALSE(play("expect Power: 1"));
    // If the drag had opened an item, this key would close it and not leave the workshop.
    EXPECT_TRUE(play("key back\nwait 500"));
    EXPECT_TRUE(dynamic_cast<Table*>(Scenes::current()));
}

}  // namespace
