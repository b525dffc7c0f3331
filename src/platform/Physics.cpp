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

constexpr double kUnitsPerMetre = 30;  // Box2D uses metres
constexpr double kMaxStep = 1.0 / 60;  // seconds; longer frames are simulated in several steps
constexpr int kVelocityIterations = 8;
constexpr int kPositionIterations = 3;

Point gravity{0, 9.8 * kUnitsPerMetre};
std::weak_ptr<World> currentWorld;

// Throws if a value is NaN or too large. A single body with such a value would break the simulation of all
// bodies.
float toFloat(double value) {
    constexpr double kMaxValue = 1e9;
    return static_cast<float>(checked(value, "Physics: a position, speed or force", -kMaxValue, kMaxValue));
}
b2Vec2 toMetres(Point p) { return {toFloat(p.x / kUnitsPerMetre), toFloat(p.y / kUnitsPerMetre)}; }
Point toUnits(const b2Vec2& p) { return {p.x * kUnitsPerMetre, p.y * kUnitsPerMetre}; }
float toRadians(double degrees) { return toFloat(degrees * std::numbers::pi / 180); }

}  // namespace

class World : public b2ContactListener {
public:
    static std::shared_ptr<World> get() {
        if (auto world = currentWorld.lock()) return world;
        auto world = std::make_shared<World>();
        currentWorld = world;
        return world;
    }

    World() : world(toMetres(gravity)), ground(world.CreateBody(&kGround)) {
        world.SetContactListener(this);
        world.SetAutoClearForces(false);  // forces act in all steps of a frame
        lastTime_ = Clock::frameTimestamp();
        frameSubscription_ = Frame::onEach([this] { advance(); });
    }

    b2World world;
    b2Body* ground;  // static body that all mouse joints are attached to

private:
    struct ContactChange {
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
        // Keep this world until the end of the function: listeners may destroy all bodies, and the last body
        // destroys the world.
        const std::shared_ptr<World> keepAlive = currentWorld.lock();
        const double seconds =
            (Clock::frameTimestamp() - std::exchange(lastTime_, Clock::frameTimestamp())) / 1000;
        forEach([](Body& body) { body.readNode(); });
        const int steps = static_cast<int>(std::ceil(seconds / kMaxStep - 1e-6));
        for (int i = 0; i < steps; ++i)
            world.Step(static_cast<float>(seconds / steps), kVelocityIterations, kPositionIterations);
        if (steps > 0) world.ClearForces();
        forEach([](Body& body) { body.writeNode(); });
        for (const ContactChange& contactChange : std::exchange(contactChanges_, {})) {
            notify(contactChange.one, contactChange.other, contactChange.begins);
            notify(contactChange.other, contactChange.one, contactChange.begins);
        }
    }

    static void notify(const WeakRef<Body>& one, const WeakRef<Body>& other, bool begins) {
        if (one && other) (begins ? one->onContactBegin : one->onContactEnd)(*other);
    }

    // Only stores the contact, because listeners may change the world, and Box2D forbids that during a step.
    // `advance` calls the listeners after the step.
    void recordContact(b2Contact* contact, bool begins) {
        const auto bodyOf = [](b2Fixture* fixture) {
            return WeakRef<Body>(reinterpret_cast<Body*>(fixture->GetBody()->GetUserData().pointer));
        };
        contactChanges_.push_back({bodyOf(contact->GetFixtureA()), bodyOf(contact->GetFixtureB()), begins});
    }
    void BeginContact(b2Contact* contact) override { recordContact(contact, true); }
    void EndContact(b2Contact* contact) override { recordContact(contact, false); }

    std::vector<ContactChange> contactChanges_;
    double lastTime_ = 0;
    Subscription frameSubscription_;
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
            throw std::invalid_argument("Physics: a polygon needs 3 to 8 corners and an area");
        std::vector<b2Vec2> points;
        for (const Point& corner : *corners) points.push_back(toMetres(corner));
        polygon.Set(points.data(), static_cast<int>(points.size()));
        fixture.shape = &polygon;
    } else {
        circle.m_radius =
            toFloat(checked(std::get<PhysicsPart::Circle>(part.shape).radius, "PhysicsPart: the radius", 0) /
                    kUnitsPerMetre);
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
    if (const auto world = currentWorld.lock()) world->world.SetGravity(toMetres(gravity));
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
    writtenPosition_ = node.position();
    writtenRotation_ = node.rotation;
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
void Body::applyForce(Point force) { body_->ApplyForceToCenter(toMetres(force * kUnitsPerMetre), true); }

// If other code has moved the node, moves the body to it.
void Body::readNode() {
    if (isNodeRemoved()) return body_->SetEnabled(false);
    const Node* node = node_.get();
    if (node && (node->position() != writtenPosition_ || node->rotation != writtenRotation_))
        Errors::protect([&] { moveTo(node->position(), node->rotation); });
}

void Body::writeNode() {
    Node* node = node_.get();
    if (!node || !body_->IsAwake()) return;
    node->moveTo(position());
    node->rotation = rotation();
    writtenPosition_ = node->position();
    writtenRotation_ = node->rotation;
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
