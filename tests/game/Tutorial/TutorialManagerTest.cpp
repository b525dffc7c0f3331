#include <cstring>

#include "game/Configs/SettingKeys.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Screens/ScreenFinalCutScene/ScreenFinalCutScene.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenRevive/ScreenRevive.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Tutorial/TutorialManager.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/ContinentVisit.h"
#include "game/World/DigVisit.h"
#include "game/World/GameManager.h"
#include "support/ScreenTest.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/screens/PopupGeneric.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

class TutorialScreen : public ScreenTest {
protected:
    ~TutorialScreen() override {
        Stage::top().clear();
        Frame::advance();
    }

    // Opens a screen as the title does for a player who has reached this step.
    template <class S, class... Args>
    static void resumeAt(const std::string& step, int continent = 1, int site = 1, Args... args) {
        Stage::top().clear();
        ZBSettings::write(kSettingTutorialState, "kTutorialManagerStep" + step);
        ContinentLevelsManager::setLevel(continent);
        ContinentLevelsManager::setCurrentDigSite(site);
        Stage::top().add<TutorialManager>().start();
        Scenes::goTo<S>(args...);
        Frame::advanceFor(1000);
    }
    static void resumeInForge(const std::string& step) {
        resumeAt<ScreenWorkshop>(step, 1, 1, ScreenWorkshop::Params{.initialTab = WorkshopTab::kForge});
    }

    // Follows the tutorial in the forge until it reaches the step `goal`.
    static void forgeUntil(const std::string& goal) {
        for (int tries = 0; tries < 12 && step() != goal; ++tries) {
            tapThroughDialogue(2000);
            for (const char* button : {"craft 34", "hurry 34", "claim 34"})
                if (shows(button)) {
                    tap(button);
                    break;
                }
            Frame::advanceFor(1000);
        }
    }

    // Taps on the dialogue box again and again.
    static void tapThroughDialogue(double time = 6000) {
        for (; time > 0; time -= 300) {
            tap({240, 290});
            Frame::advanceFor(300);
        }
    }

    static std::string step() {
        return ZBSettings::read<std::string>(kSettingTutorialState).substr(strlen("kTutorialManagerStep"));
    }
};

TEST_F(TutorialScreen, ExplainsEachContinentAndItsFirstRuin) {
    const struct {
        int continent, ruin;
        std::string onMap, inRuin;
    } cases[] = {{1, 4, "50", "51"},
                 {2, 13, "52", "53"},
                 {3, 22, "54", "55"},
                 {4, 32, "56", "57"},
                 {5, 42, "58", "59"}};
    std::string previousStep = "49";
    for (const auto& each : cases) {
        resumeAt<ScreenGame>(previousStep, each.continent);
        tapThroughDialogue();
        EXPECT_EQ(step(), each.onMap);
        resumeAt<ScreenGame2>(each.onMap, each.continent, each.ruin);
        tapThroughDialogue();
        EXPECT_EQ(step(), previousStep = each.inRuin);
    }
    EXPECT_EQ(ZBSettings::read<int>(kSettingEnergyForAction), 1);
}

// Situation: the process was killed during the dialogue about the enemy.
TEST_F(TutorialScreen, ExplainsAnEnemyThatWasRevealedBeforeTheRestart) {
    const DigSiteManager cave(1, 1);
    GridConfiguration site = cave.getGridConfiguration();
    for (auto& row : site.blockStates)
        for (ExplorationBlockState& cell : row)
            if (cell.blockType >= kBlock2TypeDirt && cell.blockType <= kBlock2TypeCoal)
                cell = {kBlock2TypeEmpty};
    cave.saveGridConfiguration(site);
    resumeAt<ScreenGame2>("5", 1, 1);
    tapThroughDialogue(15000);
    EXPECT_EQ(step(), "7");
}

// Situation: the reward was granted and saved, but the process was killed before the player closed its popup.
TEST_F(TutorialScreen, DoesNotWaitForAChestThatHasBeenOpened) {
    const DigSiteManager mine(1, 2);
    GridConfiguration site = mine.getGridConfiguration();
    std::erase_if(site.collectionObjects, [](auto& hidden) { return hidden.contentName == "eyeball"; });
    mine.saveGridConfiguration(site);
    ZBCredits::setCredits(kCreditHints, 1);
    resumeAt<ScreenGame2>("44", 1, 2);
    EXPECT_EQ(step(), "46");
}

TEST_F(TutorialScreen, DoesNotPointAtACellThatHasBeenRevealed) {
    ContinentVisit visit(randomEngine());
    visit.reveal({20, 13});
    resumeAt<ScreenGame>("21");
    tapThroughDialogue();
    EXPECT_EQ(step(), "23");
}

TEST_F(TutorialScreen, ShowsAPlaceholderWhenTheDialogueIsMissing) {
    ZBDB::run("DELETE FROM dialogue");
    resumeAt<ScreenGame>("49");
    Frame::advanceFor(3000);
    EXPECT_TRUE(shows("DB Crashed...huahauhauahuah - kTutorialManagerStep50"));
    tapThroughDialogue();
    EXPECT_EQ(step(), "50");
}

