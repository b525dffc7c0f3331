#include "game/World/ContinentVisit.h"

#include <algorithm>
#include <cmath>

#include "game/Player/EnergyManager.h"
#include "game/Player/Rewards.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

constexpr int kMaxSiteDistance = 10;  // cells
constexpr int kCoinsForSite = 5;

}  // namespace

std::optional<int> nearestSiteDistance(const ContinentConfiguration& continent, CellCoord coord) {
    const auto isHidden = [&](CellCoord cell) {
        return continent.contains(cell) && at(continent.explorationLayer.map, cell) != 0 &&
               at(continent.explorationLayerState, cell) == kBlockStateIdle;
    };
    for (int distance = 0; distance <= kMaxSiteDistance; ++distance)
        for (int across = -distance; across <= distance; ++across) {
            const int down = distance - std::abs(across);
            if (isHidden({coord.col + across, coord.row + down}) ||
                isHidden({coord.col + across, coord.row - down}))
                return distance;
        }
    return {};
}

ContinentVisit::ContinentVisit(Random& random)
    : random_(random),
      level_(ContinentLevelsManager::getLevel()),
      continent_(ContinentLevelsManager::getConfiguration(level_.index)) {
    bool hasNewSites = false;
    forEachCell(continent_.columns(), continent_.rows(), [&](CellCoord coord) {
        if (codeAt(coord) <= 0) return;
        const DigSiteSummary& site =
            sites_.emplace(coord, readDigSiteSummary(level_.index, codeAt(coord))).first->second;
        // The saved state of the cell may be old: the player may have found the last hidden object of the
        // site since the previous visit.
        const bool isDone = !site.isStoneMan() && !site.hasHiddenItems();
        if (stateAt(coord) == kBlockStateEmpty && !site.isStoneMan()) {
            // A game update has added this site in a cell that the player had already revealed.
            countSite();
            hasNewSites = true;
        }
        if (stateAt(coord) != kBlockStateIdle)
            setState(coord, isDone ? kBlockStateTargetNoItems : kBlockStateTarget);
    });
    if (!hasNewSites) return;
    const AtomicSave atomicSave;
    ZBSettings::save();
    save(Files::Durability::kStartSync);
}

ContinentVisit::Action ContinentVisit::actionAt(CellCoord coord) const {
    if (!continent_.contains(coord)) return Action::kNone;
    const BlockState state = stateAt(coord);
    const bool isFound = state == kBlockStateTarget || state == kBlockStateTargetNoItems;
    if (codeAt(coord) != 0 && isFound) return Action::kVisit;
    if (!EnergyManager::canAct()) return Action::kOfferEnergy;
    return state == kBlockStateIdle ? Action::kReveal : Action::kNone;
}

RevealResult ContinentVisit::reveal(CellCoord coord) {
    const AtomicSave atomicSave;
    RevealResult found{.site = codeAt(coord), .drops = rollCellDrops()};
    setState(coord, found.site == 0 ? kBlockStateEmpty : kBlockStateTarget);
    continent_.balloonCell = coord;
    if (found.site == 0) {
        found.siteDistance = nearestSiteDistance(continent_, coord);
    } else {
        found.isStoneMan = siteAt(coord).isStoneMan();
        if (!found.isStoneMan) {
            countSite();
            found.drops.push_back({kCollectibleTypeCoin, kCoinsForSite});
        }
    }
    EnergyManager::useEnergy(EnergyManager::costOfAction());
    found.drops = Rewards::recordPendingDrops(std::move(found.drops));
    ZBSettings::save();  // the settings contain `digSitesRevealed`, which may have changed above
    save(Files::Durability::kStartSync);
    return found;
}

void ContinentVisit::landOnEmptySite(CellCoord coord) {
    const AtomicSave atomicSave;
    if (stateAt(coord) == kBlockStateIdle) countSite();
    setState(coord, kBlockStateTargetNoItems);
    moveBalloon(coord);
    ZBSettings::save();
    save(Files::Durability::kStartSync);
}

// Limits the count to the total. After a power failure or a damaged file, the saved map can be older than the
// count, and the player finds the same site again. DigVisit limits the other counts for the same reason.
void ContinentVisit::countSite() {
    int& count = level_.savedInfos.digSitesRevealed;
    count = std::min(count + 1, level_.level->totalDigSites);
}

std::vector<Drop> ContinentVisit::rollCellDrops() {
    const ContinentLevel& level = *level_.level;
    std::vector<Drop> pickups;
    const auto roll = [&](CollectibleType type, const std::vector<Weighted>& chance) {
        const auto amount = static_cast<int>(drawNumberFromDistribution(chance, random_).value_or(0));
        if (amount > 0) pickups.push_back({type, amount});
    };
    roll(kCollectibleTypeEnergy, level.energyChance);
    roll(kCollectibleTypeCoin, level.coinChance);
    roll(kCollectibleTypeHeart, level.heartChance);
    return pickups;
}

void ContinentVisit::save(Files::Durability durability) const {
    ContinentLevelsManager::saveConfiguration(level_.index, continent_, durability);
}
