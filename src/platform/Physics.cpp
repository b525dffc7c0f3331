#include "platform/Physics.h"

#include <box2d/box2d.h>

#include <cmath>
#include <numbers>
#include <stdexcept>
#include <utility>

#include "platform/Checked.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"

namespace Physics {

namespace {

constexpr double kUnits = 30;              // per metre, the unit of Box2D
constexpr double kLongestStep = 1.0 / 60;  // seconds
constexpr int kVelocityRounds = 8;
constexpr int kPositionRounds = 3;

Point gravity{0, 9.8 * kUnits};
std::weak_ptr<World> current;

// Throws if a value is NaN or too large: one such body would break the simulation of the others.
float toFloat(double value) {
    constexpr double kMost = 1e9;
    return static_cast<float>(checked(value, "Physics: a place, speed or force", -kMost, kMost));
}
b2Vec2 toMetres(Point p) { return {toFloat(p.x / kUnits), toFloat(p.y / kUnits)}; }
Point toUnits(const b2Vec2& p) { return {p.x * kUnits, p.y * kUnits}; }
float toRadians(double degrees) { return toFloat(degrees * std::numbers::pi / 180); }

}  // namespace

class World : public b2ContactListener {
public:
    static std::shared_ptr<World> get() {
        if (auto world = current.lock()) return world;
        auto world = std::make_shared<World>();
        current = world;
        return world;
    }

    World() : world(toMetres(gravity)), ground(world.CreateBody(&kGround)) {
        world.SetContactListener(this);
        lastTime_ = Clock::frameTimestamp();
        frames_ = Frame::onEach([this] { advance(); });
    }

    b2World world;
    b2Body* ground;  // static body that all pulls are attached to

private:
    struct Change {
        WeakRef<Body> one, other;
        bool begins;
    };
    static inline const b2BodyDef kGround;

    template <class Action>
    void forEach(Action&& action) {
        for (b2Body* body = world.GetBodyList(); body; body = body->GetNext())
            if (body != ground) action(*reinterpret_cast<Body*>(body->GetUserData().pointer));
    }

    void advance() {
        const std::shared_ptr<World> alive = current.lock();  // listeners may destroy all bodies and `this`
        const double seconds =
            (Clock::frameTimestamp() - std::exchange(lastTime_, Clock::frameTimestamp())) / 1000;
        forEach([](Body& body) { body.readNode(); });
        const int steps = static_cast<int>(std::ceil(seconds / kLongestStep - 1e-6));
        for (int i = 0; i < steps; ++i)
            world.Step(static_cast<float>(seconds / steps), kVelocityRounds, kPositionRounds);
        forEach([](Body& body) { body.writeNode(); });
        for (const Change& change : std::exchange(changes_, {})) {
            notify(change.one, change.other, change.begins);
            notify(change.other, change.one, change.begins);
        }
    }

    static void notify(const WeakRef<Body>& one, const WeakRef<Body>& other, bool begins) {
        if (one && other) (begins ? one->onContactBegin : one->onContactEnd)(*other);
    }

    // Listeners are called after the step: Box2D forbids changes to the world during it.
    void note(b2Contact* contact, bool begins) {
        const auto bodyOf = [](b2Fixture* fixture) {
            return WeakRef<Body>(reinterpret_cast<Body*>(fixture->GetBody()->GetUserData().pointer));
        };
        changes_.push_back({bodyOf(contact->GetFixtureA()), bodyOf(contact->GetFixtureB()), begins});
    }
    void BeginContact(b2Contact* contact) override { note(contact, true); }
    void EndContact(b2Contact* contact) override { note(contact, false); }

