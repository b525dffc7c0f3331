#include "game/Screens/ScreenHome/Destination.h"

#include <iterator>

#include "game/Configs/SettingKeys.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

// Index: the first tutorial phase that isn't completed.
constexpr Destination kTutorialDestinations[] = {
    Destination::kIntro,         Destination::kFirstDigSite, Destination::kForge,        Destination::kMap,
    Destination::kSecondDigSite, Destination::kForge,        Destination::kSecondDigSite};
static_assert(std::size(kTutorialDestinations) == std::size(kSettingTutorialPhases));

}  // namespace

std::optional<Destination> tutorialDestination() {
    for (size_t phase = 0; phase < std::size(kTutorialDestinations); ++phase)
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[phase])) return kTutorialDestinations[phase];
    return {};
}

Destination nextDestination(bool isHeroAlive) {
    return isHeroAlive ? tutorialDestination().value_or(Destination::kMap) : Destination::kRevive;
}
