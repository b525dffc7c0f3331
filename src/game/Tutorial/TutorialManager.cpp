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
#include "game/Tutorial/Fairy.h"
#include "game/Tutorial/TouchAreas.h"
#include "game/Tutorial/TutorialDialoguesManager.h"
#include "game/Tutorial/TutorialScreens.h"
#include "game/World/ContinentLevelsManager.h"
#include "game/World/GameManager.h"
#include "platform/Frame.h"
#include "platform/Scene.h"
#include "zblibrary/life/ZBTouchLocker.h"

namespace {

using Target = Lesson::Target;
using After = Lesson::After;
using Speaker = PopupDialogue::Speaker;

constexpr double kWindowDelay = 350;  // ms until a window has opened
constexpr double kHandTime = 400;
constexpr double kRippleTime = 2000;
constexpr double kAskAgain = 1000;   // ms
constexpr Point kHandOffset{5, 10};  // from the middle of what it points at
constexpr Point kDezeAside{140, -118};

// The finger touches wide buttons below their words.
Point placeOfHand(const Rect& target) {
    const bool hasWords = target.width > 1.5 * target.height;
    return target.center() + kHandOffset + Point{0, hasWords ? target.height * 0.28 : 0};
}

// For inputs of which there is one for each continent, in their order.
TutorialInput inputFor(TutorialInput first, int further) {
    return static_cast<TutorialInput>(static_cast<int>(first) + further);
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
    followDigSites();
    followMap();
    followWorkshop();
    listen(kGameDataResetedNotification, [this] { resume(); });
    // What the hero was about to be shown is gone with the screen on which he died.
    listen(kReviveManagerNotication, [this](const ReviveNotificationInfo& revive) {
        if (revive.phase == ReviveNotificationInfo::Phase::kDied) resume();
    });
    listen(Frame::onEach([this] { makeWay(); }));
}

void TutorialManager::resume() {
    next_ = {};
    tutorial_.resume();
}

// A popup of the screen comes first: he reads and closes it, and then the talk begins or goes on.
void TutorialManager::makeWay() {
    visible = !TutorialScreens::hasPopup();
    if (visible && next_) std::exchange(next_, {})();
}

void TutorialManager::followDigSites() {
    const auto tellOf = [this](const ExplorationCell& revealed) {
        if (revealed.isEnemy()) tutorial_.take(TutorialInput::kEnemyRevealed, revealed.place);
        if (revealed.block && revealed.state.blockType == kBlock2TypeCoal)
            tutorial_.take(TutorialInput::kCoalRevealed, revealed.place);
    };
    listen(kDigSiteCreatedNotification, [this, tellOf](ScreenGame2* screen) {
        TutorialScreens::restrict(*screen, tutorial_.lesson().hud);
        const DigGrid& site = screen->game().site();
        digging_ = {site.onRevealed.add(tellOf),
                    site.onDestroyed.add([this](auto&) { tutorial_.take(TutorialInput::kBlockDestroyed); })};
    });
    listen(kDigSiteEnterNotification, [this, tellOf](ScreenGame2* screen) {
        const bool isRuin = screen->game().site().configuration().isRuin();
        tutorial_.take(
            isRuin ? inputFor(TutorialInput::kRuinEntered1, ContinentLevelsManager::getLevel().index - 1)
                   : TutorialInput::kDigSiteEntered);
        // What he was to hear of when the game was killed.
        for (const ExplorationCell& cell : screen->game().site().cells())
            if (cell.fog == FogState::kRevealed) tellOf(cell);
    });
    listen(kBlueprintFoundNotification, [this](int id) {
        tutorial_.take(id == Forge::kFinalBlueprint ? TutorialInput::kMachineFound
                                                    : TutorialInput::kBlueprintFound);
    });
    listen(kBlueprintPopupCreatedNotification, [this](PopupBlueprint* popup) {
        // As long as the workshop's button is hidden, the tutorial shows the way to the forge itself.
        const Lesson::Hud hud = tutorial_.lesson().hud;
        if (hud == Lesson::Hud::kBare || hud == Lesson::Hud::kExitLocked) popup->changeCraftButton();
        tutorial_.take(TutorialInput::kBlueprintShown);
    });
    listen(kBlueprintCollectedNotification, [this](int id) {
        tutorial_.take(id == Forge::kFinalBlueprint ? TutorialInput::kMachineCollected
                                                    : TutorialInput::kBlueprintCollected);
    });
    listen(kChestFoundNotification, [this](const std::string& content) {
        if (content == kChestOfEye) tutorial_.take(TutorialInput::kEyeFound);
    });
    listen(kHintUsedNotification, [this] { tutorial_.take(TutorialInput::kHintUsed); });
}

void TutorialManager::followMap() {
    listen(kContinentCreatedNotification,
           [this](ScreenGame* screen) { TutorialScreens::restrict(*screen, tutorial_.lesson().hud); });
    listen(kContinentEnterNotification, [this](auto) {
        tutorial_.take(TutorialInput::kMapEntered);
        if (const int continent = ContinentLevelsManager::getLevel().index; continent > 1)
            tutorial_.take(inputFor(TutorialInput::kContinentEntered2, continent - 2));
    });
    listen(kTileRevealedNotification, [this](auto&) { tutorial_.take(TutorialInput::kCellRevealed); });
}

void TutorialManager::followWorkshop() {
    listen(kWorkshopCreatedNotification,
           [this](ScreenWorkshop* screen) { TutorialScreens::restrict(*screen, tutorial_.lesson().hud); });
    listen(kWorkshopForgeTabCreatedNotification,
           [this](auto) { tutorial_.take(TutorialInput::kForgeShown); });
    listen(kWorkshopEquipTabCreatedNotification,
           [this](auto) { tutorial_.take(TutorialInput::kShelvesShown); });
    listen(kCraftButtonNotification, [this](auto) { tutorial_.take(TutorialInput::kCrafted); });
    listen(kHurryButtonNotification, [this](auto) { tutorial_.take(TutorialInput::kHurried); });
    listen(ZBNotification::listen(kClaimButtonNotification, [this](ListCellForge* cell) {
        const bool isLesson = tutorial_.lesson().until == TutorialInput::kClaimed;
        tutorial_.take(cell->blueprint().id == Forge::kFinalBlueprint ? TutorialInput::kMachineClaimed
                                                                      : TutorialInput::kClaimed);
        return isLesson;
    }));
    listen(kEquipViewNotification, [this](auto) { tutorial_.take(TutorialInput::kEquipmentShown); });
    listen(kUpdatedCurrentEquipment, [this](auto&) { tutorial_.take(TutorialInput::kEquipped); });
}

// What the last lesson was still busy with ends here.
void TutorialManager::teach(const Lesson& lesson, Place find) {
    ++lessons_;
    timers.cancelAll();
    if (touchAreas_) touchAreas_->remove();
    if (hand_) hand_->remove();
    next_ = {};
    if (TutorialScreens::isDone(lesson)) return tutorial_.take(lesson.until);
    if (lesson.talks && TutorialScreens::hasPopup()) {
        next_ = [this, &lesson, find] { teach(lesson, find); };
        return;
    }
    if (lesson.talks) {
        ZBTouchLocker::lockGlobalTouch(lockLayer_);
        if (!box_) box_ = contentStack_.pushContentAndStart<PopupDialogue>();
        return box_->startDialogue({.lines = linesOf(lesson),
                                    .startDelay = lesson.delay,
                                    .onStart = [this, &lesson, find](PopupDialogue&) { begin(lesson, find); },
                                    .onFinish = [this, &lesson] { end(lesson); },
                                    .endDialogueWithoutTap = !lesson.waitsForTap});
    }
    if (lesson.target != Target::kNone) {
        takeHandOutOfBox();
        ZBTouchLocker::lockGlobalTouch(lockLayer_);
        timers.start({.duration = kWindowDelay, .onTick = [this, &lesson] { pointAt(lesson); }});
    }
    if (lesson.deed == Lesson::Deed::kCloseBox || lesson.deed == Lesson::Deed::kGoToDigSite) closeBox();
    TutorialScreens::carryOut(lesson);
}

void TutorialManager::begin(const Lesson& lesson, Place find) {
    TutorialScreens::carryOut(lesson);
    if (lesson.deed == Lesson::Deed::kShowRipples)
        timers.start({.duration = kRippleTime, .count = kEndless, .onTick = TutorialScreens::showRipple});
    if (lesson.target == Target::kNone) box_->hideTapSprite();
    // The fairy never hides what lies at the right edge of the screen.
    if (lesson.hud == Lesson::Hud::kBagAllowed || lesson.target == Target::kWorkshop)
        box_->portrait(Speaker::kDeze).moveTo(kDezeAside);
    // For what comes when the map has moved: by then there may be another lesson.
    const auto inTime = [this](auto action) {
        return [this, action, lessons = lessons_] {
            if (lessons == lessons_) action();
        };
    };
    switch (lesson.fairy) {
        case Lesson::Fairy::kStays: break;
        case Lesson::Fairy::kToHealth: sendFairy(TutorialScreens::placeOfHealth()); break;
        case Lesson::Fairy::kToEnergy: sendFairy(TutorialScreens::placeOfEnergy()); break;
        case Lesson::Fairy::kToFind:
            box_->setTouchLocked(true);
            TutorialScreens::focus({find.col, find.row + 1}, inTime([this, find] {
                                       sendFairy(TutorialScreens::placeOfCell(find));
                                       box_->setTouchLocked(false);
                                   }));
    }
    if (lesson.view == Place{}) return pointAt(lesson);
    TutorialScreens::focus(lesson.view, inTime([this, &lesson] { pointAt(lesson); }));
}

void TutorialManager::end(const Lesson& lesson) {
    switch (lesson.after) {
        case After::kKeepBox:
            if (lesson.target == Target::kDigSiteCell) letTouch(lesson);
            break;
        case After::kCloseBox:
            if (fairy_) fairy_->remove();
            release();
            closeBox();
            break;
        case After::kOpenForge:
            askFor([] { ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kForge); });
            break;
        case After::kEnterMine: askFor([] { ZBNotification::announce(kGoToDigSiteNotification); }); break;
        case After::kUnlockExit: TutorialScreens::unlockExit(); break;
        case After::kGoHome: release(); closeBox(TutorialScreens::goHome);
    }
    tutorial_.finishTalk();
}

