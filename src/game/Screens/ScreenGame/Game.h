// The continent map with its input. A tap or a hold flies the balloon to a fogged cell, a site or the house.
// This lifts the fog, shows the site's info bubble or dialogue, or opens the workshop. A drag scrolls the
// map.
#pragma once

#include "game/Screens/ScreenGame/GameGrid.h"
#include "game/Widgets/Pickups.h"
#include "game/World/ContinentVisit.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/scroll/MapTaps.h"

class DigSiteInfo;
class PlayerMark;

inline const Notification<> kGameNotification{"kGameNotification"};  // sent when a dig site was found
inline const Notification<CellCoord> kTileRevealedNotification{"kTileRevealedNotification"};

class Game : public Group {
public:
    Game();

    // Does the same as a tap on a cell. Returns false if another action is still running or there is nothing
    // to do.
    bool performAction(CellCoord coord);

    void lock();
    void unlock();

    void save() const { visit_.save(); }
    void teardown();

    ContinentVisit& visit() { return visit_; }
    GameGrid& grid() { return grid_; }
    Pickups& pickups() { return pickups_; }
    PlayerMark& playerMark() { return *playerMark_; }

private:
    void selectBlockAction(CellCoord coord);
    void onBalloonArrived(CellCoord coord);
    void showDigSite(CellCoord coord);
    void revealBlockAction(CellCoord coord);
    void reveal(CellCoord coord);
    void closeDigSiteInfo();

    ContinentVisit visit_;
    GameGrid& grid_;
    Pickups pickups_;
    PlayerMark* playerMark_;
    WeakRef<DigSiteInfo> digSiteInfo_;
    bool locked_ = false;
    MapTaps taps_;
    Subscription deactivation_;
};
