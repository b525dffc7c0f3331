// The model of a dig site: its blocks, the fog, hidden objects, and enemies that lock the cells around them.
// Views listen to its events.
#pragma once

#include <optional>
#include <vector>

#include "game/Player/DigEquipment.h"
#include "game/World/GridConfiguration.h"
#include "platform/Callback.h"
#include "platform/Clock.h"
#include "platform/Listeners.h"

enum class FogState { kCovered, kHalfSeen, kRevealed };  // a cell never returns to an earlier state

struct ExplorationCell {
    CellCoord coord;
    ExplorationBlockState& state;
    const BlockInfo* block = nullptr;  // null if the cell is empty
    std::optional<CollectionObject> hiddenObject;
    FogState fog = FogState::kCovered;
    std::vector<CellCoord> lockedBy;  // revealed enemies next to this cell
    double invulnerableUntil = 0;     // ms; before this time, hits on this enemy have no effect

    bool isDestructible() const { return block && block->maxHP > 0; }
    bool isEnemy() const { return block && block->isEnemy(); }
    bool isLocked() const { return isDestructible() && !lockedBy.empty(); }
    int hitPoints() const { return state.currentHP.value_or(block ? block->maxHP : 0); }
    double healthFraction() const { return static_cast<double>(hitPoints()) / block->maxHP; }  // 1: undamaged
};

struct Hit {
    enum class Outcome { kNoEffect, kDamaged, kDestroyed };
    Outcome outcome = Outcome::kNoEffect;
    bool isBomb = false;
    bool isCritical = false;  // double damage; only possible against enemies
    int bonus = 0;            // additional power of the tool against this type of block; included in `attack`
    int attack = 0;

    explicit operator bool() const { return outcome != Outcome::kNoEffect; }
};

struct Destruction {
    CellCoord coord;
    BlockType blockType;                          // the destroyed block; the cell is already empty
    std::optional<CollectionObject> foundObject;  // was in the block; already counted as found
    std::vector<Drop> drops;                      // empty if the block hid an object
};

inline constexpr double kEnemyInvulnerableTime = 350;  // ms after each hit

class DigGrid {
public:
    struct Params {
        GridConfiguration configuration;
        DigEquipment equipment;
        Random& random;
        Callback<double()> clock = Clock::frameTimestamp;  // ms
        // Called with the drops of a destroyed block. Saves and returns those that should appear on the
        // ground. For example, no hearts appear if the hero's health is full. Default: all drops appear, and
        // nothing is saved.
        Callback<std::vector<Drop>(std::vector<Drop>)> recordPendingDrops = std::identity{};
    };
    explicit DigGrid(Params params);
    DigGrid(const DigGrid&) = delete;
    DigGrid& operator=(const DigGrid&) = delete;

    // The current state of the site, as it will be saved.
    const GridConfiguration& configuration() const { return site_; }

    const std::vector<ExplorationCell>& cells() const { return cells_; }  // row by row
    const ExplorationCell* getExplorationBlock(CellCoord coord) const;    // null outside of the grid

    // Hits a block with the pick, or an enemy with the weapon. Has no effect on cells that are locked by an
    // enemy or not completely revealed.
    Hit digBlock(CellCoord coord);

    // Applies the damage of a bomb to one cell, even if the cell is locked or under fog. Destroys the block,
    // unless it is a chest or can't be destroyed. Enemies take kBombDamageOnEnemies, and twice as much from a
    // critical hit.
    Hit bombBlock(CellCoord coord);

    bool canPlaceBomb(CellCoord coord) const;

    // Returns the cells that a bomb hits: its own cell, the eight cells around it, and the cells two steps to
    // the left, right, up and down. A wall protects the cell behind it.
    std::vector<CellCoord> blastArea(CellCoord bomb) const;

    // Sent when a cell loses fog, even partly. Also sent when an enemy locks the cell, so that the player
    // can't hit it, and when the cell is unlocked. Not sent when an enemy locks a cell that is still
    // completely under fog.
    mutable Listeners<const ExplorationCell&> onFogOrLockChanged;
    mutable Listeners<const ExplorationCell&> onRevealed;  // sent when a cell is completely revealed
    // Sent for each hit that has an effect. A destroyed block is still in the cell at that time.
    mutable Listeners<const ExplorationCell&, const Hit&> onHit;
    mutable Listeners<const Destruction&> onDestroyed;  // sent after the block was removed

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
    std::vector<ExplorationCell> cells_;  // refer to `site_.blockStates`, whose size must not change
};
