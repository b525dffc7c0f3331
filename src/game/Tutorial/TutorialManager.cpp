#include "game/Tutorial/TutorialManager.h"

#include "game/Configs/ChestRewardConfig.h"
#include "game/Player/ReviveManager.h"
#include "game/Popups/PopupBlueprint.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Popups/PopupEquip.h"
#include "game/Screens/ScreenGame/Game.h"
#include "game/Screens/ScreenGame/ScreenGame.h"
#include "game/Screens/ScreenGame2/Game2.h"
#include "game/Screens/ScreenGame2/Hud2.h"
#include "game/Screens/ScreenGame2/RewardPopups.h"
#include "game/Screens/ScreenGame2/ScreenGame2.h"
#include "game/Screens/ScreenWorkshop/ListCellForge.h"
#include "game/Screens/ScreenWorkshop/ScreenWorkshop.h"
#include "game/Tutorial/FairyLight.h"
#include "game/Tutorial/TouchAreas.h"
#include "game/Tutorial/TutorialDialoguesManager.h"
#include "game/Tutorial/TutorialScreens.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/GameManager.h"
#include "platform/Frame.h"
#include "platform/Scene.h"
#include "zblibrary/screens/ZBTouchLocker.h"

namespace {

using Target = Lesson::Target;
using EndAction = Lesson::EndAction;
using Speaker = PopupDialogue::Speaker;

constexpr double kPointDelay = 350;  // ms before the hand moves, because a popup may still be opening
constexpr double kHandMoveTime = 400;
constexpr double kRippleInterval = 2000;
constexpr double kRetryInterval = 1000;  // ms between two requests to change the screen
constexpr Point kHandOffset{5, 10};      // from the middle of the target
constexpr Point kDezeLeftPosition{140, -118};

// On wide buttons, the hand points below the label, so that the label stays readable.
Point handPosition(const Rect& target) {
    const bool hasLabel = target.width > 1.5 * target.height;
    return target.center() + kHandOffset + Point{0, hasLabel ? target.height * 0.28 : 0};
}

// Returns the input for another continent, for example kRuinEntered3 for kRuinEntered1 and offset 2.
TutorialInput inputFor(TutorialInput first, int offset) {
    return static_cast<TutorialInput>(static_cast<int>(first) + offset);
}

std::vector<DialogueLine> linesOf(const Lesson& lesson) {
    auto lines = TutorialDialoguesManager::getDialoguesForStep(lesson.fullName());
    if (lines.empty()) lines = {{"Deze", "DB Crashed...huahauhauahuah - " + lesson.fullName()}};
    return lines;
}

}  // namespace

TutorialManager::TutorialManager() : lockLayer_(add<Group>()), contentStack_(add<ZBContentStack>()) {
    name = "TutorialManager";
    contentStack_.start();
}

void TutorialManager::onStart() {
    listenToDigSites();
    listenToMap();
    listenToWorkshop();
    listen(kGameDataResetedNotification, [this] { resume(); });
    // If the hero dies, the screen with the current lesson closes. Continue from the saved lesson.
    listen(kReviveManagerNotication, [this](const ReviveNotificationInfo& revive) {
        if (revive.phase == ReviveNotificationInfo::Phase::kDied) resume();
    });
    listen(Frame::onEach([this] { hideBehindPopup(); }));
}

void TutorialManager::resume() {
    pendingLesson_ = {};
    tutorial_.resume();
}

// While a dig site or the continent map shows a popup, the tutorial is hidden. After the player has closed
// the popup, the dialogue starts or continues.
void TutorialManager::hideBehindPopup() {
    visible = !TutorialScreens::hasPopup();
    if (visible && pendingLesson_) std::exchange(pendingLesson_, {})();
}

