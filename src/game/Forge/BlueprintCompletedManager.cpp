#include "game/Forge/BlueprintCompletedManager.h"

#include <algorithm>

#include "game/Configs/SettingKeys.h"
#include "game/Forge/Forge.h"
#include "zblibrary/storage/ZBSettings.h"

namespace BlueprintCompletedManager {

std::vector<IncompletedCraft> getIncompletedCrafts() {
    std::vector<IncompletedCraft> crafts;
    for (const auto& [product, clock] : ZBRealWorldClocks::storedClocks()) {
        const double secondsLeft = clock.remainingTime();
        const auto blueprint = DBInfoManager::getBlueprintByProduct(product);
        if (secondsLeft > 0 && blueprint)
            crafts.push_back({DBInfoManager::getBlueprintItemName(*blueprint), secondsLeft});
    }
    return crafts;
}

bool haveCompletedCrafts() {
    const auto clocks = ZBRealWorldClocks::storedClocks();
    return std::ranges::any_of(DBInfoManager::getAvailableBlueprints(), [&](const Blueprint& blueprint) {
        const auto clock = clocks.find(blueprint.product);
        return clock != clocks.end() && clock->second.remainingTime() <= 0 && !isFinalAndSeen(blueprint);
    });
}

bool isFinalAndSeen(const Blueprint& blueprint) {
    return blueprint.id == Forge::kFinalBlueprintId && ZBSettings::read<bool>(kSettingGameFinished);
}

}  // namespace BlueprintCompletedManager
