#include "game/Forge/BlueprintCompletedManager.h"

#include <algorithm>

#include "game/Configs/Constants.h"
#include "game/Player/DBInfoManager.h"
#include "zblibrary/progress/ZBRealWorldClocks.h"
#include "zblibrary/stores/ZBSettings.h"

namespace BlueprintCompletedManager {

namespace {
// The last item of the game. Its clock is never cleared.
constexpr std::string_view kFinalProduct = "kProductBluePrint39";
}  // namespace

std::vector<IncompletedCraft> getIncompletedCrafts() {
    std::vector<IncompletedCraft> crafts;
    for (const auto& [product, clock] : ZBRealWorldClocks::storedClocks()) {
        const double rest = clock.remainingTime();
        const auto blueprint = DBInfoManager::getBlueprintByProduct(product);
        if (rest > 0 && blueprint) crafts.push_back({DBInfoManager::getBlueprintItemName(*blueprint), rest});
    }
    return crafts;
}

bool haveCompletedCrafts() {
    const bool isGameFinished = ZBSettings::read<bool>(kSettingGameFinished);
    return std::ranges::any_of(ZBRealWorldClocks::storedClocks(), [&](const auto& entry) {
        const auto& [product, clock] = entry;
        return clock.remainingTime() <= 0 && !(isGameFinished && product == kFinalProduct);
    });
}

}  // namespace BlueprintCompletedManager
