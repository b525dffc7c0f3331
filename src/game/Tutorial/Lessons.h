// What a new player is shown, step by step: from the first block of dirt to the journey home.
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
    kEnergy,  // from here on nobody leads the player any more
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

// What leads from one step to another.
enum class TutorialInput {
    kNone,
    kNext,  // by itself, after the talk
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
    kCellRevealed,  // of the map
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
    // What a screen that is built during this step leaves to the player.
    enum class HudRule {
        kFull,
        kBare,                // no way out, and nothing to buy
        kExitLocked,          // bare, but for the exit
        kWorkshopAllowed,     // that, and the workshop's button
        kConsumablesAllowed,  // that, and potions, bombs and hints
    };

    // What the hand points at. Nothing else can then be touched.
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

    // Where the fairy flies.
    enum class FairyTarget { kStays, kToFoundCell, kToHealth, kToEnergy };

    // Done before the talk, or instead of one.
    enum class StartAction {
        kNone,
        kCloseDialogue,
        kGiveMaterials,  // with what a crash has left in the mine
        kPauseCraft,     // the craft waits for a diamond
        kFinishCraft,
        kLandOnCave,
        kShowRipples,  // as long as she speaks of them
        kShowConsumables,
        kGoToDigSite,  // from the workshop
        kGoToMap,
        kEnableEnergyCost,
    };

    // After the talk.
    enum class EndAction {
        kKeepDialogue,  // until the player has done what it says
        kCloseDialogue,
        kOpenForge,
        kEnterMine,
        kUnlockExit,
        kShowFinalCutScene,
    };

    TutorialStep step;
    std::string_view name;
    TutorialInput completedBy;  // leads to the step below
    HudRule hudRule = HudRule::kBare;

    // A game that is started again goes on there. Written when this step is reached, or after its talk.
    std::optional<TutorialStep> resumeStep{};
    bool saveAfterDialogue = false;
    std::optional<int> completedPhase{};  // of those by which the title finds the way

    bool hasDialogue = true;
    bool waitForTap = true;  // after the last line
    double delay = 400;      // ms before the talk
    StartAction startAction = StartAction::kNone;
    FairyTarget fairyTarget = FairyTarget::kStays;
    CellCoord focusCell{};  // a cell that moves to the middle of the screen, if there is one
    Target target = Target::kNone;
    CellCoord targetCell{};  // the target's
    int digSite = 0;         // to which it leads, if it does
    EndAction endAction = EndAction::kKeepDialogue;

    // By which settings, the database and the statistics know it.
    std::string fullName() const { return "kTutorialManagerStep" + std::string(name); }
};

const Lesson& lessonOf(TutorialStep step);
const Lesson* lessonNamed(std::string_view name);  // null when there is none
std::span<const Lesson> allLessons();              // in the order of the steps

// Ways beside the straight one from step to step.
struct Detour {
    TutorialStep from;
    TutorialInput input;
    TutorialStep to;
};
std::span<const Detour> detours();
