// A node that the player can drag to a latch, such as a gem to a socket. If the player releases the node over
// a latch that accepts it, the node snaps to this latch. Otherwise, it returns to its last latch, if any.
//
//     Latch socket{hole, "gem", {.parts = ..., .kind = Physics::Body::Kind::kStatic, .isSensor = true}};
//     auto& gem = board.add<Latchable>({.latchesTo = {"gem"}, .size = {40, 40}});
//     gem.onDidLatch = [](Latch*) { ... };
//     gem.start(true);
//
// Put a Latchable and its latches into the same group.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Physics.h"
#include "zblibrary/screens/ZBGameObject.h"

// A target for Latchable nodes, such as a socket. Accepts nodes that have `latchType` in `latchesTo`.
class Latch : public Physics::Body {
public:
    Latch(Node& node, std::string type, const Params& body) : Body(node, body), latchType(std::move(type)) {}

    std::string latchType;   // empty: accepts no Latchable
    bool latchFull = false;  // true: accepts no further Latchable; set by the game, never automatically
};

// Call `start(true)` to allow dragging.
class Latchable : public Group, public ZBGameObject {
public:
    struct Params {
        std::set<std::string> latchesTo;
        Size size;  // size of the touchable area
        // Centre of the touchable area, relative to `position`. This point moves exactly onto the latch.
        Point offset;
        Point position;
        std::optional<Physics::Body::Params> body;  // default: a sensor with the size of the touchable area
        Physics::MouseJoint::Params joint;          // pulls the node to the finger or to the latch
        GameObjectNotifications notifications;
    };
    explicit Latchable(Params params);

    // If `active` is false, neither the player nor `latchTo` can move the node; see `setLatchControlsActive`.
    void start(bool active = false);
    void setLatchControlsActive(bool active);
    bool latchControlsActive() const { return isActive_; }

    // Starts moving the node to the latch, even if the latch is full or `latchesTo` doesn't contain its type.
    // Touches pass through the node until it has arrived. If `latch` is null, the node leaves its latch and
    // stays where it is. Does nothing while the player drags the node.
    void latchTo(Latch* latch);
    void setCurrentLatch(Latch* latch);
    Latch* currentLatch() const { return currentLatch_.get(); }

    // Returns the latch to which the node would move if the player released it now; null if it would stay
    // where it is.
    Latch* getPreferredLatch() const;

    // Call this after you have removed types from `latchesTo`. Otherwise the node can still snap to latches
    // of these types that it already overlaps.
    void cleanLatches();

    std::set<std::string> latchesTo;
    Latch& body() { return *body_; }  // set its `latchType` to let other nodes latch to this one

    Callback<void(const Touch&)> onTouched;
    Callback<void(Physics::Body& other, bool begins)> onCollision;
    Callback<void(Latch&)> onHoverLatch;  // also called for latches that are full or have the wrong type
    Callback<void(Latch&)> onUnhoverLatch;
    // Called by `latchTo` with the latch to which the node moves, or with null if the node stays where it is.
    Callback<void(Latch*)> onLatch;
    // Called when the node has arrived and can be dragged again. The parameter is null if the node has no
    // latch, or if the latch was removed on the way.
    Callback<void(Latch*)> onDidLatch;

    std::string_view kind() const override { return "latchable"; }

protected:
    void onStop() override;

private:
    struct Overlap {
        WeakRef<Latch> latch;
        int count;
    };
    bool handle(const Touch& touch);
    void handleContact(Physics::Body& other, bool begins);
    void changeOverlapCount(Latch& latch, int change);
    void finishTouch();
    void scheduleTravelCheck(double delay, int checkCount);
    void checkTravel(int checkCount);
    void finishTravel();
    Point offsetTo(const Latch& latch) const;

    const Point offset_;
    const Physics::MouseJoint::Params joint_;
    std::unique_ptr<Latch> body_;
    std::optional<Physics::MouseJoint> dragJoint_;
    std::optional<Physics::MouseJoint> latchJoint_;
    std::vector<Overlap> overlaps_;
    WeakRef<Latch> currentLatch_;
    bool isActive_ = false;
    bool isTravelling_ = false;
    std::int64_t dragTouchId_ = 0;  // 0 if the node isn't dragged
};
