#include "game/Configs/UpgradableConfig.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "game/Configs/Credits.h"
#include "platform/Errors.h"
#include "zblibrary/storage/ZBTagsManager.h"

namespace {

struct Track {
    std::string_view name;
    std::string_view title;
    std::string_view imageName;
    int diamondsForLevel[5];
    // {0} is the value of the next level, {1} the current value.
    std::string_view description;
    std::string_view lastDescription;
};

constexpr Track kTracks[] = {
    {kUpgradableLife,
     "Max Health",
     "icon_maxhealth",
     {0, 3, 6, 9, 12},
     "Increase to {0}.\nCurrent: {1}",
     "Maxed out!\nCurrent: {1}"},
    {kUpgradableEnergyAmount,
     "Max Energy",
     "icon_maxenergy",
     {0, 5, 10, 15, 20},
     "Increase to {0}.\nCurrent: {1}",
     "Maxed out.\nCurrent: {1}"},
    {kUpgradableEnergyTime,
     "Energy Recovery",
     "icon_recharge",
     {0, 5, 10, 15, 20},
     "Recover every {0} seconds.\nCurrent: {1} seconds",
     "Maxed out!\nCurrent: {1} seconds"},
};

// Returns one value per level. The publisher can change these values on the web (see `kTagContainer`). If the
// published values are invalid, returns the defaults.
std::vector<int> valuesOf(const Track& track) {
    const Json values = ZBTagsManager::getTable(track.name).at("values");
    const auto isNumber = [](const Json& value) { return value.is_number(); };
    if (values.is_array() && values.size() == std::size(track.diamondsForLevel) &&
        std::ranges::all_of(values, isNumber))
        return values;
    Errors::report(fmt::format(
        "{}: the published values aren't one number per level, so the defaults are used", track.name));
    return ZBTagsManager::getDefaultTable(track.name).at("values");
}

UpgradableConfiguration<UpgradeLevelInfo> makeUpgradable(const Track& track, const std::vector<int>& values) {
    UpgradableConfiguration<UpgradeLevelInfo> upgradable{.name = std::string(track.name),
                                                         .disableAnalytics = false};
    const std::size_t last = std::size(track.diamondsForLevel) - 1;
    for (std::size_t i = 0; i <= last; ++i) {
        const int next = values.at(std::min(i + 1, last));
        upgradable.levels.push_back({
            .chargeCredits = {{std::string(kCreditDiamonds),
                               {{std::string(kCreditDiamonds), double(track.diamondsForLevel[i])}}}},
            .info = {.title = std::string(track.title),
                     .imageName = std::string(track.imageName),
                     .description =
                         fmt::format(fmt::runtime(i < last ? track.description : track.lastDescription), next,
                                     values.at(i)),
                     .value = values.at(i)},
        });
    }
    return upgradable;
}

UpgradableConfiguration<BalloonLevelInfo> makeBalloon() {
    const struct {
        const char* title;
        const char* description;
    } levels[] = {
        {"Balloon", "Balloon"},
        {"Super Balloon", "Your balloon is now\nstrong enough to\ncross the ocean!"},
        {"Winter Explorer", "This upgraded burner\nwon't freeze when\nflying the cold\nsky of Kryos."},
        {"Flying Fortress",
         "Your balloon is\nnow reinforced with\ndwarfium plates, and\ncan resist harsh\nenvironments."},
        {"King of Skies",
         "Your balloon is\nnow powered with\nmagic materials, and\ncan cross the barrier\nprotecting Aesis!"},
    };
    UpgradableConfiguration<BalloonLevelInfo> balloon{.name = std::string(kUpgradableBalloon)};
    for (const auto& level : levels) {
        const int number = static_cast<int>(balloon.levels.size()) + 1;
        balloon.levels.push_back({
            .chargeCredits = {{"kChargeCredits", {}}},
            .info = {.title = level.title,
                     .imageName = fmt::format("balloon{}", number),
                     .description = level.description,
                     .unlockedLevel = number},
        });
    }
    return balloon;
}

}  // namespace

const UpgradableConfiguration<BalloonLevelInfo>& balloonUpgradable() {
    static const auto balloon = makeBalloon();
    return balloon;
}

const UpgradableConfiguration<UpgradeLevelInfo>& diamondUpgradable(std::string_view name) {
    static const auto upgradables = [] {
        std::vector<UpgradableConfiguration<UpgradeLevelInfo>> all;
        for (const Track& track : kTracks) all.push_back(makeUpgradable(track, valuesOf(track)));
        return all;
    }();
    for (const auto& upgradable : upgradables) {
        if (upgradable.name == name) return upgradable;
    }
    throw std::invalid_argument(fmt::format("diamondUpgradable: unknown upgradable {}", name));
}
