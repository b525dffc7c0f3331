// The playing field of a dig site, without a picture: its blocks, the fog over them, the enemies that hold
// the cells around them, and what lies hidden. Views follow what it reports.
#pragma once

#include <optional>
#include <vector>

#include "game/Player/DigEquipment.h"
#include "game/World/GridConfiguration.h"
#include "platform/Callback.h"
#include "platform/Clock.h"
#include "platform/Listeners.h"

enum class FogState { kCovered, kHalfSeen, kRevealed };  // fog only ever lifts

struct ExplorationCell {
    CellCoord coord;
    ExplorationBlockState& state;
    const BlockInfo* block = nullptr;              // null where nothing stands
    std::optional<CollectionObject> hiddenObject;  // hidden under the block
    FogState fog = FogState::kCovered;
    std::vector<CellCoord> lockedBy;  // the enemies in sight that touch it
    double invulnerableUntil = 0;     // ms on the clock; until then an enemy takes no further hit

    bool canBeHit() const { return block && block->maxHP > 0; }
    bool isEnemy() const { return block && block->isEnemy(); }
    bool isLocked() const { return canBeHit() && !lockedBy.empty(); }
    int hitPoints() const { return state.currentHP.value_or(block ? block->maxHP : 0); }
    double healthFraction() const { return static_cast<double>(hitPoints()) / block->maxHP; }  // 1: whole
};

struct Hit {
    enum class Outcome { kRefused, kDamaged, kDestroyed };
    Outcome outcome = Outcome::kRefused;
    bool isBomb = false;
    bool isCritical = false;  // only against enemies
    int bonus = 0;            // of the tool against this kind of block, contained in the attack
    int attack = 0;

    explicit operator bool() const { return outcome != Outcome::kRefused; }
};

struct Destruction {
    CellCoord coord;
    BlockType blockType;                          // that stood there
    std::optional<CollectionObject> foundObject;  // what the block hid; already counted
    std::vector<Drop> drops;                      // that lie about; none from a block that hid something
};

inline constexpr double kEnemyInvulnerableTime = 350;  // ms

class DigGrid {
public:
    struct Params {
        GridConfiguration configuration;
        DigEquipment equipment;
        Random& random;
        Callback<double()> clock = Clock::frameTimestamp;  // ms
        // Answers which drops of a broken block lie about.
        Callback<std::vector<Drop>(std::vector<Drop>)> recordPendingDrops = std::identity{};
    };
    explicit DigGrid(Params params);
    DigGrid(const DigGrid&) = delete;
    DigGrid& operator=(const DigGrid&) = delete;

    // As the site is now: this is what a visit saves.
    const GridConfiguration& configuration() const { return site_; }

    const std::vector<ExplorationCell>& cells() const { return cells_; }  // row by row
    const ExplorationCell* getExplorationBlock(CellCoord coord) const;    // null outside of the grid

    // A hit with the pick or the weapon. Only what is fully in sight and held by no enemy can be hit.
    Hit digBlock(CellCoord coord);

    // A hit by a bomb breaks everything but chests, also what is under fog or held by an enemy.
    Hit bombBlock(CellCoord coord);

    bool canPlaceBomb(CellCoord coord) const;

    // All cells at most two steps away; a wall shields the one straight behind it.
    std::vector<CellCoord> blastArea(CellCoord bomb) const;

    mutable Listeners<const ExplorationCell&>
        onFogOrLockChanged;                                       // the fog or the lock of a cell has changed
    mutable Listeners<const ExplorationCell&> onRevealed;         // a cell is fully in sight
    mutable Listeners<const ExplorationCell&, const Hit&> onHit;  // a block that it destroys still stands
    mutable Listeners<const Destruction&> onDestroyed;            // nothing stands there any more

private:
    ExplorationCell* find(CellCoord coord);
    void applyHit(ExplorationCell& cell, Hit& hit);
    void destroy(ExplorationCell& cell);
    void liftFog(ExplorationCell& cell, FogState fog);
    void liftFogAround(CellCoord coord);
    template <class Action>
    void forEachNeighbourCell(CellCoord coord, Action&& action);

    GridConfiguration site_;
    const DigEquipment equipment_;
    Random& random_;
    const Callback<double()> clock_;
    const Callback<std::vector<Drop>(std::vector<Drop>)> recordPendingDrops_;
    std::vector<ExplorationCell> cells_;  // they refer to the states of the site
};
