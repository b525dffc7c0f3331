#include "game/Tutorial/Lessons.h"

#include <algorithm>
#include <iterator>

// A table reads best with short names, which stay in here.
namespace script {

using enum TutorialStep;
using Input = TutorialInput;
using Hud = Lesson::Hud;
using Target = Lesson::Target;
using Fairy = Lesson::Fairy;
using Deed = Lesson::Deed;
using After = Lesson::After;

// clang-format off
constexpr Lesson kLessons[] = {
    // The Cave of Beginnings.
    {.step = kBeginning, .name = "1", .until = Input::kDigSiteEntered, .talks = false},
    {.step = kWakeUp, .name = "2", .until = Input::kNext},
    {.step = kFirstBlock, .name = "3", .until = Input::kBlockDestroyed, .view = {11, 17},
     .target = Target::kDigSiteCell, .cell = {11, 15}},
    {.step = kLookForCoal, .name = "4", .until = Input::kCoalRevealed, .resumesAt = kLookForCoal,
     .endsPhase = 0, .talks = false, .deed = Deed::kCloseBox},
    {.step = kCoal, .name = "5", .until = Input::kEnemyRevealed, .resumesAt = kCoal, .savesAfterTalk = true,
     .fairy = Fairy::kToFind, .after = After::kCloseBox},
    {.step = kEnemy, .name = "6", .until = Input::kNext, .fairy = Fairy::kToFind},
    {.step = kHealth, .name = "7", .until = Input::kBlueprintFound, .resumesAt = kHealth,
     .savesAfterTalk = true, .fairy = Fairy::kToHealth, .after = After::kCloseBox},
    {.step = kBalloonFound, .name = "7BlueprintPopup", .until = Input::kBlueprintShown,
     .resumesAt = kToWorkshop, .endsPhase = 1, .talks = false},
    {.step = kBalloonShown, .name = "8Save", .until = Input::kBlueprintCollected, .talks = false},
    {.step = kToWorkshop, .name = "8", .until = Input::kForgeShown, .after = After::kOpenForge},

    // The workshop: forging the balloon.
    {.step = kForge, .name = "9", .until = Input::kNext},
    {.step = kCraft, .name = "10", .until = Input::kCrafted, .deed = Deed::kSupplyForge,
     .target = Target::kForgeButton},
    {.step = kCrafting, .name = "11", .until = Input::kNext, .resumesAt = kCrafting, .talks = false,
     .deed = Deed::kStopForge},
    {.step = kHurry, .name = "12", .until = Input::kHurried, .deed = Deed::kStopForge,
     .target = Target::kForgeButton},
    {.step = kHurried, .name = "13", .until = Input::kNext, .resumesAt = kHurried, .talks = false},
    {.step = kClaim, .name = "14", .until = Input::kClaimed, .waitsForTap = false, .deed = Deed::kEndForging,
     .target = Target::kForgeButton},
    {.step = kClaimed, .name = "14a", .until = Input::kDigSiteEntered, .resumesAt = kToExit, .endsPhase = 2,
     .talks = false, .deed = Deed::kGoToDigSite, .digSite = 1},
    {.step = kBackInCave, .name = "14b", .until = Input::kNext},
    {.step = kToExit, .name = "15", .until = Input::kMapEntered, .target = Target::kExit},

    // Ismia from above, and the way to Blackrock Mine.
    {.step = kTakeOff, .name = "16", .until = Input::kNext, .talks = false, .deed = Deed::kLandOnCave},
    {.step = kNewLand, .name = "17", .until = Input::kNext, .view = {11, 13}},
    {.step = kHouse, .name = "18", .until = Input::kNext, .view = {14, 17}},
    {.step = kCave, .name = "19", .until = Input::kNext, .view = {11, 13}},
    {.step = kFog1, .name = "20", .until = Input::kCellRevealed, .view = {17, 12}, .target = Target::kMapCell,
     .cell = {17, 11}},
    {.step = kPickups, .name = "21", .until = Input::kNext, .resumesAt = kPickups},
    {.step = kFog2, .name = "22", .until = Input::kCellRevealed, .view = {20, 14}, .target = Target::kMapCell,
     .cell = {20, 13}},
    {.step = kRipples, .name = "23", .until = Input::kNext, .resumesAt = kRipples,
     .deed = Deed::kShowRipples},
    {.step = kFog3, .name = "24", .until = Input::kCellRevealed, .view = {21, 14}, .target = Target::kMapCell,
     .cell = {21, 13}},
    {.step = kMoreRipples, .name = "25", .until = Input::kNext, .resumesAt = kMoreRipples,
     .deed = Deed::kShowRipples},
    {.step = kFog4, .name = "26", .until = Input::kCellRevealed, .view = {23, 20}, .target = Target::kMapCell,
     .cell = {23, 19}},
    {.step = kManyRipples, .name = "27", .until = Input::kNext, .resumesAt = kManyRipples,
     .deed = Deed::kShowRipples},
    {.step = kFog5, .name = "28", .until = Input::kCellRevealed, .view = {23, 21}, .target = Target::kMapCell,
     .cell = {23, 20}},

    // Blackrock Mine, and the workshop again: the first better pick.
    {.step = kMineFound, .name = "29", .until = Input::kBlueprintFound, .hud = Hud::kExitLocked,
     .resumesAt = kMineFound, .endsPhase = 3, .digSite = 2, .after = After::kEnterMine},
    {.step = kPickFound, .name = "29BlueprintPopup", .until = Input::kBlueprintShown, .hud = Hud::kExitLocked,
     .resumesAt = kNewPick, .talks = false},
    {.step = kPickShown, .name = "30Save", .until = Input::kBlueprintCollected, .hud = Hud::kExitLocked,
     .talks = false},
    {.step = kNewPick, .name = "30", .until = Input::kNext, .hud = Hud::kExitLocked, .resumesAt = kNewPick},
    {.step = kShortcut, .name = "31", .until = Input::kShelvesShown, .hud = Hud::kExitLocked,
     .target = Target::kWorkshop},
    {.step = kShelves, .name = "32", .until = Input::kNext},
    {.step = kToForge, .name = "33", .until = Input::kForgeShown, .waitsForTap = false,
     .target = Target::kForgeTab},
    {.step = kCraftPick, .name = "34", .until = Input::kCrafted, .deed = Deed::kSupplyForge,
     .target = Target::kForgeButton},
    {.step = kCraftingPick, .name = "35", .until = Input::kNext, .resumesAt = kCraftingPick, .endsPhase = 4,
     .talks = false, .deed = Deed::kStopForge},
    {.step = kHurryPick, .name = "36", .until = Input::kHurried, .deed = Deed::kStopForge,
     .target = Target::kForgeButton},
    {.step = kHurriedPick, .name = "37", .until = Input::kNext, .resumesAt = kHurriedPick, .talks = false},
    {.step = kClaimPick, .name = "38", .until = Input::kClaimed, .deed = Deed::kEndForging,
     .target = Target::kForgeButton},
    {.step = kPickClaimed, .name = "39", .until = Input::kNext, .resumesAt = kPickClaimed},
    {.step = kToShelves, .name = "40", .until = Input::kShelvesShown, .waitsForTap = false,
     .target = Target::kEquipTab},
    {.step = kChoosePick, .name = "41", .until = Input::kEquipmentShown, .waitsForTap = false,
     .target = Target::kSecondPick},
    {.step = kEquipPick, .name = "42", .until = Input::kEquipped, .resumesAt = kEquipPick, .talks = false,
     .deed = Deed::kCloseBox, .target = Target::kEquipButton},
    {.step = kToMine, .name = "43", .until = Input::kBackTapped, .target = Target::kBackButton},
    {.step = kWorkshopLeft, .name = "44", .until = Input::kDigSiteEntered, .hud = Hud::kWorkshopAllowed,
     .resumesAt = kWorkshopLeft, .endsPhase = 5, .talks = false, .deed = Deed::kGoToDigSite,
     .digSite = 2},

    // The chest with the Seeing Eye.
    {.step = kBackInMine, .name = "45", .until = Input::kEyeFound, .hud = Hud::kWorkshopAllowed,
     .after = After::kCloseBox},
    {.step = kEyeFound, .name = "46", .until = Input::kNext, .hud = Hud::kBagAllowed, .resumesAt = kEyeFound,
     .deed = Deed::kShowBag},
    {.step = kUseEye, .name = "47", .until = Input::kHintUsed, .hud = Hud::kBagAllowed, .waitsForTap = false,
     .target = Target::kHint},
    {.step = kEyeUsed, .name = "48", .until = Input::kNext, .hud = Hud::kBagAllowed, .resumesAt = kMineOpen,
     .endsPhase = 6, .delay = 500, .view = {10, 13}, .after = After::kUnlockExit},
    {.step = kMineOpen, .name = "49", .until = Input::kMapEntered, .hud = Hud::kWhole, .view = {14, 11},
     .after = After::kCloseBox},

    // One talk in each land and in its first ruin.
    {.step = kEnergy, .name = "50", .until = Input::kRuinEntered1, .hud = Hud::kWhole, .resumesAt = kEnergy,
     .savesAfterTalk = true, .deed = Deed::kStartEnergy, .fairy = Fairy::kToEnergy,
     .after = After::kCloseBox},
    {.step = kRuin1, .name = "51", .until = Input::kContinentEntered2, .hud = Hud::kWhole,
     .resumesAt = kRuin1, .after = After::kCloseBox},
    {.step = kContinent2, .name = "52", .until = Input::kRuinEntered2, .hud = Hud::kWhole,
     .resumesAt = kContinent2, .after = After::kCloseBox},
    {.step = kRuin2, .name = "53", .until = Input::kContinentEntered3, .hud = Hud::kWhole,
     .resumesAt = kRuin2, .after = After::kCloseBox},
    {.step = kContinent3, .name = "54", .until = Input::kRuinEntered3, .hud = Hud::kWhole,
     .resumesAt = kContinent3, .after = After::kCloseBox},
    {.step = kRuin3, .name = "55", .until = Input::kContinentEntered4, .hud = Hud::kWhole,
     .resumesAt = kRuin3, .after = After::kCloseBox},
    {.step = kContinent4, .name = "56", .until = Input::kRuinEntered4, .hud = Hud::kWhole,
     .resumesAt = kContinent4, .after = After::kCloseBox},
    {.step = kRuin4, .name = "57", .until = Input::kContinentEntered5, .hud = Hud::kWhole,
     .resumesAt = kRuin4, .after = After::kCloseBox},
    {.step = kContinent5, .name = "58", .until = Input::kRuinEntered5, .hud = Hud::kWhole,
     .resumesAt = kContinent5, .after = After::kCloseBox},
    {.step = kRuin5, .name = "59", .until = Input::kMachineFound, .hud = Hud::kWhole, .resumesAt = kRuin5,
     .after = After::kCloseBox},

    // The way home.
    {.step = kMachineFound, .name = "60Save", .until = Input::kMachineCollected, .hud = Hud::kWhole,
     .resumesAt = kMachine, .talks = false},
    {.step = kMachine, .name = "60", .until = Input::kMachineClaimed, .hud = Hud::kWhole,
     .after = After::kCloseBox},
    {.step = kMachineClaimed, .name = "61", .until = Input::kMapEntered, .hud = Hud::kWhole, .talks = false,
     .deed = Deed::kGoToMap},
    {.step = kFarewell, .name = "62", .until = Input::kNone, .hud = Hud::kWhole, .after = After::kGoHome},
};
// clang-format on

static_assert([] {
    for (size_t place = 0; place < std::size(kLessons); ++place)
        if (static_cast<size_t>(kLessons[place].step) != place) return false;
    return kLessons[std::size(kLessons) - 1].step == kFarewell;
}());

// The title leads past a phase to where the tutorial then goes on.
static_assert(std::ranges::all_of(kLessons, [](const Lesson& lesson) {
    return !lesson.endsPhase || lesson.resumesAt;
}));

constexpr Detour kDetours[] = {
    // A player who starts the game again is led to a screen by the title, and told anew what to do.
    {kCrafting, Input::kForgeShown, kHurry},
    {kHurried, Input::kForgeShown, kClaim},
    {kPickups, Input::kMapEntered, kPickups},
    {kRipples, Input::kMapEntered, kRipples},
    {kMoreRipples, Input::kMapEntered, kMoreRipples},
    {kManyRipples, Input::kMapEntered, kManyRipples},
    {kNewPick, Input::kDigSiteEntered, kNewPick},
    {kCraftingPick, Input::kForgeShown, kHurryPick},
    {kHurriedPick, Input::kForgeShown, kClaimPick},
    {kPickClaimed, Input::kForgeShown, kPickClaimed},
    {kEquipPick, Input::kForgeShown, kToShelves},
    {kEyeFound, Input::kDigSiteEntered, kEyeFound},

    // After a restart there may be no coal or enemy left to wait for.
    {kLookForCoal, Input::kBlueprintFound, kBalloonFound},
    {kCoal, Input::kBlueprintFound, kBalloonFound},

    // A hero who died over the blueprint is back in the cave.
    {kToWorkshop, Input::kDigSiteEntered, kToWorkshop},

    // The machine stays in the forge: who claims it again flies home again.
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
