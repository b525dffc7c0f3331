#include "game/Tutorial/Lessons.h"

#include <algorithm>
#include <iterator>

// A separate namespace, so that the short names for the table aren't visible elsewhere.
namespace script {

using enum TutorialStep;
using Input = TutorialInput;
using Hud = Lesson::HudRule;
using Target = Lesson::Target;
using Fairy = Lesson::FairyTarget;
using Start = Lesson::StartAction;
using End = Lesson::EndAction;

// clang-format off
constexpr Lesson kLessons[] = {
    // Lessons in the first dig site, the Cave of Beginnings.
    {.step = kBeginning, .name = "1", .completedBy = Input::kDigSiteEntered, .hasDialogue = false},
    {.step = kWakeUp, .name = "2", .completedBy = Input::kNext},
    {.step = kFirstBlock, .name = "3", .completedBy = Input::kBlockDestroyed, .focusCell = {11, 17},
     .target = Target::kDigSiteCell, .targetCell = {11, 15}},
    {.step = kLookForCoal, .name = "4", .completedBy = Input::kCoalRevealed, .resumeStep = kLookForCoal,
     .completedPhase = 0, .hasDialogue = false, .startAction = Start::kCloseDialogue},
    {.step = kCoal, .name = "5", .completedBy = Input::kEnemyRevealed, .resumeStep = kCoal, .saveAfterDialogue = true,
     .fairyTarget = Fairy::kToFoundCell, .endAction = End::kCloseDialogue},
    {.step = kEnemy, .name = "6", .completedBy = Input::kNext, .fairyTarget = Fairy::kToFoundCell},
    {.step = kHealth, .name = "7", .completedBy = Input::kBlueprintFound, .resumeStep = kHealth,
     .saveAfterDialogue = true, .fairyTarget = Fairy::kToHealth, .endAction = End::kCloseDialogue},
    {.step = kBalloonFound, .name = "7BlueprintPopup", .completedBy = Input::kBlueprintShown,
     .resumeStep = kToWorkshop, .completedPhase = 1, .hasDialogue = false},
    {.step = kBalloonShown, .name = "8Save", .completedBy = Input::kBlueprintCollected, .hasDialogue = false},
    {.step = kToWorkshop, .name = "8", .completedBy = Input::kForgeTabShown, .endAction = End::kOpenForge},

    // The player forges the balloon in the workshop, then returns to the cave and leaves it.
    {.step = kForge, .name = "9", .completedBy = Input::kNext},
    {.step = kCraft, .name = "10", .completedBy = Input::kCrafted, .startAction = Start::kGiveMaterials,
     .target = Target::kForgeButton},
    {.step = kCrafting, .name = "11", .completedBy = Input::kNext, .resumeStep = kCrafting, .hasDialogue = false,
     .startAction = Start::kPauseCraft},
    {.step = kHurry, .name = "12", .completedBy = Input::kHurried, .startAction = Start::kPauseCraft,
     .target = Target::kForgeButton},
    {.step = kHurried, .name = "13", .completedBy = Input::kNext, .resumeStep = kHurried, .hasDialogue = false},
    {.step = kClaim, .name = "14", .completedBy = Input::kClaimed, .waitForTap = false, .startAction = Start::kFinishCraft,
     .target = Target::kForgeButton},
    {.step = kClaimed, .name = "14a", .completedBy = Input::kDigSiteEntered, .resumeStep = kToExit, .completedPhase = 2,
     .hasDialogue = false, .startAction = Start::kGoToDigSite, .digSite = 1},
    {.step = kBackInCave, .name = "14b", .completedBy = Input::kNext},
    {.step = kToExit, .name = "15", .completedBy = Input::kMapEntered, .target = Target::kExit},

    // Lessons on the map of the first continent, Ismia. They lead to the second dig site, Blackrock Mine.
    {.step = kTakeOff, .name = "16", .completedBy = Input::kNext, .hasDialogue = false, .startAction = Start::kLandOnCave},
    {.step = kNewLand, .name = "17", .completedBy = Input::kNext, .focusCell = {11, 13}},
    {.step = kHouse, .name = "18", .completedBy = Input::kNext, .focusCell = {14, 17}},
    {.step = kCave, .name = "19", .completedBy = Input::kNext, .focusCell = {11, 13}},
    {.step = kFog1, .name = "20", .completedBy = Input::kCellRevealed, .focusCell = {17, 12}, .target = Target::kMapCell,
     .targetCell = {17, 11}},
    {.step = kPickups, .name = "21", .completedBy = Input::kNext, .resumeStep = kPickups},
    {.step = kFog2, .name = "22", .completedBy = Input::kCellRevealed, .focusCell = {20, 14}, .target = Target::kMapCell,
     .targetCell = {20, 13}},
    {.step = kRipples, .name = "23", .completedBy = Input::kNext, .resumeStep = kRipples,
     .startAction = Start::kShowRipples},
    {.step = kFog3, .name = "24", .completedBy = Input::kCellRevealed, .focusCell = {21, 14}, .target = Target::kMapCell,
     .targetCell = {21, 13}},
    {.step = kMoreRipples, .name = "25", .completedBy = Input::kNext, .resumeStep = kMoreRipples,
     .startAction = Start::kShowRipples},
    {.step = kFog4, .name = "26", .completedBy = Input::kCellRevealed, .focusCell = {23, 20}, .target = Target::kMapCell,
     .targetCell = {23, 19}},
    {.step = kManyRipples, .name = "27", .completedBy = Input::kNext, .resumeStep = kManyRipples,
     .startAction = Start::kShowRipples},
    {.step = kFog5, .name = "28", .completedBy = Input::kCellRevealed, .focusCell = {23, 21}, .target = Target::kMapCell,
     .targetCell = {23, 20}},

    // The player finds Blackrock Mine and a blueprint in it, then forges and equips a better pick.
    {.step = kMineFound, .name = "29", .completedBy = Input::kBlueprintFound, .hudRule = Hud::kExitLocked,
     .resumeStep = kMineFound, .completedPhase = 3, .digSite = 2, .endAction = End::kEnterMine},
    {.step = kPickFound, .name = "29BlueprintPopup", .completedBy = Input::kBlueprintShown, .hudRule = Hud::kExitLocked,
     .resumeStep = kNewPick, .hasDialogue = false},
    {.step = kPickShown, .name = "30Save", .completedBy = Input::kBlueprintCollected, .hudRule = Hud::kExitLocked,
     .hasDialogue = false},
    {.step = kNewPick, .name = "30", .completedBy = Input::kNext, .hudRule = Hud::kExitLocked, .resumeStep = kNewPick},
    {.step = kShortcut, .name = "31", .completedBy = Input::kEquipTabShown, .hudRule = Hud::kExitLocked,
     .target = Target::kWorkshop},
    {.step = kEquipTab, .name = "32", .completedBy = Input::kNext},
    {.step = kToForge, .name = "33", .completedBy = Input::kForgeTabShown, .waitForTap = false,
     .target = Target::kForgeTab},
    {.step = kCraftPick, .name = "34", .completedBy = Input::kCrafted, .startAction = Start::kGiveMaterials,
     .target = Target::kForgeButton},
    {.step = kCraftingPick, .name = "35", .completedBy = Input::kNext, .resumeStep = kCraftingPick, .completedPhase = 4,
     .hasDialogue = false, .startAction = Start::kPauseCraft},
    {.step = kHurryPick, .name = "36", .completedBy = Input::kHurried, .startAction = Start::kPauseCraft,
     .target = Target::kForgeButton},
    {.step = kHurriedPick, .name = "37", .completedBy = Input::kNext, .resumeStep = kHurriedPick, .hasDialogue = false},
    {.step = kClaimPick, .name = "38", .completedBy = Input::kClaimed, .startAction = Start::kFinishCraft,
     .target = Target::kForgeButton},
    {.step = kPickClaimed, .name = "39", .completedBy = Input::kNext, .resumeStep = kPickClaimed},
    {.step = kToEquipTab, .name = "40", .completedBy = Input::kEquipTabShown, .waitForTap = false,
     .target = Target::kEquipTab},
    {.step = kChoosePick, .name = "41", .completedBy = Input::kEquipPopupShown, .waitForTap = false,
     .target = Target::kSecondPick},
    {.step = kEquipPick, .name = "42", .completedBy = Input::kEquipped, .resumeStep = kEquipPick, .hasDialogue = false,
     .startAction = Start::kCloseDialogue, .target = Target::kEquipButton},
    {.step = kToMine, .name = "43", .completedBy = Input::kBackTapped, .target = Target::kBackButton},
    {.step = kWorkshopLeft, .name = "44", .completedBy = Input::kDigSiteEntered, .hudRule = Hud::kWorkshopAllowed,
     .resumeStep = kWorkshopLeft, .completedPhase = 5, .hasDialogue = false, .startAction = Start::kGoToDigSite,
     .digSite = 2},

    // Lessons in Blackrock Mine: the player finds and uses the first hint, the Seeing Eye.
    {.step = kBackInMine, .name = "45", .completedBy = Input::kHintFound, .hudRule = Hud::kWorkshopAllowed,
     .endAction = End::kCloseDialogue},
    {.step = kHintFound, .name = "46", .completedBy = Input::kNext, .hudRule = Hud::kConsumablesAllowed, .resumeStep = kHintFound,
     .startAction = Start::kShowConsumables},
    {.step = kUseHint, .name = "47", .completedBy = Input::kHintUsed, .hudRule = Hud::kConsumablesAllowed, .waitForTap = false,
     .target = Target::kHint},
    {.step = kHintUsed, .name = "48", .completedBy = Input::kNext, .hudRule = Hud::kConsumablesAllowed, .resumeStep = kMineOpen,
     .completedPhase = 6, .delay = 500, .focusCell = {10, 13}, .endAction = End::kUnlockExit},
    {.step = kMineOpen, .name = "49", .completedBy = Input::kMapEntered, .hudRule = Hud::kFull, .focusCell = {14, 11},
     .endAction = End::kCloseDialogue},

    // One lesson on each continent, and one in its ruin.
    {.step = kEnergy, .name = "50", .completedBy = Input::kRuinEntered1, .hudRule = Hud::kFull, .resumeStep = kEnergy,
     .saveAfterDialogue = true, .startAction = Start::kEnableEnergyCost, .fairyTarget = Fairy::kToEnergy,
     .endAction = End::kCloseDialogue},
    {.step = kRuin1, .name = "51", .completedBy = Input::kContinentEntered2, .hudRule = Hud::kFull,
     .resumeStep = kRuin1, .endAction = End::kCloseDialogue},
    {.step = kContinent2, .name = "52", .completedBy = Input::kRuinEntered2, .hudRule = Hud::kFull,
     .resumeStep = kContinent2, .endAction = End::kCloseDialogue},
    {.step = kRuin2, .name = "53", .completedBy = Input::kContinentEntered3, .hudRule = Hud::kFull,
     .resumeStep = kRuin2, .endAction = End::kCloseDialogue},
    {.step = kContinent3, .name = "54", .completedBy = Input::kRuinEntered3, .hudRule = Hud::kFull,
     .resumeStep = kContinent3, .endAction = End::kCloseDialogue},
    {.step = kRuin3, .name = "55", .completedBy = Input::kContinentEntered4, .hudRule = Hud::kFull,
     .resumeStep = kRuin3, .endAction = End::kCloseDialogue},
    {.step = kContinent4, .name = "56", .completedBy = Input::kRuinEntered4, .hudRule = Hud::kFull,
     .resumeStep = kContinent4, .endAction = End::kCloseDialogue},
    {.step = kRuin4, .name = "57", .completedBy = Input::kContinentEntered5, .hudRule = Hud::kFull,
     .resumeStep = kRuin4, .endAction = End::kCloseDialogue},
    {.step = kContinent5, .name = "58", .completedBy = Input::kRuinEntered5, .hudRule = Hud::kFull,
     .resumeStep = kContinent5, .endAction = End::kCloseDialogue},
    {.step = kRuin5, .name = "59", .completedBy = Input::kMachineFound, .hudRule = Hud::kFull, .resumeStep = kRuin5,
     .endAction = End::kCloseDialogue},

    // The last lessons: the player finds and forges the machine for the journey home.
    {.step = kMachineFound, .name = "60Save", .completedBy = Input::kMachineCollected, .hudRule = Hud::kFull,
     .resumeStep = kMachine, .hasDialogue = false},
    {.step = kMachine, .name = "60", .completedBy = Input::kMachineClaimed, .hudRule = Hud::kFull,
     .endAction = End::kCloseDialogue},
    {.step = kMachineClaimed, .name = "61", .completedBy = Input::kMapEntered, .hudRule = Hud::kFull, .hasDialogue = false,
     .startAction = Start::kGoToMap},
    {.step = kFarewell, .name = "62", .completedBy = Input::kNone, .hudRule = Hud::kFull, .endAction = End::kShowFinalCutScene},
};
// clang-format on

static_assert([] {
    for (size_t index = 0; index < std::size(kLessons); ++index)
        if (static_cast<size_t>(kLessons[index].step) != index) return false;
    return kLessons[std::size(kLessons) - 1].step == kFarewell;
}());

// After a restart, the title opens the screen of the next phase, and the tutorial continues at `resumeStep`.
// So a lesson that completes a phase must have a `resumeStep`.
static_assert(std::ranges::all_of(kLessons, [](const Lesson& lesson) {
    return !lesson.completedPhase || lesson.resumeStep;
}));

constexpr Detour kDetours[] = {
    // The player may close the game during these lessons. When the lesson's screen opens again, the
    // tutorial explains what to do.
    {kCrafting, Input::kForgeTabShown, kHurry},
    {kHurried, Input::kForgeTabShown, kClaim},
    {kPickups, Input::kMapEntered, kPickups},
    {kRipples, Input::kMapEntered, kRipples},
    {kMoreRipples, Input::kMapEntered, kMoreRipples},
    {kManyRipples, Input::kMapEntered, kManyRipples},
    {kNewPick, Input::kDigSiteEntered, kNewPick},
    {kCraftingPick, Input::kForgeTabShown, kHurryPick},
    {kHurriedPick, Input::kForgeTabShown, kClaimPick},
    {kPickClaimed, Input::kForgeTabShown, kPickClaimed},
    {kEquipPick, Input::kForgeTabShown, kToEquipTab},
    {kHintFound, Input::kDigSiteEntered, kHintFound},

    // These lessons wait until the player finds coal and an enemy. When the game is started again, the cave
    // may have no coal or enemy left. Then the lessons end when the player finds the blueprint.
    {kLookForCoal, Input::kBlueprintFound, kBalloonFound},
    {kCoal, Input::kBlueprintFound, kBalloonFound},

    // If the settings were lost, the tutorial starts again in a cave where the first block is already
    // destroyed. Then skip the lesson about this block.
    {kWakeUp, Input::kBlockDestroyed, kLookForCoal},

    // The hero may die after finding the blueprint, before its popup is closed. After the revival, the player
    // is in the cave again. The tutorial then explains the way to the workshop.
    {kToWorkshop, Input::kDigSiteEntered, kToWorkshop},

    // The last item of the game, the Rescue Machine, stays in the forge after the end of the game. If the
    // player claims it again, the end is shown again.
    {kFarewell, Input::kMachineClaimed, kMachineClaimed},
};

}  // namespace script

const Lesson& lessonOf(TutorialStep step) { return script::kLessons[static_cast<size_t>(step)]; }

const Lesson* lessonNamed(std::string_view name) {
    const auto found = std::ranges::find_if(script::kLessons,
                                            [&](const Lesson& lesson) { return lesson.fullName() == name; });
    return found == std::end(script::kLessons) ? nullptr : found;
}

std::span<const Lesson> allLessons() { return script::kLessons; }

std::span<const Detour> detours() { return script::kDetours; }