void TutorialManager::pointAt(const Lesson& lesson) {
    if (lesson.target == Target::kNone) return;
    const auto target = TutorialScreens::placeOf(lesson);
    if (!target) return release();  // better free than stuck
    const Point place = placeOfHand(*target);
    const auto onArrival = [this, &lesson] {
        // The first block waits until the player knows what to do with it.
        if (lesson.target != Target::kDigSiteCell) letTouch(lesson);
    };
    if (hand_) {
        tweens.start("hand", Tween::to(*hand_, {.x = place.x, .y = place.y, .time = kHandTime}));
        return onArrival();
    }
    box_->setTapSpriteVisible(box_->dialogueBox().contentToLocal(place), true, onArrival);
}

void TutorialManager::letTouch(const Lesson& lesson) {
    const auto target = TutorialScreens::reachOf(lesson);
    if (!target) return release();
    TouchAreas::Area area{.center = target->center(), .size = {target->width, target->height}};
    if (const Callback<void()> act = inPlaceOfTap(lesson))
        area.touchListener = [act](const Touch& finger) {
            if (finger.phase == Touch::Phase::kEnded) act();
            return true;
        };
    else  // The touch that presses the button also ends the talk about it.
        area.touchListener = [this](const Touch& finger) {
            if (box_ && finger.phase == Touch::Phase::kBegan) box_->endLastLine();
            return false;
        };
    touchAreas_ = add<TouchAreas>({.areas = {std::move(area)}, .onBeside = [this](const Touch&) {
                                       if (box_) box_->advanceDialogue();
                                   }});
    ZBTouchLocker::unlockTouch(lockLayer_);
}

