#include "game/World/ContinentVisit.h"

#include <cmath>

#include "game/Player/EnergyManager.h"
#include "game/Player/Rewards.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace {

constexpr int kFarthestSite = 10;  // cells
constexpr int kCoinsForSite = 5;

}  // namespace

std::optional<int> nearestSiteDistance(const ContinentConfiguration& continent, Place place) {
    const auto isHidden = [&](Place cell) {
        return continent.contains(cell) && at(continent.explorationLayer.map, cell) != 0 &&
               at(continent.explorationLayerState, cell) == kBlockStateIdle;
    };
    for (int distance = 0; distance <= kFarthestSite; ++distance)
        for (int across = -distance; across <= distance; ++across) {
            const int down = distance - std::abs(across);
            if (isHidden({place.col + across, place.row + down}) ||
                isHidden({place.col + across, place.row - down}))
                return distance;
        }
    return {};
}

ContinentVisit::ContinentVisit(Random& random)
    : random_(random),
      level_(ContinentLevelsManager::getLevel()),
      continent_(ContinentLevelsManager::getConfiguration(level_.index)) {
    bool isNewFound = false;
    forEachPlace(continent_.columns(), continent_.rows(), [&](Place place) {
        if (codeAt(place) <= 0) return;
        const DigSiteSummary& site =
            sites_.emplace(place, summaryOf(level_.index, codeAt(place))).first->second;
        // The last dig may have emptied the site.
        const bool isDone = !site.isStoneMan() && !site.hasHiddenItems();
        if (stateAt(place) == kBlockStateEmpty && !site.isStoneMan()) {
            // It came with an update, where the player had already lifted the fog.
            ++level_.savedInfos.digSitesRevealed;
            isNewFound = true;
        }
        if (stateAt(place) != kBlockStateIdle)
            setState(place, isDone ? kBlockStateTargetNoItems : kBlockStateTarget);
    });
    if (!isNewFound) return;
    const SavedTogether all;
    ZBSettings::save();
    save(Files::Durability::kProcess);
}

ContinentVisit::Action ContinentVisit::actionAt(Place place) const {
    if (!continent_.contains(place)) return Action::kNone;
    const BlockState state = stateAt(place);
    const bool isFound = state == kBlockStateTarget || state == kBlockStateTargetNoItems;
    if (codeAt(place) != 0 && isFound) return Action::kVisit;
    if (!EnergyManager::canAct()) return Action::kOfferEnergy;
    return state == kBlockStateIdle ? Action::kReveal : Action::kNone;
}

Revelation ContinentVisit::reveal(Place place) {
    const SavedTogether all;
    Revelation found{.site = codeAt(place), .pickups = drawPickups()};
    setState(place, found.site == 0 ? kBlockStateEmpty : kBlockStateTarget);
    continent_.lastPlace = place;
    if (found.site == 0) {
        found.siteDistance = nearestSiteDistance(continent_, place);
    } else {
        found.isStoneMan = siteAt(place).isStoneMan();
        if (!found.isStoneMan) {
            ++level_.savedInfos.digSitesRevealed;
            found.pickups.push_back({kCollectibleTypeCoin, kCoinsForSite});
        }
    }
    EnergyManager::useEnergy(EnergyManager::costOfAction());
    found.pickups = Rewards::owe(std::move(found.pickups));
    ZBSettings::save();  // the continent's counts
    save(Files::Durability::kProcess);
    return found;
}

void ContinentVisit::landOnEmptySite(Place place) {
    const SavedTogether all;
    if (stateAt(place) == kBlockStateIdle) ++level_.savedInfos.digSitesRevealed;
    setState(place, kBlockStateTargetNoItems);
    moveBalloon(place);
    ZBSettings::save();
    save(Files::Durability::kProcess);
}

std::vector<Drop> ContinentVisit::drawPickups() {
    const ContinentLevel& level = *level_.level;
    std::vector<Drop> pickups;
    const auto draw = [&](CollectibleType type, const std::vector<Weighted>& chance) {
        const auto amount = static_cast<int>(drawNumberFromDistribution(chance, random_).value_or(0));
        if (amount > 0) pickups.push_back({type, amount});
    };
    draw(kCollectibleTypeEnergy, level.energyChance);
    draw(kCollectibleTypeCoin, level.coinChance);
    draw(kCollectibleTypeHeart, level.heartChance);
    return pickups;
}

void ContinentVisit::save(Files::Durability durability) const {
    ContinentLevelsManager::saveConfiguration(level_.index, continent_, durability);
}
