#include "game/Screens/ScreenHome/Road.h"

#include <iterator>

#include "game/Configs/Constants.h"
#include "zblibrary/stores/ZBSettings.h"

namespace {

// By the first phase of the tutorial that is not completed.
constexpr Destination kWhileLearning[] = {
    Destination::kIntro,         Destination::kFirstDigSite, Destination::kForge,        Destination::kMap,
    Destination::kSecondDigSite, Destination::kForge,        Destination::kSecondDigSite};
static_assert(std::size(kWhileLearning) == std::size(kSettingTutorialPhases));

}  // namespace

Destination nextDestination(bool isHeroAlive) {
    if (!isHeroAlive) return Destination::kRevive;
    for (size_t phase = 0; phase < std::size(kWhileLearning); ++phase)
        if (!ZBSettings::read<bool>(kSettingTutorialPhases[phase])) {
            ZBSettings::write(kSettingEnergyForAction, 0);  // learning costs nothing
            return kWhileLearning[phase];
        }
    ZBSettings::write(kSettingEnergyForAction, 1);
    return Destination::kMap;
}
