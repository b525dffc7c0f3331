// The dig site under the player's thumb: shows what the site reports, and every hit with its weight.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "game/Widgets/Grid.h"
#include "game/Widgets/Pickups.h"
#include "game/World/DigGrid.h"
#include "platform/Callback.h"
#include "platform/Picture.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/effects/SkeletonFigure.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/scroll/MapScrollGroup.h"

class CellView;
class EnemyBadges;

class GameGrid2 : public MapScrollGroup {
public:
    struct Params {
        DigGrid& site;
        std::string pickImage;  // frames of the tools' sheet
        std::string weaponImage;
        Callback<void()> onStrikeOver;  // the weapon is at rest again
    };
    explicit GameGrid2(Params params);

    // Takes the touches of the cells, and moves with the map.
    Grid<CellView>& field() const { return *field_; }

    Place blockUnder(Point inContent) const;  // what is seen there may stand in the next cell
    void lookAt(Place place);                 // at once
    void focusCoordinates(Place place, OnFocused onFocused = {});

    Pickups& pickups() { return pickups_; }

    // Where relics and blueprints lie. The view visits those that are not on the screen and returns, unless a
    // drag or a hit ends the tour; where a drag leaves nothing but fog in sight, it returns all the same.
    void showAllCollectionObjectsLocation();
    bool isOnTour() const { return tourStart_.has_value(); }
    bool isTravelling() const { return isOnTour() && looking_.isOver(); }  // from one to the next

    void showPlayerDamageEffect(Place enemy);
    void shake(double strength);  // units

protected:
    bool handle(const Touch& touch) override;

private:
    Group& addLayers();
    template <class Action>
    void forNeighbours(Place place, Action&& action) const;
    bool isInDeepFog(const ExplorationCell& cell) const;
    void reveal(const ExplorationCell& cell, bool animated);
    void showHit(const ExplorationCell& cell, const Hit& hit);
    void showEnemyHit(const ExplorationCell& cell, const Hit& hit);
    void vanish(const ExplorationCell& enemy, Point position);
    void showDestruction(const Destruction& destruction);
    void spawnCollectibles(const Destruction& destruction);
    void swing(SkeletonFigure& figure, const char* animation, Place place);
    void markFind(Place find);
    bool isInSight(Place place) const;  // and not under a button
    bool markFindsInSight();
    void visitNextFind();
    Point middleOfView() const;  // on the map
    void endTour();
    void findWayBack();

    DigGrid& site_;
    Grid<CellView>* field_;
    Group* top_;
    std::map<Place, EnemyBadges*> badges_;
    Pickups pickups_;
    SkeletonFigure* pick_;
    SkeletonFigure* weapon_;
    Picture* enemyHit_;
    Tween flashing_;
    Tween shaking_;
    Tasks<Timer> clouds_;
    std::vector<Place> unseenFinds_;  // that the tour still has to visit
    std::optional<Point> tourStart_;  // to where it returns, on the map
    Timer looking_;
    std::optional<Point> wayBack_;  // from a tour that a drag has ended
    Timer returning_;
    std::vector<Subscription> listening_;
};
