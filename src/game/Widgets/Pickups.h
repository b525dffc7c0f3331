// Pickups that jump out of a cell of a continent or a dig site, and lie there until they are collected.
//
//     pickups_.spawn({.type = kCollectibleTypeCoin}, 5, position);
#pragma once

#include <vector>

#include "game/Player/Rewards.h"
#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "platform/Tween.h"

// A pickup on the map, such as a coin. The player can tap it after it has landed.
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

    Rect touchArea_;
    bool isCollected_ = false;
    Timer autoCollectTimer_;
    Tween horizontalTween_;
    Tween verticalTween_;
    Tween scaleTween_;
};

class Pickups {
public:
    struct Params {
        Group& layer;             // parent of the pickups
        double autoCollectDelay;  // ms until a pickup is collected automatically, plus up to 1.5 s at random
    };
    explicit Pickups(const Params& params) : params_(params) {}
    Pickups(const Pickups&) = delete;
    Pickups& operator=(const Pickups&) = delete;

    void spawn(const PickupItem& item, int amount, Point position);
    void collectAll();  // without animation

    // The bool is true if the pickup should fly into the HUD, and false if it should disappear at once. The
    // listener in PlayerHud grants the pickup to the player and removes it from the map.
    mutable Listeners<Collectible&, bool> onCollected;

private:
    void collect(Collectible& pickup, bool animated);

    const Params params_;
    std::vector<WeakRef<Collectible>> pickups_;
};
