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
    kShelves,
    kToForge,
    kCraftPick,
    kCraftingPick,
    kHurryPick,
    kHurriedPick,
    kClaimPick,
    kPickClaimed,
    kToShelves,
    kChoosePick,
    kEquipPick,
    kToMine,
    kWorkshopLeft,
    kBackInMine,
    kEyeFound,
    kUseEye,
    kEyeUsed,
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
    kForgeShown,
    kShelvesShown,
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
    kEquipmentShown,
    kEquipped,
    kBackTapped,  // in the workshop
    kEyeFound,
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
    enum class Hud {
        kWhole,
        kBare,             // no way out, and nothing to buy
        kExitLocked,       // bare, but for the exit
        kWorkshopAllowed,  // that, and the workshop's button
        kBagAllowed,       // that, and potions, bombs and hints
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
    enum class Fairy { kStays, kToFind, kToHealth, kToEnergy };

    // Done before the talk, or instead of one.
    enum class Deed {
        kNone,
        kCloseBox,
        kSupplyForge,  // with what a crash has left in the mine
        kStopForge,    // the craft waits for a diamond
        kEndForging,
        kLandOnCave,
        kShowRipples,  // as long as she speaks of them
        kShowBag,
        kGoToDigSite,  // from the workshop
        kGoToMap,
        kStartEnergy,
    };

    // After the talk.
    enum class After {
        kKeepBox,  // until the player has done what it says
        kCloseBox,
        kOpenForge,
        kEnterMine,
        kUnlockExit,
        kGoHome,
    };

    TutorialStep step;
    std::string_view name;
    TutorialInput until;  // leads to the step below
    Hud hud = Hud::kBare;

    // A game that is started again goes on there. Written when this step is reached, or after its talk.
    std::optional<TutorialStep> resumesAt{};
    bool savesAfterTalk = false;
    std::optional<int> endsPhase{};  // of those by which the title finds the way

    bool talks = true;
    bool waitsForTap = true;  // after the last line
    double delay = 400;       // ms before the talk
    Deed deed = Deed::kNone;
    Fairy fairy = Fairy::kStays;
    Place view{};  // a cell that moves to the middle of the screen, if there is one
    Target target = Target::kNone;
    Place cell{};     // the target's
    int digSite = 0;  // to which it leads, if it does
    After after = After::kKeepBox;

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