    std::vector<Change> changes_;
    double lastTime_ = 0;
    Subscription frames_;
};

namespace {

void addPart(b2Body& body, const PhysicsPart& part, const Body::Params& params) {
    b2FixtureDef fixture;
    b2PolygonShape polygon;
    b2CircleShape circle;
    if (const auto* corners = std::get_if<PhysicsPart::Polygon>(&part.shape)) {
        double area = 0;
        for (size_t i = 0; i < corners->size(); ++i) {
            const Point a = (*corners)[i], b = (*corners)[(i + 1) % corners->size()];
            area += a.x * b.y - b.x * a.y;
        }
        if (corners->size() < 3 || corners->size() > b2_maxPolygonVertices || !(std::abs(area) >= 0.01))
            throw std::invalid_argument("Physics: a polygon has 3 to 8 corners around an area");
        std::vector<b2Vec2> points;
        for (const Point& corner : *corners) points.push_back(toMetres(corner));
        polygon.Set(points.data(), static_cast<int>(points.size()));
        fixture.shape = &polygon;
    } else {
        circle.m_radius = toFloat(
            checked(std::get<PhysicsPart::Circle>(part.shape).radius, "PhysicsPart: the radius", 0) / kUnits);
        fixture.shape = &circle;
    }
    fixture.density = toFloat(checked(part.density, "PhysicsPart: the density", 0));
    fixture.friction = toFloat(checked(params.friction, "Physics::Body: the friction", 0));
    fixture.restitution = toFloat(checked(params.bounce, "Physics::Body: the bounce", 0));
    fixture.isSensor = params.isSensor;
    const PhysicsPart::Filter filter = part.filter.value_or(params.filter);
    fixture.filter.categoryBits = filter.categoryBits;
    fixture.filter.maskBits = filter.maskBits;
    body.CreateFixture(&fixture);
}

}  // namespace

void setGravity(Point newGravity) {
    gravity = newGravity;
    if (const auto world = current.lock()) world->world.SetGravity(toMetres(gravity));
}

Body::Body(const Params& params, Point position) : world_(World::get()) {
    b2BodyDef definition;
    definition.type = params.kind == Kind::kStatic      ? b2_staticBody
                      : params.kind == Kind::kKinematic ? b2_kinematicBody
                                                        : b2_dynamicBody;
    definition.position = toMetres(position);
    definition.fixedRotation = params.fixedRotation;
    definition.gravityScale = toFloat(params.gravityScale);
    definition.linearDamping = toFloat(checked(params.linearDamping, "Physics::Body: the damping", 0));
    definition.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
    body_ = world_->world.CreateBody(&definition);
    try {
        for (const PhysicsPart& part : params.parts) addPart(*body_, part, params);
    } catch (...) {
        world_->world.DestroyBody(body_);
        throw;
    }
}

Body::Body(Node& node, const Params& params) : Body(params, node.position()) {
    node_ = node;
    hasNode_ = true;
    moveTo(node.position(), node.rotation);
    shown_ = node.position();
    shownRotation_ = node.rotation;
}

Body::~Body() { world_->world.DestroyBody(body_); }

Point Body::position() const { return toUnits(body_->GetPosition()); }
double Body::rotation() const { return body_->GetAngle() * 180 / std::numbers::pi; }
Point Body::velocity() const { return toUnits(body_->GetLinearVelocity()); }

void Body::moveTo(Point position, double rotation) {
    body_->SetTransform(toMetres(position), toRadians(rotation));
    body_->SetAwake(true);
}

void Body::setVelocity(Point velocity) { body_->SetLinearVelocity(toMetres(velocity)); }
void Body::setAngularVelocity(double degreesPerSecond) {
    body_->SetAngularVelocity(toRadians(degreesPerSecond));
}
void Body::applyForce(Point force) { body_->ApplyForceToCenter(toMetres(force * kUnits), true); }

// If other code has moved the node, moves the body to it.
void Body::readNode() {
    if (isNodeRemoved()) return body_->SetEnabled(false);
    const Node* node = node_.get();
    if (node && (node->position() != shown_ || node->rotation != shownRotation_))
        Errors::protect([&] { moveTo(node->position(), node->rotation); });
}

void Body::writeNode() {
    Node* node = node_.get();
    if (!node || !body_->IsAwake()) return;
    node->moveTo(position());
    node->rotation = rotation();
    shown_ = node->position();
    shownRotation_ = node->rotation;
}

MouseJoint::MouseJoint(Body& body, Point target, const Params& params) : body_(body), world_(body.world_) {
    b2MouseJointDef definition;
    definition.bodyA = world_->ground;
    definition.bodyB = body.body_;
    definition.target = toMetres(target);
    definition.maxForce = static_cast<float>(params.maxForce);
    b2LinearStiffness(definition.stiffness, definition.damping, static_cast<float>(params.frequency),
                      static_cast<float>(params.dampingRatio), world_->ground, body.body_);
    joint_ = static_cast<b2MouseJoint*>(world_->world.CreateJoint(&definition));
    body.body_->SetAwake(true);
}

// If the body was destroyed, Box2D has already destroyed the joint.
MouseJoint::~MouseJoint() {
    if (body_) world_->world.DestroyJoint(joint_);
}

void MouseJoint::setTarget(Point target) {
    if (body_) joint_->SetTarget(toMetres(target));
}

Point MouseJoint::target() const { return body_ ? toUnits(joint_->GetTarget()) : Point{}; }

}  // namespace Physics
