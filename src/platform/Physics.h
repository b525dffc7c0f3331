// Bodies that fall, push and touch each other. A body moves its node for as long as the body exists:
//
//     Physics::Body body{crate, {.parts = {{.shape = PhysicsPart::Circle{20}}}}};
//
// The simulation runs only while there are bodies. Bodies use the coordinates of their nodes' parents. To let
// bodies touch, put their nodes into the same group, or into groups at the same position.
//
// Bodies can't be paused. To stop one, for example behind a popup, store its velocity and destroy it. Later,
// create a new body for the same node and set the velocity again.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Node.h"
#include "platform/WeakRef.h"

class b2Body;
class b2MouseJoint;

// One convex shape of a body. A polygon has up to 8 corners; combine several parts for other shapes.
struct PhysicsPart {
    using Polygon = std::vector<Point>;
    struct Circle {
        double radius = 0;
    };
    static Polygon rectangle(const Rect& area) {
        return {
            {area.x, area.y}, {area.right(), area.y}, {area.right(), area.bottom()}, {area.x, area.bottom()}};
    }

    // Two parts touch only if the `maskBits` of each part contain a category bit of the other.
    struct Filter {
        std::uint16_t categoryBits = 1;
        std::uint16_t maskBits = 0xffff;
    };

    std::variant<Polygon, Circle> shape;
    double density = 1;
    std::optional<Filter> filter;  // default: the filter of the body
};
using PhysicsParts = std::vector<PhysicsPart>;

namespace Physics {

void setGravity(Point gravity);  // units / s²

class World;

class Body : public Referable {
public:
    enum class Kind { kStatic, kKinematic, kDynamic };  // kKinematic: pushes bodies, but is never pushed

    using Filter = PhysicsPart::Filter;
    struct Params {
        PhysicsParts parts;  // relative to the body's position
        Kind kind = Kind::kDynamic;
        double friction = 0.2;
        double bounce = 0;
        bool isSensor = false;  // reports contacts, but other bodies move through it
        bool fixedRotation = false;
        double gravityScale = 1;
        double linearDamping = 0;
        Filter filter;
    };
    explicit Body(const Params& params, Point position = {});
    Body(Node& node, const Params& params);  // moves the node, and follows it if other code moves it
    ~Body() override;

    Node* node() const { return node_.get(); }
    bool isNodeRemoved() const { return hasNode_ && !node_; }  // if true, the body is disabled

    Point position() const;
    double rotation() const;  // degrees
    Point velocity() const;   // units per second
    void moveTo(Point position, double rotation);
    void setVelocity(Point velocity);
    void setAngularVelocity(double degreesPerSecond);
    void applyForce(Point force);  // newtons, at the centre of mass; acts only in the next frame

    // Called after the simulation of a frame if two bodies have started or stopped touching. For bodies with
    // several parts, called once for each pair of parts.
    //
    // If a body is destroyed while it touches another, `onContactEnd` isn't called. So store touching bodies
    // as WeakRefs, and ignore empty ones.
    Callback<void(Body& other)> onContactBegin;
    Callback<void(Body& other)> onContactEnd;

private:
    friend class MouseJoint;
    friend class World;
    void readNode();
    void writeNode();

    std::shared_ptr<World> world_;  // destroyed with the last body or joint
    b2Body* body_;
    WeakRef<Node> node_;
    bool hasNode_ = false;
    Point writtenPosition_;  // the last position that this body has given to its node
    double writtenRotation_ = 0;
};

// Drags a body to a target, such as the player's finger. The body is held at the point that is under the
// target when the joint is created.
class MouseJoint {
public:
    struct Params {
        double maxForce = 1'000'000;
        double frequency = 10'000;
        double dampingRatio = 1;
    };
    MouseJoint(Body& body, Point target, const Params& params);
    MouseJoint(const MouseJoint&) = delete;
    MouseJoint& operator=(const MouseJoint&) = delete;
    ~MouseJoint();

    void setTarget(Point target);
    Point target() const;  // (0, 0) if the body was destroyed

private:
    WeakRef<Body> body_;
    std::shared_ptr<World> world_;
    b2MouseJoint* joint_;
};

}  // namespace Physics
