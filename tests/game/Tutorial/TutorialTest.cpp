#include <algorithm>
#include <deque>
#include <set>

#include "game/Configs/SettingKeys.h"
#include "game/Screens/ScreenHome/Destination.h"
#include "game/Tutorial/Tutorial.h"
#include "game/Tutorial/TutorialDialoguesManager.h"
#include "support/GameServicesTest.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

using enum TutorialStep;
using Input = TutorialInput;
using Target = Lesson::Target;

// Simulates the game, and a player who follows the tutorial, or explores while the tutorial doesn't point at
// anything. Like the game's saved data, the player's progress survives `restart`.
class Player {
public:
    Player() {
        ZBSettings::remove(kSettingTutorialState, Saving::kLater);
        for (const std::string_view phase : kSettingTutorialPhases) ZBSettings::remove(phase, Saving::kLater);
        start();
    }

    // Handles the next pending event, the end of a dialogue, or an action of the player. Returns false if the
    // player can't do anything.
    bool act() {
        if (!pendingInputs_.empty()) {
            const Input input = pendingInputs_.front();
            pendingInputs_.pop_front();
            tutorial_->handleInput(input);
            return true;
        }
        if (isDialogueOpen_) {
            isDialogueOpen_ = false;
            const Lesson::EndAction endAction = tutorial_->lesson().endAction;
            tutorial_->finishDialogue();
            if (endAction == Lesson::EndAction::kOpenForge) enter(Screen::kForge);
            if (endAction == Lesson::EndAction::kEnterMine) enter(Screen::kSecondSite);
            if (endAction == Lesson::EndAction::kUnlockExit) isExitOpen_ = true;
            return true;
        }
        return target_ ? useTarget(*target_) : explore();
    }

    void restart() { start(); }

    TutorialStep step() const { return tutorial_->lesson().step; }
    const std::vector<TutorialStep>& lessons() const { return lessons_; }

private:
    enum class Screen { kFirstSite, kSecondSite, kForge, kEquipTab, kMap };
    enum class Forge { kNothing, kBlueprint, kCrafting, kReady };

    void start() {
        pendingInputs_.clear();
        isDialogueOpen_ = false;
        target_ = nullptr;
        tutorial_ =
            std::make_unique<Tutorial>([this](const Lesson& lesson, CellCoord) { startLesson(lesson); });
        switch (nextDestination(true)) {
            case Destination::kForge: return enter(Screen::kForge);
            case Destination::kMap: return enter(Screen::kMap);
            case Destination::kSecondDigSite: return enter(Screen::kSecondSite);
            default: return enter(Screen::kFirstSite);
        }
    }

    void enter(Screen screen) {
        screen_ = screen;
        isExitOpen_ = false;
        if (screen == Screen::kForge) pendingInputs_.push_back(Input::kForgeTabShown);
        if (screen == Screen::kEquipTab) pendingInputs_.push_back(Input::kEquipTabShown);
        if (screen == Screen::kMap) pendingInputs_.push_back(Input::kMapEntered);
        if (screen == Screen::kFirstSite || screen == Screen::kSecondSite)
            pendingInputs_.push_back(Input::kDigSiteEntered);
    }

    void startLesson(const Lesson& lesson) {
        lessons_.push_back(lesson.step);
        isDialogueOpen_ = lesson.hasDialogue;
        target_ = nullptr;
        if (lesson.target != Target::kNone) target_ = &lesson;
        if (lesson.startAction == Lesson::StartAction::kFinishCraft) forge_ = Forge::kReady;
        if (lesson.startAction == Lesson::StartAction::kGoToDigSite)
            enter(lesson.digSite == 1 ? Screen::kFirstSite : Screen::kSecondSite);
    }

    bool useTarget(const Lesson& lesson) {
        switch (lesson.target) {
            case Target::kDigSiteCell: return handle(Input::kBlockDestroyed);
            case Target::kMapCell:
                return revealedCells_.insert(lesson.targetCell).second && handle(Input::kCellRevealed);
            case Target::kForgeButton: return screen_ == Screen::kForge && forge();
            case Target::kForgeTab: return enter(Screen::kForge), true;
            case Target::kEquipTab: return enter(Screen::kEquipTab), true;
            case Target::kSecondPick:
                return screen_ == Screen::kEquipTab && picks_ == 2 && handle(Input::kEquipPopupShown);
            case Target::kEquipButton: return handle(Input::kEquipped);
            case Target::kBackButton: return handle(Input::kBackTapped);
            case Target::kExit: return enter(Screen::kMap), true;
            case Target::kWorkshop: return enter(Screen::kEquipTab), true;
            case Target::kHint: return hints_-- > 0 && handle(Input::kHintUsed);
            default: return false;
        }
    }

    bool forge() {
        switch (forge_) {
            case Forge::kBlueprint: forge_ = Forge::kCrafting; return handle(Input::kCrafted);
            case Forge::kCrafting: forge_ = Forge::kReady; return diamonds_-- > 0 && handle(Input::kHurried);
            case Forge::kReady:
                forge_ = Forge::kNothing;
                if (sitesWithBlueprintFound_.contains(Screen::kSecondSite)) picks_ = 2;
                return handle(Input::kClaimed);
            default: return false;
        }
    }