void TutorialManager::listenToDigSites() {
    const auto reportCell = [this](const ExplorationCell& revealed) {
        if (revealed.isEnemy()) tutorial_.handleInput(TutorialInput::kEnemyRevealed, revealed.coord);
        if (revealed.block && revealed.state.blockType == kBlock2TypeCoal)
            tutorial_.handleInput(TutorialInput::kCoalRevealed, revealed.coord);
    };
    listen(kDigSiteCreatedNotification, [this, reportCell](ScreenGame2* screen) {
        TutorialScreens::restrict(*screen, tutorial_.lesson().hudRule);
        const DigGrid& site = screen->game().site();
        digSiteSubscriptions_ = {site.onRevealed.add(reportCell), site.onDestroyed.add([this](auto&) {
                                     tutorial_.handleInput(TutorialInput::kBlockDestroyed);
                                 })};
    });
    listen(kDigSiteEnterNotification, [this, reportCell](ScreenGame2* screen) {
        const DigGrid& site = screen->game().site();
        const bool isRuin = site.configuration().isRuin();
        tutorial_.handleInput(
            isRuin ? inputFor(TutorialInput::kRuinEntered1, ContinentLevelsManager::getLevel().index - 1)
                   : TutorialInput::kDigSiteEntered);
        // Also report what the player has destroyed, found and revealed here earlier. The tutorial may still
        // wait for these events if the process was killed or the settings were lost.
        const auto* firstBlock = site.getExplorationBlock(lessonOf(TutorialStep::kFirstBlock).targetCell);
        if (firstBlock && !firstBlock->block) tutorial_.handleInput(TutorialInput::kBlockDestroyed);
        if (site.configuration().specialCollectibles.bluePrintsCollected > 0)
            for (const auto input : {TutorialInput::kBlueprintFound, TutorialInput::kBlueprintShown,
                                     TutorialInput::kBlueprintCollected})
                tutorial_.handleInput(input);
        for (const ExplorationCell& cell : site.cells())
            if (cell.fog == FogState::kRevealed) reportCell(cell);
    });
    listen(kBlueprintFoundNotification, [this](int id) {
        tutorial_.handleInput(id == Forge::kFinalBlueprintId ? TutorialInput::kMachineFound
                                                             : TutorialInput::kBlueprintFound);
    });
    listen(kBlueprintPopupCreatedNotification, [this](PopupBlueprint* popup) {
        // The popup's button "Craft" opens the workshop. While the tutorial hides the workshop button, the
        // popup shows "OK" instead.
        const Lesson::HudRule hud = tutorial_.lesson().hudRule;
        if (hud == Lesson::HudRule::kBare || hud == Lesson::HudRule::kExitLocked) popup->changeCraftButton();
        tutorial_.handleInput(TutorialInput::kBlueprintShown);
    });
    listen(kBlueprintCollectedNotification, [this](int id) {
        tutorial_.handleInput(id == Forge::kFinalBlueprintId ? TutorialInput::kMachineCollected
                                                             : TutorialInput::kBlueprintCollected);
    });
    listen(kChestFoundNotification, [this](const std::string& content) {
        if (content == kHintReward) tutorial_.handleInput(TutorialInput::kHintFound);
    });
    listen(kHintUsedNotification, [this] { tutorial_.handleInput(TutorialInput::kHintUsed); });
}

void TutorialManager::listenToMap() {
    listen(kContinentCreatedNotification,
           [this](ScreenGame* screen) { TutorialScreens::restrict(*screen, tutorial_.lesson().hudRule); });
    listen(kContinentEnterNotification, [this](auto) {
        tutorial_.handleInput(TutorialInput::kMapEntered);
        if (const int continent = ContinentLevelsManager::getLevel().index; continent > 1)
            tutorial_.handleInput(inputFor(TutorialInput::kContinentEntered2, continent - 2));
    });
    listen(kTileRevealedNotification, [this](auto&) { tutorial_.handleInput(TutorialInput::kCellRevealed); });
}

void TutorialManager::listenToWorkshop() {
    listen(kWorkshopCreatedNotification, [this](ScreenWorkshop* screen) {
        TutorialScreens::restrict(*screen, tutorial_.lesson().hudRule);
    });
    listen(kWorkshopForgeTabCreatedNotification,
           [this](auto) { tutorial_.handleInput(TutorialInput::kForgeTabShown); });
    listen(kWorkshopEquipTabCreatedNotification,
           [this](auto) { tutorial_.handleInput(TutorialInput::kEquipTabShown); });
    listen(kCraftButtonNotification, [this](auto) { tutorial_.handleInput(TutorialInput::kCrafted); });
    listen(kHurryButtonNotification, [this](auto) { tutorial_.handleInput(TutorialInput::kHurried); });
    listen(ZBNotification::listen(kClaimButtonNotification, [this](ListCellForge* cell) {
        const bool isLesson = tutorial_.lesson().completedBy == TutorialInput::kClaimed;
        tutorial_.handleInput(!isLesson && cell->blueprint().id == Forge::kFinalBlueprintId
                                  ? TutorialInput::kMachineClaimed
                                  : TutorialInput::kClaimed);
        return isLesson;
    }));
    listen(kEquipViewNotification, [this](auto) { tutorial_.handleInput(TutorialInput::kEquipPopupShown); });
    listen(kUpdatedCurrentEquipment, [this](auto&) { tutorial_.handleInput(TutorialInput::kEquipped); });
}

