#include "game/World/DigGrid.h"

#include <algorithm>
#include <utility>

DigGrid::DigGrid(Params params)
    : site_(std::move(params.configuration)),
      equipment_(std::move(params.equipment)),
      random_(params.random),
      clock_(std::move(params.clock)),
      recordPendingDrops_(std::move(params.recordPendingDrops)) {
    cells_.reserve(static_cast<size_t>(site_.rows() * site_.columns()));
    for (int row = 1; auto& states : site_.blockStates) {
        for (int col = 1; auto& state : states)
            cells_.push_back({{col++, row}, state, blockInfo(state.blockType)});
        ++row;
    }
    std::erase_if(site_.collectionObjects, [&](const CollectionObject& object) {
        ExplorationCell* cell = find(object.coord);
        if (!cell || !cell->block) return true;
        cell->hiddenObject = object;
        return false;
    });
    for (const ExplorationCell& cell : cells_)
        if (cell.state.blockType == kBlock2TypeEmpty || cell.state.blockType == kBlock2TypeEntrance)
            liftFogAround(cell.coord);
}

ExplorationCell* DigGrid::find(CellCoord coord) {
    return const_cast<ExplorationCell*>(std::as_const(*this).getExplorationBlock(coord));
}

const ExplorationCell* DigGrid::getExplorationBlock(CellCoord coord) const {
    if (!isWithin(site_.blockStates, coord)) return nullptr;
    return &cells_[(coord.row - 1) * site_.columns() + coord.col - 1];
}

template <class Action>
void DigGrid::forEachNeighbourCell(CellCoord coord, Action&& action) {
    forEachNeighbour(coord, [&](CellCoord next) {
        if (ExplorationCell* cell = find(next)) action(*cell);
    });
}

Hit DigGrid::digBlock(CellCoord coord) {
    Hit hit;
    ExplorationCell* cell = find(coord);
    if (!cell || !cell->isDestructible() || cell->isLocked() || cell->fog != FogState::kRevealed) return hit;
    const DigTool& tool = cell->isEnemy() ? equipment_.weapon : equipment_.pick;
    hit.bonus = tool.bonusAgainst(cell->state.blockType);
    hit.attack = tool.power + hit.bonus;
    applyHit(*cell, hit);
    return hit;
}

Hit DigGrid::bombBlock(CellCoord coord) {
    Hit hit{.isBomb = true};
    ExplorationCell* cell = find(coord);
    if (!cell || !cell->isDestructible() || cell->state.blockType == kBlock2TypeChest) return hit;
    hit.attack = cell->isEnemy() ? kBombDamageOnEnemies : cell->hitPoints();
    applyHit(*cell, hit);
    return hit;
}

void DigGrid::applyHit(ExplorationCell& cell, Hit& hit) {
    if (cell.isEnemy()) {
        if (clock_() < cell.invulnerableUntil) return;
        hit.isCritical = std::bernoulli_distribution(kChanceOfPlayerCriticalAttack)(random_);
        if (hit.isCritical) hit.attack *= 2;
    }
    const int remainingHP = cell.hitPoints() - hit.attack;
    if (remainingHP > 0) {
        hit.outcome = Hit::Outcome::kDamaged;
        cell.state.currentHP = remainingHP;
        if (cell.isEnemy()) cell.invulnerableUntil = clock_() + kEnemyInvulnerableTime;
        onHit.emit(cell, hit);
    } else {
        hit.outcome = Hit::Outcome::kDestroyed;
        cell.state.currentHP.reset();
        onHit.emit(cell, hit);
        destroy(cell);
    }
}

void DigGrid::destroy(ExplorationCell& cell) {
    if (cell.isEnemy())
        forEachNeighbourCell(cell.coord, [&](ExplorationCell& neighbour) {
            const bool wasLocked = neighbour.isLocked();
            std::erase(neighbour.lockedBy, cell.coord);
            if (wasLocked && !neighbour.isLocked()) onFogOrLockChanged.emit(neighbour);
        });

    Destruction destruction{cell.coord, cell.state.blockType, std::exchange(cell.hiddenObject, {})};
    if (destruction.foundObject) {
        using enum CollectionObject::Type;
        site_.specialCollectibles.relicsCollected += destruction.foundObject->type == kRelic;
        site_.specialCollectibles.bluePrintsCollected += destruction.foundObject->type == kBlueprint;
        std::erase_if(site_.collectionObjects, [&](auto& object) { return object.coord == cell.coord; });
    } else {
        destruction.drops = recordPendingDrops_(rollDrops(*cell.block, equipment_, random_));
    }
    cell.block = nullptr;
    cell.state.blockType = kBlock2TypeEmpty;
    site_.focusCell = cell.coord;
    onDestroyed.emit(destruction);
    liftFogAround(cell.coord);
}

void DigGrid::liftFogAround(CellCoord coord) {
    forEachNeighbourCell(coord, [&](ExplorationCell& cell) {
        const bool isCorner = cell.coord.col != coord.col && cell.coord.row != coord.row;
        liftFog(cell, isCorner ? FogState::kHalfSeen : FogState::kRevealed);
    });
    liftFog(*find(coord), FogState::kRevealed);
}

void DigGrid::liftFog(ExplorationCell& cell, FogState fog) {
    if (cell.fog >= fog) return;
    cell.fog = fog;
    onFogOrLockChanged.emit(cell);
    if (fog != FogState::kRevealed) return;
    if (cell.isEnemy())
        forEachNeighbourCell(cell.coord, [&](ExplorationCell& neighbour) {
            neighbour.lockedBy.push_back(cell.coord);
            if (neighbour.isLocked() && neighbour.fog != FogState::kCovered)
                onFogOrLockChanged.emit(neighbour);
        });
    onRevealed.emit(cell);
}

bool DigGrid::canPlaceBomb(CellCoord coord) const {
    const ExplorationCell* cell = getExplorationBlock(coord);
    if (!cell || cell->fog != FogState::kRevealed) return false;
    return !cell->block || (cell->isDestructible() && !cell->isLocked());
}

std::vector<CellCoord> DigGrid::blastArea(CellCoord bomb) const {
    std::vector<CellCoord> area;
    for (int col = -1; col <= 1; ++col)
        for (int row = -1; row <= 1; ++row) area.push_back({bomb.col + col, bomb.row + row});
    for (const auto [col, row] : {CellCoord{-1, 0}, CellCoord{1, 0}, CellCoord{0, -1}, CellCoord{0, 1}}) {
        const ExplorationCell* between = getExplorationBlock({bomb.col + col, bomb.row + row});
        const BlockType type = between ? between->state.blockType : kBlock2TypeEmpty;
        if (type != kBlock2TypeWallMine && type != kBlock2TypeWallRuin)
            area.push_back({bomb.col + 2 * col, bomb.row + 2 * row});
    }
    std::erase_if(area, [this](CellCoord coord) { return !getExplorationBlock(coord); });
    return area;
}