TEST_F(TutorialScreen, OpensTheWorkshopAfterTheLastPopupIsClosed) {
    DBInfoManager::setBlueprintAvailable(34, true);
    resumeAt<ScreenGame2>("8Save");
    ZBNotification::notify(kBlueprintCollectedNotification, 34);
    auto& popups = static_cast<ScreenGame2*>(Scenes::current())->popups;
    popups.pushContentAndStart<PopupGeneric>({.title = "LEVEL UP!", .buttons = {"Ok"}});
    tapThroughDialogue();
    ASSERT_TRUE(isAt<ScreenGame2>());
    tap("Ok");
    Frame::advanceFor(3000);
    tapThroughDialogue();
    EXPECT_TRUE(isAt<ScreenWorkshop>());
}

TEST_F(TutorialScreen, HidesWhileAPopupIsOpenBeforeOrDuringADialogue) {
    resumeAt<ScreenGame2>("30Save", 1, 2);
    const auto levelUp = [] {
        static_cast<ScreenGame2*>(Scenes::current())
            ->popups.pushContentAndStart<PopupGeneric>({.title = "LEVEL UP!", .buttons = {"Ok"}});
    };
    levelUp();
    ZBNotification::notify(kBlueprintCollectedNotification, 2);
    tapThroughDialogue(3000);
    EXPECT_TRUE(shows("LEVEL UP!"));
    EXPECT_FALSE(shows("Diru"));
    tap("Ok");
    Frame::advanceFor(1500);
    EXPECT_TRUE(shows("Diru"));

    levelUp();
    Frame::advanceFor(1000);
    tap("Ok");
    Frame::advanceFor(1000);
    EXPECT_FALSE(shows("LEVEL UP!"));
    EXPECT_TRUE(shows("Diru"));
}

// When the hero dies, a blueprint that still lies on the ground is collected. Its popup closes with the
// screen.
TEST_F(TutorialScreen, ContinuesIfTheHeroDiesWhileABlueprintIsShown) {
    for (const auto& [previousStep, site, blueprint] : {std::tuple{"7", 1, 34}, {"29", 2, 2}}) {
        resumeAt<ScreenGame2>(previousStep, 1, site);
        DBInfoManager::setBlueprintAvailable(blueprint, true);
        ZBNotification::notify(kBlueprintFoundNotification, blueprint);
        LifeManager::removeLife(LifeManager::getLife());
        static_cast<ScreenGame2*>(Scenes::current())->popups.pushContentAndStart<PopupBlueprint>(blueprint);
        Frame::advanceFor(3000);
        ASSERT_TRUE(isAt<ScreenRevive>());
        ReviveManager::heroRevived(true);
        Frame::advanceFor(5000);
        tapThroughDialogue(10000);
        if (shows("btWorkshop")) tap("btWorkshop");
        Frame::advanceFor(1000);
        EXPECT_TRUE(isAt<ScreenWorkshop>()) << previousStep;
    }
}

// If the process is killed while the workshop opens, the craft's clock keeps running. The craft may have
// ended when the player returns.
TEST_F(TutorialScreen, AsksForADiamondEvenIfTheCraftHasEnded) {
    DBInfoManager::setBlueprintAvailable(34, true);
    resumeInForge("8");
    forgeUntil("11");
    killAndRestart();
    {
        ZBRealWorldClocks clocks({.notification = kCraftClocks});
        Forge::repairClocks(clocks);
    }
    now += 86400;
    resumeInForge(step());
    forgeUntil("15");
    EXPECT_EQ(step(), "15");
}

TEST_F(TutorialScreen, PressesTheTargetButtonWithOneTap) {
    ZBCredits::setCredits(kCreditDiamonds, 0);  // the tutorial gives a diamond
    DBInfoManager::setBlueprintAvailable(34, true);
    resumeInForge("8");
    for (int taps = 0; taps < 40 && !shows("And me in the middle, happy."); ++taps) tapThroughDialogue(300);
    tapThroughDialogue(300);
    for (const std::string button : {"craft 34", "hurry 34", "claim 34"}) {
        Frame::advanceFor(5000);
        if (button == "hurry 34") tapThroughDialogue(300);  // shows the second line
        Frame::advanceFor(5000);
        ASSERT_TRUE(shows(button)) << button;
        tap(button);
    }
    EXPECT_EQ(step(), "15");
}

TEST_F(TutorialScreen, OpensTheFinalCutSceneAfterTheLastDialogue) {
    resumeAt<ScreenGame>("61", 5);
    for (int taps = 0; taps < 60 && !isAt<ScreenFinalCutScene>(); ++taps) {
        tap({240, 290});
        Frame::advanceFor(500);
    }
    EXPECT_TRUE(isAt<ScreenFinalCutScene>());
}

// The changes in the forge and the progress of the tutorial are saved atomically.
TEST_F(TutorialScreen, ContinuesCraftingAfterTheProcessIsKilledAtAnyForgeStep) {
    using Subscribe = Callback<Subscription(Callback<void(ListCellForge*)>)>;
    const auto listenTo = [](const auto& notification) -> Subscribe {
        return [&notification](auto listener) {
            return ZBNotification::listen(notification, std::move(listener));
        };
    };
    for (const Subscribe& listen : {listenTo(kCraftButtonNotification), listenTo(kHurryButtonNotification),
                                    listenTo(kClaimButtonNotification)}) {
        GameManager::reset();
        ZBCredits::setCredits(kCreditDiamonds, 1);
        DBInfoManager::setBlueprintAvailable(34, true);
        std::filesystem::path filesAtKill;
        const auto subscription = listen([&](auto) { filesAtKill = copyFiles(); });
        resumeInForge("8");
        forgeUntil("15");
        restartFrom(filesAtKill);
        resumeInForge(step());
        forgeUntil("15");
        EXPECT_EQ(step(), "15");
    }
}

}  // namespace
