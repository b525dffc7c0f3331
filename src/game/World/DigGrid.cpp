#include "game/World/DigGrid.h"

#include <algorithm>
#include <utility>

DigGrid::DigGrid(Params params)
    : site_(std::move(params.configuration)),
      equipment_(std::move(params.equipment)),
      random_(params.random),
      clock_(std::move(params.clock)),
      owe_(std::move(params.owe)) {
    cells_.reserve(static_cast<size_t>(site_.rows() * site_.columns()));
    for (int row = 1; auto& states : site_.blockStates) {
        for (int col = 1; auto& state : states)
            cells_.push_back({{col++, row}, state, blockInfo(state.blockType)});
        ++row;
    }
    std::erase_if(site_.collectionObjects, [&](const CollectionObject& object) {
        ExplorationCell* cell = find(object.place);
        if (!cell || !cell->block) return true;
        cell->special = object;
        return false;
    });
    for (const ExplorationCell& cell : cells_)
        if (cell.state.blockType == kBlock2TypeEmpty || cell.state.blockType == kBlock2TypeEntrance)
            openAround(cell.place);
}

ExplorationCell* DigGrid::find(Place place) {
    return const_cast<ExplorationCell*>(std::as_const(*this).getExplorationBlock(place));
}

const ExplorationCell* DigGrid::getExplorationBlock(Place place) const {
    if (!isWithin(site_.blockStates, place)) return nullptr;
    return &cells_[(place.row - 1) * site_.columns() + place.col - 1];
}

template <class Action>
void DigGrid::forNeighbours(Place place, Action&& action) {
    forEachAround(place, [&](Place next) {
        if (ExplorationCell* cell = find(next)) action(*cell);
    });
}

Hit DigGrid::digBlock(Place place) {
    Hit hit;
    ExplorationCell* cell = find(place);
    if (!cell || !cell->canBeHit() || cell->isLocked() || cell->fog != FogState::kRevealed) return hit;
    const DigTool& tool = cell->isEnemy() ? equipment_.weapon : equipment_.pick;
    hit.bonus = tool.bonusAgainst(cell->state.blockType);
    hit.attack = tool.power + hit.bonus;
    strike(*cell, hit);
    return hit;
}

Hit DigGrid::bombBlock(Place place) {
    Hit hit{.isBomb = true};
    ExplorationCell* cell = find(place);
    if (!cell || !cell->canBeHit() || cell->state.blockType == kBlock2TypeChest) return hit;
    hit.attack = cell->isEnemy() ? kBombDamageOnEnemies : cell->hitPoints();
    strike(*cell, hit);
    return hit;
}

void DigGrid::strike(ExplorationCell& cell, Hit& hit) {
    if (cell.isEnemy()) {
        if (clock_() < cell.hurtUntil) return;
        hit.isCritical = std::bernoulli_distribution(kChanceOfPlayerCriticalAttack)(random_);
        if (hit.isCritical) hit.attack *= 2;
    }
    const int left = cell.hitPoints() - hit.attack;
    if (left > 0) {
        hit.outcome = Hit::Outcome::kDamaged;
        cell.state.currentHP = left;
        if (cell.isEnemy()) cell.hurtUntil = clock_() + kEnemyHurtTime;
        onHit.tell(cell, hit);
    } else {
        hit.outcome = Hit::Outcome::kDestroyed;
        cell.state.currentHP.reset();
        onHit.tell(cell, hit);
        destroy(cell);
    }
}

void DigGrid::destroy(ExplorationCell& cell) {
    if (cell.isEnemy())
        forNeighbours(cell.place, [&](ExplorationCell& neighbour) {
            const bool wasLocked = neighbour.isLocked();
            std::erase(neighbour.lockedBy, cell.place);
            if (wasLocked && !neighbour.isLocked()) onSeen.tell(neighbour);
        });

    Destruction destruction{cell.place, cell.state.blockType, std::exchange(cell.special, {})};
    if (destruction.special) {
        using enum CollectionObject::Type;
        site_.specialCollectibles.relicsCollected += destruction.special->type == kRelic;
        site_.specialCollectibles.bluePrintsCollected += destruction.special->type == kBlueprint;
        std::erase_if(site_.collectionObjects, [&](auto& object) { return object.place == cell.place; });
    } else {
        destruction.drops = owe_(drawDrops(*cell.block, equipment_, random_));
    }
    cell.block = nullptr;
    cell.state.blockType = kBlock2TypeEmpty;
    site_.lastPlace = cell.place;
    onDestroyed.tell(destruction);
    openAround(cell.place);
}

void DigGrid::openAround(Place place) {
    forNeighbours(place, [&](ExplorationCell& cell) {
        const bool isCorner = cell.place.col != place.col && cell.place.row != place.row;
        lift(cell, isCorner ? FogState::kHalfSeen : FogState::kRevealed);
    });
    lift(*find(place), FogState::kRevealed);
}

void DigGrid::lift(ExplorationCell& cell, FogState fog) {
    if (cell.fog >= fog) return;
    cell.fog = fog;
    onSeen.tell(cell);
    if (fog != FogState::kRevealed) return;
    if (cell.isEnemy())
        forNeighbours(cell.place, [&](ExplorationCell& neighbour) {
            neighbour.lockedBy.push_back(cell.place);
            if (neighbour.isLocked() && neighbour.fog != FogState::kCovered) onSeen.tell(neighbour);
        });
    onRevealed.tell(cell);
}

bool DigGrid::canPlaceBomb(Place place) const {
    const ExplorationCell* cell = getExplorationBlock(place);
    if (!cell || cell->fog != FogState::kRevealed) return false;
    return !cell->block || (cell->canBeHit() && !cell->isLocked());
}

std::vector<Place> DigGrid::blastArea(Place bomb) const {
    std::vector<Place> area;
    for (int col = -1; col <= 1; ++col)
        for (int row = -1; row <= 1; ++row) area.push_back({bomb.col + col, bomb.row + row});
    for (const auto [col, row] : {Place{-1, 0}, Place{1, 0}, Place{0, -1}, Place{0, 1}}) {
        const ExplorationCell* between = getExplorationBlock({bomb.col + col, bomb.row + row});
        const BlockType type = between ? between->state.blockType : kBlock2TypeEmpty;
        if (type != kBlock2TypeWallMine && type != kBlock2TypeWallRuin)
            area.push_back({bomb.col + 2 * col, bomb.row + 2 * row});
    }
    std::erase_if(area, [this](Place place) { return !getExplorationBlock(place); });
    return area;
}
