// The scrollable map of a dig site. It shows the changes that DigGrid reports, and the effects of each hit.
#pragma once

#include <map>
#include <vector>

#include "game/Widgets/CellMap.h"
#include "game/Widgets/Pickups.h"
#include "game/World/DigGrid.h"
#include "platform/Callback.h"
#include "platform/Picture.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/motion/Tasks.h"

class CellView;
class EnemyBadges;

class GameGrid2 : public CellMap {
public:
    struct Params {
        DigGrid& site;
        Callback<void()> onAttackFinished;  // called after the animation of the hero's attack on an enemy
    };
    explicit GameGrid2(Params params);

    // Receives the touches on cells, and moves with the map.
    Grid<CellView>& field() const { return *field_; }

    // Returns the cell whose block or enemy is visible at this point. Blocks and enemies reach into the
    // neighbouring cells.
    CellCoord touchedCell(Point inContent) const;

    Pickups& pickups() { return pickups_; }

    // Marks all hidden relics and blueprints with a light for a few seconds.
    void showAllCollectionObjectsLocation();

    void showPlayerDamageEffect(CellCoord enemy);
    void shake(double strength);  // by up to `strength` units

private:
    Group& addLayers();
    bool isCovered(CellCoord coord) const;
    void updateFog(CellCoord coord, bool animated);
    void reveal(const ExplorationCell& cell, bool animated);
    void showHit(const ExplorationCell& cell, const Hit& hit);
    void showEnemyHit(const ExplorationCell& cell, const Hit& hit);
    void showEnemyDeath(const ExplorationCell& enemy, Point position);
    void showDestruction(const Destruction& destruction);
    void spawnCollectibles(const Destruction& destruction);
    void swing(SkeletonFigure& figure, const char* animation, CellCoord coord);

    DigGrid& site_;
    Grid<CellView>* field_;
    Group* top_;
    std::map<CellCoord, EnemyBadges*> badges_;
    Pickups pickups_;
    SkeletonFigure* pick_;
    SkeletonFigure* weapon_;
    Picture* enemyHit_;
    Tween flashing_;
    Tween shaking_;
    Tasks<Timer> cloudTimers_;
    std::vector<Subscription> subscriptions_;
};