    // Explores the current screen. Each thing that the tutorial waits for exists only once. In the second
    // site, the hint comes after the blueprint.
    bool explore() {
        if (screen_ == Screen::kFirstSite || screen_ == Screen::kSecondSite) {
            if (screen_ == Screen::kFirstSite && !sawCoal_) return sawCoal_ = handle(Input::kCoalRevealed);
            if (screen_ == Screen::kFirstSite && !sawEnemy_) return sawEnemy_ = handle(Input::kEnemyRevealed);
            if (sitesWithBlueprintFound_.insert(screen_).second) {
                forge_ = Forge::kBlueprint;
                pendingInputs_ = {Input::kBlueprintShown, Input::kBlueprintCollected};
                return handle(Input::kBlueprintFound);
            }
            if (screen_ == Screen::kSecondSite && !sawHint_) {
                hints_ = 1;
                return sawHint_ = handle(Input::kHintFound);
            }
            return isExitOpen_ && (enter(Screen::kMap), true);
        }
        if (screen_ != Screen::kMap || laterInputs_.empty()) return false;
        pendingInputs_.push_back(laterInputs_.front());
        laterInputs_.pop_front();
        return true;
    }

    // Notifies the tutorial immediately, not through `pendingInputs_`: the game saves the player's action and
    // the tutorial's progress at the same moment.
    bool handle(Input input) {
        tutorial_->handleInput(input);
        return true;
    }

    std::unique_ptr<Tutorial> tutorial_;
    std::vector<TutorialStep> lessons_;
    std::deque<Input> pendingInputs_;
    bool isDialogueOpen_ = false;
    const Lesson* target_ = nullptr;

    Screen screen_{};
    bool isExitOpen_ = false;
    bool sawCoal_ = false, sawEnemy_ = false, sawHint_ = false;
    std::set<Screen> sitesWithBlueprintFound_;
    std::set<CellCoord> revealedCells_;
    Forge forge_ = Forge::kNothing;
    int diamonds_ = 2, hints_ = 0, picks_ = 1;
    std::deque<Input> laterInputs_{
        Input::kRuinEntered1, Input::kContinentEntered2, Input::kRuinEntered2,     Input::kContinentEntered3,
        Input::kRuinEntered3, Input::kContinentEntered4, Input::kRuinEntered4,     Input::kContinentEntered5,
        Input::kRuinEntered5, Input::kMachineFound,      Input::kMachineCollected, Input::kMachineClaimed,
        Input::kMapEntered};
};

using TutorialTest = GameServicesTest;

TEST_F(TutorialTest, RunsAllLessonsInOrder) {
    Player player;
    while (player.step() != kFarewell)
        ASSERT_TRUE(player.act()) << "stuck at " << lessonOf(player.step()).name;
    std::vector<TutorialStep> expected;
    for (const Lesson& lesson : allLessons().subspan(1)) expected.push_back(lesson.step);
    EXPECT_EQ(player.lessons(), expected);
}

TEST_F(TutorialTest, ContinuesAfterTheProcessIsKilledAtAnyStep) {
    for (int actionsBeforeKill = 0, isOver = false; !isOver; ++actionsBeforeKill) {
        Player player;
        for (int done = 0; done < actionsBeforeKill && player.step() < kRuin1; ++done) player.act();
        const TutorialStep step = player.step();
        isOver = step >= kRuin1;
        player.restart();
        for (int more = 0; player.step() < kRuin1; ++more)
            ASSERT_TRUE(player.act() && more < 300)
                << "killed at " << lessonOf(step).name << " after " << actionsBeforeKill
                << " actions, stuck at " << lessonOf(player.step()).name;
    }
}

TEST_F(TutorialTest, JumpsToTheEndingWhenTheMachineIsClaimedInAnyLateLesson) {
    Tutorial tutorial([](auto&, auto) {});
    for (const Lesson& lesson : allLessons()) {
        if (lesson.step < kEnergy || lesson.step == kMachineClaimed) continue;
        ZBSettings::write(kSettingTutorialState, lesson.fullName());
        tutorial.resume();
        tutorial.handleInput(Input::kMachineClaimed);
        EXPECT_EQ(tutorial.lesson().step, kMachineClaimed) << "from " << lesson.name;
    }
}

TEST_F(TutorialTest, ResumesFromCompletedPhasesIfTheSavedStepIsInvalid) {
    ZBSettings::write(kSettingTutorialState, "kTutorialManagerStep3000");
    Tutorial tutorial([](auto&, auto) {});
    EXPECT_EQ(tutorial.lesson().step, kBeginning);
    for (const std::string_view phase : kSettingTutorialPhases) ZBSettings::write(phase, true);
    tutorial.resume();
    EXPECT_EQ(tutorial.lesson().step, kMineOpen);
    ZBSettings::remove(kSettingTutorialState);
    tutorial.resume();
    EXPECT_EQ(tutorial.lesson().step, kMineOpen);
}

TEST_F(TutorialTest, HasDialogueLinesExactlyForLessonsWithDialogue) {
    for (const Lesson& lesson : allLessons())
        EXPECT_EQ(TutorialDialoguesManager::getDialoguesForStep(lesson.fullName()).empty(),
                  !lesson.hasDialogue)
            << lesson.name;
    const auto lines = TutorialDialoguesManager::getDialoguesForStep("kTutorialManagerStep14b");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].character, "Deze");
    EXPECT_EQ(lines[1].dialogue, "I'm not afraid. I just like the ground.\nWe are old friends.");
}

}  // namespace
