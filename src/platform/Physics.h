// Bodies that fall, push and touch each other. A program that has none pays nothing for them.
//
//     Physics::Body body{crate, {.parts = {{.shape = PhysicsPart::Circle{20}}}}};
//
// moves the crate for as long as the body lives. Bodies meet in the units of the groups in which their nodes
// lie: put them into one, or into groups that lie at the same place.
//
// Bodies never pause. One that is to rest, behind a popup say, ends for that time: keep its velocity, and
// give it to the body that you make for the same node afterwards.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

#include "platform/Callback.h"
#include "platform/Geometry.h"
#include "platform/Node.h"
#include "platform/Ref.h"

class b2Body;
class b2MouseJoint;

// What a body is made of. Polygons have up to 8 corners and no dents; larger ones are put together.
struct PhysicsPart {
    using Polygon = std::vector<Point>;
    struct Circle {
        double radius = 0;
    };
    static Polygon rectangle(const Rect& area) {
        return {
            {area.x, area.y}, {area.right(), area.y}, {area.right(), area.bottom()}, {area.x, area.bottom()}};
    }

    // Two parts touch only when each of them has a group in its `touches` that the other is in.
    struct Filter {
        std::uint16_t groups = 1;
        std::uint16_t touches = 0xffff;
    };

    std::variant<Polygon, Circle> shape;
    double density = 1;
    std::optional<Filter> filter;  // left out: that of the body
};
using PhysicsBody = std::vector<PhysicsPart>;

namespace Physics {

void setGravity(Point gravity);  // units / s²

class World;

class Body : public Referable {
public:
    enum class Kind { kStatic, kMoved, kDynamic };  // one that is moved pushes others, but none pushes it

    using Filter = PhysicsPart::Filter;
    struct Params {
        PhysicsBody parts;  // around the place of the node
        Kind kind = Kind::kDynamic;
        double friction = 0.2;
        double bounce = 0;
        bool isSensor = false;  // feels the others, but nobody is pushed
        bool fixedRotation = false;
        double gravityScale = 1;
        double linearDamping = 0;
        Filter filter;
    };
    explicit Body(const Params& params, Point position = {});
    Body(Node& node, const Params& params);  // moves it, and is moved with it
    ~Body() override;

    Node* node() const { return node_.get(); }
    bool isGone() const { return hasNode_ && !node_; }  // its node was removed, and it touches nobody

    Point position() const;
    double rotation() const;  // degrees
    Point velocity() const;   // units a second
    void moveTo(Point position, double rotation);
    void setVelocity(Point velocity);
    void setSpin(double degreesPerSecond);
    void push(Point force);  // newtons, at its middle

    // After the step in which parts of the two began or ceased to overlap; once for each pair of them. Nobody
    // is told of a body that has been destroyed: whoever counts what touches him keeps a Ref to each, and
    // counts those that are still there.
    Callback<void(Body& other)> onTouch;
    Callback<void(Body& other)> onPart;

private:
    friend class Pull;
    friend class World;
    void readNode();
    void writeNode();

    std::shared_ptr<World> world_;  // ends with the last body
    b2Body* body_;
    Ref<Node> node_;
    bool hasNode_ = false;
    Point shown_;  // where it has put its node
    double shownRotation_ = 0;
};

// Draws the point of a body that lies at its target to wherever that goes.
class Pull {
public:
    struct Params {
        double maxForce = 1'000'000;
        double frequency = 10'000;
        double dampingRatio = 1;
    };
    Pull(Body& body, Point target, const Params& params);
    Pull(const Pull&) = delete;
    Pull& operator=(const Pull&) = delete;
    ~Pull();

    void setTarget(Point target);
    Point target() const;  // the origin when its body has gone

private:
    Ref<Body> body_;
    std::shared_ptr<World> world_;
    b2MouseJoint* joint_;
};

}  // namespace Physics
