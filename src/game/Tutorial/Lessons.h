// The lessons of the tutorial, from the first block of dirt to the journey home.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "game/World/GridConfiguration.h"

enum class TutorialStep {
    kBeginning,
    kWakeUp,
    kFirstBlock,
    kLookForCoal,
    kCoal,
    kEnemy,
    kHealth,
    kBalloonFound,
    kBalloonShown,
    kToWorkshop,
    kForge,
    kCraft,
    kCrafting,
    kHurry,
    kHurried,
    kClaim,
    kClaimed,
    kBackInCave,
    kToExit,
    kTakeOff,
    kNewLand,
    kHouse,
    kCave,
    kFog1,
    kPickups,
    kFog2,
    kRipples,
    kFog3,
    kMoreRipples,
    kFog4,
    kManyRipples,
    kFog5,
    kMineFound,
    kPickFound,
    kPickShown,
    kNewPick,
    kShortcut,
    kEquipTab,
    kToForge,
    kCraftPick,
    kCraftingPick,
    kHurryPick,
    kHurriedPick,
    kClaimPick,
    kPickClaimed,
    kToEquipTab,
    kChoosePick,
    kEquipPick,
    kToMine,
    kWorkshopLeft,
    kBackInMine,
    kHintFound,
    kUseHint,
    kHintUsed,
    kMineOpen,
    kEnergy,  // from here on, the player explores freely
    kRuin1,
    kContinent2,
    kRuin2,
    kContinent3,
    kRuin3,
    kContinent4,
    kRuin4,
    kContinent5,
    kRuin5,
    kMachineFound,
    kMachine,
    kMachineClaimed,
    kFarewell,
};

// Events that complete a lesson.
enum class TutorialInput {
    kNone,
    kNext,  // automatic: after the dialogue, or at once if there is none
    kDigSiteEntered,
    kMapEntered,
    kForgeTabShown,
    kEquipTabShown,
    kBlockDestroyed,
    kCoalRevealed,
    kEnemyRevealed,
    kBlueprintFound,
    kBlueprintShown,
    kBlueprintCollected,
    kCrafted,
    kHurried,
    kClaimed,
    kCellRevealed,  // of the continent map
    kEquipPopupShown,
    kEquipped,
    kBackTapped,  // in the workshop
    kHintFound,
    kHintUsed,
    kContinentEntered2,
    kContinentEntered3,
    kContinentEntered4,
    kContinentEntered5,
    kRuinEntered1,
    kRuinEntered2,
    kRuinEntered3,
    kRuinEntered4,
    kRuinEntered5,
    kMachineFound,
    kMachineCollected,
    kMachineClaimed,
};

struct Lesson {
    // Which buttons a screen shows if it is built during this lesson. The continent map and the workshop only
    // distinguish kFull from the others.
    enum class HudRule {
        kFull,
        kBare,                // no exit, workshop, consumables or shops
        kExitLocked,          // as kBare, but the exit is visible and locked
        kWorkshopAllowed,     // as kExitLocked, with the workshop button
        kConsumablesAllowed,  // as kWorkshopAllowed, with potions, bombs and hints
    };

    // What the hand points at. A touch anywhere else only continues the dialogue.
    enum class Target {
        kNone,
        kDigSiteCell,
        kMapCell,
        kForgeButton,  // of the first blueprint
        kForgeTab,
        kEquipTab,
        kSecondPick,
        kEquipButton,
        kBackButton,
        kExit,
        kWorkshop,
        kHint,
    };

    // The fairy's light flies to the thing that she explains.
    enum class FairyTarget { kStays, kToFoundCell, kToHealth, kToEnergy };

    // Runs when the dialogue starts, or at once if there is none.
    enum class StartAction {
        kNone,
        kCloseDialogue,
        kGiveMaterials,  // only what is missing for the first blueprint
        kPauseCraft,     // the item isn't finished until the player pays a diamond
        kFinishCraft,
        kLandOnCave,
        kShowRipples,  // repeated until the next lesson
        kShowConsumables,
        kGoToDigSite,  // from the workshop
        kGoToMap,
        kEnableEnergyCost,
    };

    // Runs after the dialogue.
    enum class EndAction {
        kKeepDialogue,  // stays open; a later lesson reuses or closes it
        kCloseDialogue,
        kOpenForge,
        kEnterMine,
        kUnlockExit,
        kShowFinalCutScene,
    };

    TutorialStep step;
    std::string_view name;
    TutorialInput completedBy;  // event that starts the next lesson
    HudRule hudRule = HudRule::kBare;

    // The lesson where the tutorial continues when the game is started again, or after the hero has died.
    // Saved when this lesson starts or, with `saveAfterDialogue`, after its dialogue. Without a value, the
    // saved lesson doesn't change.
    std::optional<TutorialStep> resumeStep{};
    bool saveAfterDialogue = false;
    // Index in kSettingTutorialPhases of a phase that is completed when this lesson starts. The title screen
    // uses these phases to choose the next screen.
    std::optional<int> completedPhase{};

    bool hasDialogue = true;
    bool waitForTap = true;  // whether the dialogue waits for a tap after its last line
    double delay = 400;      // ms before the dialogue starts
    StartAction startAction = StartAction::kNone;
    FairyTarget fairyTarget = FairyTarget::kStays;
    CellCoord focusCell{};  // cell to scroll to; {}: none
    Target target = Target::kNone;
    CellCoord targetCell{};  // only for kDigSiteCell and kMapCell
    int digSite = 0;         // number of the dig site that becomes the current one; 0: no change
    EndAction endAction = EndAction::kKeepDialogue;

    // The name of the lesson in settings, database and analytics.
    std::string fullName() const { return "kTutorialManagerStep" + std::string(name); }
};

const Lesson& lessonOf(TutorialStep step);
const Lesson* lessonNamed(std::string_view name);  // null if there is none
std::span<const Lesson> allLessons();              // in the order of the steps

// An additional transition: in the lesson `from`, the event `input` starts the lesson `to`.
struct Detour {
    TutorialStep from;
    TutorialInput input;
    TutorialStep to;
};
std::span<const Detour> detours();