// Removes the timers, the hand and the touch areas of the previous lesson, then starts this one. While a dig
// site or the continent map shows a popup, a lesson with dialogue waits.
void TutorialManager::startLesson(const Lesson& lesson, CellCoord foundCell) {
    ++generation_;
    timers.cancelAll();
    if (touchAreas_) touchAreas_->remove();
    if (hand_) hand_->remove();
    pendingLesson_ = {};
    if (TutorialScreens::isDone(lesson)) return tutorial_.handleInput(lesson.completedBy);
    if (lesson.hasDialogue && TutorialScreens::hasPopup()) {
        pendingLesson_ = [this, &lesson, foundCell] { startLesson(lesson, foundCell); };
        return;
    }
    if (lesson.hasDialogue) {
        ZBTouchLocker::lockGlobalTouch(lockLayer_);
        if (!dialogue_) dialogue_ = contentStack_.pushContentAndStart<PopupDialogue>();
        return dialogue_->startDialogue(
            {.lines = linesOf(lesson),
             .startDelay = lesson.delay,
             .onStart = [this, &lesson, foundCell](PopupDialogue&) { onDialogueStarted(lesson, foundCell); },
             .onFinish = [this, &lesson] { onDialogueFinished(lesson); },
             .endDialogueWithoutTap = !lesson.waitForTap});
    }
    if (lesson.target != Target::kNone) {
        takeHandFromDialogue();
        ZBTouchLocker::lockGlobalTouch(lockLayer_);
        timers.start({.duration = kPointDelay, .onTick = [this, &lesson] { pointAt(lesson); }});
    } else {
        unlockTouches();  // the previous lesson may have ended during its dialogue
    }
    if (lesson.startAction == Lesson::StartAction::kCloseDialogue ||
        lesson.startAction == Lesson::StartAction::kGoToDigSite)
        closeDialogue();
    TutorialScreens::runStartAction(lesson);
}

void TutorialManager::onDialogueStarted(const Lesson& lesson, CellCoord foundCell) {
    TutorialScreens::runStartAction(lesson);
    if (lesson.startAction == Lesson::StartAction::kShowRipples)
        timers.start(
            {.duration = kRippleInterval, .count = kEndlessCount, .onTick = TutorialScreens::showRipple});
    if (lesson.target == Target::kNone) dialogue_->hideTapSprite();
    // Move the fairy away from the right edge if the lesson shows buttons there.
    if (lesson.hudRule == Lesson::HudRule::kConsumablesAllowed || lesson.target == Target::kWorkshop)
        dialogue_->portrait(Speaker::kDeze).moveTo(kDezeLeftPosition);
    // Wraps an action that runs after the map has scrolled. If another lesson has started by then, the action
    // is skipped.
    const auto ifStillCurrent = [this](auto action) {
        return [this, action, generation = generation_] {
            if (generation == generation_) action();
        };
    };
    switch (lesson.fairyTarget) {
        case Lesson::FairyTarget::kStays: break;
        case Lesson::FairyTarget::kToHealth: sendFairy(TutorialScreens::lifeMeterPosition()); break;
        case Lesson::FairyTarget::kToEnergy: sendFairy(TutorialScreens::energyMeterPosition()); break;
        case Lesson::FairyTarget::kToFoundCell:
            dialogue_->setTouchLocked(true);
            TutorialScreens::scrollToCell({foundCell.col, foundCell.row + 1},
                                          ifStillCurrent([this, foundCell] {
                                              dialogue_->setTouchLocked(false);
                                              sendFairy(TutorialScreens::cellPosition(foundCell));
                                          }));
    }
    if (lesson.focusCell == CellCoord{}) return pointAt(lesson);
    TutorialScreens::scrollToCell(lesson.focusCell, ifStillCurrent([this, &lesson] { pointAt(lesson); }));
}

void TutorialManager::onDialogueFinished(const Lesson& lesson) {
    switch (lesson.endAction) {
        case EndAction::kKeepDialogue:
            if (lesson.target == Target::kDigSiteCell) allowTouch(lesson);
            break;
        case EndAction::kCloseDialogue:
            if (fairy_) fairy_->remove();
            unlockTouches();
            closeDialogue();
            break;
        case EndAction::kOpenForge:
            requestSceneChange(
                [] { ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kForge); });
            break;
        case EndAction::kEnterMine:
            requestSceneChange([] { ZBNotification::announce(kGoToDigSiteNotification); });
            break;
        case EndAction::kUnlockExit: TutorialScreens::unlockExit(); break;
        case EndAction::kShowFinalCutScene:
            unlockTouches();
            closeDialogue(TutorialScreens::goToFinalCutScene);
    }
    tutorial_.finishDialogue();
    // Without its target, the lesson can't be completed. Continue with the next one.
    if (lesson.target != Target::kNone && !TutorialScreens::targetRect(lesson))
        tutorial_.handleInput(lesson.completedBy);
}

