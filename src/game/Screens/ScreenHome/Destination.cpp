#include "game/Screens/ScreenHome/Destination.h"

#include <iterator>

#include "game/Configs/SettingKeys.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

// By the first phase of the tutorial that is not completed.
constexpr Destination kWhileLearning[] = {
    Destination::kIntro,         Destination::kFirstDigSite, Destination::kForge,        Destination::kMap,
    Destination::kSecondDigSite, Destination::kForge,        Destination::kSecondDigSite};
static_assert(std::size(kWhileLearning) == std::size(kSettingTutorialPhases));

}  // namespace

std::optional<Destination> tutorialDestination() {
    for (size_t phase = 0; phase < std::size(kWhileLearning); ++phase)
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[phase])) return kWhileLearning[phase];
    return {};
}

Destination nextDestination(bool isHeroAlive) {
    return isHeroAlive ? tutorialDestination().value_or(Destination::kMap) : Destination::kRevive;
}
