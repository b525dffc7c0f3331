// Something that a finger drags, and that goes to the nearest place that takes it: a gem to its socket.
//
//     Latch socket{hole, "gem", {.parts = ..., .kind = Physics::Body::Kind::kStatic, .isSensor = true}};
//     auto& gem = board.add<Latchable>({.latchesTo = {"gem"}, .size = {40, 40}});
//     gem.onDidLatch = [](Latch*) { ... };
//     gem.start(true);
//
// It and its latches lie in the same group.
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

// A body that takes what latches to its type.
class Latch : public Physics::Body {
public:
    Latch(Node& node, std::string type, const Params& body) : Body(node, body), latchType(std::move(type)) {}

    std::string latchType;   // empty: it takes nothing
    bool latchFull = false;  // it takes nothing more
};

// Begins dead, as every game object does.
class Latchable : public Group, public ZBGameObject {
public:
    struct Params {
        std::set<std::string> latchesTo;
        Size size;     // of what a finger finds
        Point offset;  // of its middle, which comes to lie on the latch
        Point position;
        std::optional<Physics::Body::Params> body;  // left out: a sensor as large as that
        Physics::MouseJoint::Params joint;          // to the finger, and to the latch
        GameObjectNotifications notifications;
    };
    explicit Latchable(Params params);

    // What is started without its controls waits until they are switched on.
    void start(bool active = false);
    void setLatchControlsActive(bool active);
    bool latchControlsActive() const { return isActive_; }

    // Sends it there at once; null: nowhere. Touches go through it while it is on its way.
    void latchTo(Latch* latch);
    void setCurrentLatch(Latch* latch);
    Latch* currentLatch() const { return currentLatch_.get(); }

    // The nearest of those that it overlaps and that take it; without any, the one that it came from.
    Latch* getPreferredLatch() const;
    void cleanLatches();  // forgets those that don't take it any more

    std::set<std::string> latchesTo;
    Latch& body() { return *body_; }  // with a type, it is a latch for others

    Callback<void(const Touch&)> onTouched;
    Callback<void(Physics::Body& other, bool begins)> onCollision;
    Callback<void(Latch&)> onHoverLatch;  // of any type
    Callback<void(Latch&)> onUnhoverLatch;
    Callback<void(Latch*)> onLatch;     // it sets out; null where there is no latch any more
    Callback<void(Latch*)> onDidLatch;  // it can be dragged again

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
    std::int64_t dragTouchId_ = 0;  // the touch that drags it
};