void TutorialManager::pointAt(const Lesson& lesson) {
    if (lesson.target == Target::kNone) return;
    const auto target = TutorialScreens::targetRect(lesson);
    if (!target) return unlockTouches();  // the target is missing or can't be used
    const Point position = handPosition(*target);
    const auto onArrival = [this, &lesson] {
        // A block of a dig site can't be touched yet. After the dialogue, `onDialogueFinished` allows it.
        if (lesson.target != Target::kDigSiteCell) allowTouch(lesson);
    };
    if (hand_) {
        tweens.start("hand", Tween::to(*hand_, {.x = position.x, .y = position.y, .time = kHandMoveTime}));
        return onArrival();
    }
    dialogue_->setTapSpriteVisible(dialogue_->dialogueBox().contentToLocal(position), true, onArrival);
}

void TutorialManager::allowTouch(const Lesson& lesson) {
    const auto target = TutorialScreens::touchableRect(lesson);
    if (!target) return unlockTouches();
    TouchAreas::Area area{.center = target->center(), .size = {target->width, target->height}};
    if (const Callback<void()> action = tapReplacement(lesson))
        area.touchListener = [action](const Touch& touch) {
            if (touch.phase == Touch::Phase::kEnded) action();
            return true;
        };
    else  // The target is a button, which handles the touch. The touch also ends the last line of dialogue.
        area.touchListener = [this](const Touch& touch) {
            if (dialogue_ && touch.phase == Touch::Phase::kBegan) dialogue_->endLastLine();
            return false;
        };
    touchAreas_ = add<TouchAreas>({.areas = {std::move(area)}, .onTouchOutside = [this](const Touch&) {
                                       if (dialogue_) dialogue_->advanceDialogue();
                                   }});
    ZBTouchLocker::unlockTouch(lockLayer_);
}

Callback<void()> TutorialManager::tapReplacement(const Lesson& lesson) {
    const auto requestOnTap = [this](auto changeScene) {
        return [this, changeScene] { requestSceneChange(changeScene); };
    };
    switch (lesson.target) {
        case Target::kDigSiteCell:
        case Target::kMapCell: return [&lesson] { TutorialScreens::tap(lesson.targetCell); };
        case Target::kExit: return requestOnTap([] { ZBNotification::announce(kGoToContinentNotification); });
        case Target::kWorkshop:
            return requestOnTap(
                [] { ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kEquip); });
        case Target::kSecondPick: return TutorialScreens::openSecondPick;
        case Target::kBackButton: return [this] { tutorial_.handleInput(TutorialInput::kBackTapped); };
        default: return {};
    }
}

void TutorialManager::sendFairy(std::optional<Point> position) {
    if (!position) return;
    if (!fairy_) fairy_ = add<FairyLight>(dialogue_->portrait(Speaker::kDeze).localToContent({}));
    fairy_->flyTo(*position);
}

void TutorialManager::takeHandFromDialogue() {
    if (!dialogue_) return;
    Sprite& hand = dialogue_->spriteTap();
    const Point position = hand.localToContent({});
    adopt(hand);
    hand.moveTo(position);
    hand.visible = true;
    hand.play();
    hand_ = hand;
}

void TutorialManager::closeDialogue(Callback<void()> onClosed) {
    if (auto* dialogue = std::exchange(dialogue_, {}).get()) return dialogue->finish(std::move(onClosed));
    onClosed();
}

void TutorialManager::unlockTouches() {
    if (touchAreas_) touchAreas_->remove();
    ZBTouchLocker::unlockTouch(lockLayer_);
}

// Repeats the request until the scene changes, because a dig site may ignore it while a popup is open.
// Meanwhile, the player can close the popup.
void TutorialManager::requestSceneChange(Callback<void()> changeScene) {
    unlockTouches();
    closeDialogue(changeScene);
    timers.start("sceneChange", {.duration = kRetryInterval,
                                 .count = kEndlessCount,
                                 .onTick = [this, changeScene, from = WeakRef<Scene>(Scenes::current())] {
                                     if (!from) return timers.cancel("sceneChange");
                                     changeScene();
                                 }});
}
