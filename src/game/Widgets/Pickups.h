// Things that burst out of a cell and lie about until they are collected: on the continent map and in a dig
// site.
//
//     pickups_.spawn({.type = kCollectibleTypeCoin}, 5, cell);
#pragma once

#include <vector>

#include "game/Player/Rewards.h"
#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "platform/Tween.h"

// Takes touches once it has landed.
class Collectible : public Group {
public:
    explicit Collectible(const PickupItem& pickupItem);

    const PickupItem item;

    std::string_view kind() const override { return "pickup"; }

protected:
    bool isHit(Point local) const override { return touchArea_.contains(local); }

private:
    friend class Pickups;
    void addLight();
    void addName();
    void launch(double delay, double landingX, double rise, Callback<void()> onLanded);

    Rect touchArea_;  // of a finger
    bool isCollected_ = false;
    Timer autoCollectTimer_;  // to be collected by itself
    Tween horizontalTween_;
    Tween verticalTween_;
    Tween scaleTween_;
};

class Pickups {
public:
    struct Params {
        Group& layer;             // in which they lie
        double autoCollectDelay;  // ms after which they are collected by themselves, the last a little later
    };
    explicit Pickups(const Params& params) : params_(params) {}
    Pickups(const Pickups&) = delete;
    Pickups& operator=(const Pickups&) = delete;

    void spawn(const PickupItem& item, int amount, Point position);
    void collectAll();  // at once

    // The pickup, and whether it may fly to where it is counted. PlayerHud grants what it is worth and
    // removes it.
    mutable Listeners<Collectible&, bool> onCollected;

private:
    void collect(Collectible& pickup, bool animated);

    const Params params_;
    std::vector<WeakRef<Collectible>> pickups_;  // the last spawned at the end
};