Callback<void()> TutorialManager::inPlaceOfTap(const Lesson& lesson) {
    const auto ask = [this](auto journey) { return [this, journey] { askFor(journey); }; };
    switch (lesson.target) {
        case Target::kDigSiteCell:
        case Target::kMapCell: return [&lesson] { TutorialScreens::tap(lesson.cell); };
        case Target::kExit: return ask([] { ZBNotification::announce(kGoToContinentNotification); });
        case Target::kWorkshop:
            return ask([] { ZBNotification::announce(kGoToWorkshopNotification, WorkshopTab::kEquip); });
        case Target::kSecondPick: return TutorialScreens::openSecondPick;
        case Target::kBackButton: return [this] { tutorial_.take(TutorialInput::kBackTapped); };
        default: return {};
    }
}

void TutorialManager::sendFairy(std::optional<Point> place) {
    if (!place) return;
    if (!fairy_) fairy_ = add<Fairy>(box_->portrait(Speaker::kDeze).localToContent({}));
    fairy_->flyTo(*place);
}

void TutorialManager::takeHandOutOfBox() {
    if (!box_) return;
    Sprite& hand = box_->spriteTap();
    const Point place = hand.localToContent({});
    adopt(hand);
    hand.moveTo(place);
    hand.visible = true;
    hand.play();
    hand_ = hand;
}

void TutorialManager::closeBox(Callback<void()> onClosed) {
    if (auto* box = std::exchange(box_, {}).get()) return box->finish(std::move(onClosed));
    onClosed();
}

void TutorialManager::release() {
    if (touchAreas_) touchAreas_->remove();
    ZBTouchLocker::unlockTouch(lockLayer_);
}

// A screen that still shows a popup doesn't let the player go. The player can then close it.
void TutorialManager::askFor(Callback<void()> journey) {
    release();
    closeBox(journey);
    timers.start("journey", {.duration = kAskAgain,
                             .count = kEndless,
                             .onTick = [this, journey, from = Ref<Scene>(Scenes::current())] {
                                 if (!from) return timers.cancel("journey");
                                 journey();
                             }});
}
