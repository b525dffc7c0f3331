#include <gtest/gtest.h>

#include <cmath>
#include <optional>
#include <string>

#include "platform/Frame.h"
#include "platform/Physics.h"
#include "platform/Shape.h"

using Physics::Body;

class PhysicsTest : public testing::Test {
protected:
    Node& addBox(Point position) {
        auto& node = stage.add<Rectangle>({.size = {20, 20}});
        node.moveTo(position);
        return node;
    }

    const PhysicsParts square{{PhysicsPart::Polygon{{-10, -10}, {10, -10}, {10, 10}, {-10, 10}}}};
    Group stage;
};

TEST_F(PhysicsTest, FallsUntilItHitsTheFloor) {
    Node& crate = addBox({100, 100});
    Node& floor = addBox({100, 200});
    const Body falling(crate, {.parts = square});
    const Body still(floor, {.parts = square, .kind = Body::Kind::kStatic});
    Frame::advanceFor(300);
    EXPECT_NEAR(crate.y, 113, 2);  // g t² / 2, at 294 units / s²
    Frame::advanceFor(3000);
    EXPECT_NEAR(crate.y, 180, 0.5);
    EXPECT_EQ(floor.position(), (Point{100, 200}));
}

TEST_F(PhysicsTest, MovesABodyWithItsNode) {
    Node& crate = addBox({100, 100});
    Body body(crate, {.parts = square, .gravityScale = 0});
    Frame::advance();
    crate.moveTo({300, 50});
    Frame::advance();
    EXPECT_NEAR(body.position().x, 300, 0.01);
    body.setVelocity({60, 0});
    body.setAngularVelocity(90);
    Frame::advanceFor(500);
    EXPECT_NEAR(crate.x, 330, 1);
    EXPECT_NEAR(crate.rotation, 45, 1);
    const Physics::MouseJoint joint(body, crate.position(), {});
    Physics::MouseJoint second(body, crate.position(), {});
    second.setTarget({10, 20});
    EXPECT_NEAR(second.target().x, 10, 0.01);
    EXPECT_THROW(Body({.parts = {{PhysicsPart::Polygon{{0, 0}, {1, 0}}}}}), std::invalid_argument);
}

TEST_F(PhysicsTest, AForceActsDuringTheWholeFrame) {
    Body body({.parts = square, .gravityScale = 0});
    const double mass = 4.0 / 9;  // kg; the square has sides of 2/3 m
    for (int frame = 0; frame < 30; ++frame) {
        body.applyForce({mass, 0});
        Frame::advance();
    }
    EXPECT_NEAR(body.velocity().x, 30, 0.5) << "1 m/s² for 1 s";
}

TEST_F(PhysicsTest, InvalidPositionsDoNotAffectOtherBodies) {
    Node& crate = addBox({100, 100});
    Node& lost = addBox({100, 130});
    const Body falling(crate, {.parts = square});
    const Body second(lost, {.parts = square, .gravityScale = 0});
    lost.x = std::nan("");
    Frame::advanceFor(300);
    EXPECT_NEAR(crate.x, 100, 1);
    EXPECT_GT(crate.y, 105);
    EXPECT_THROW(Body(crate, {.parts = square, .friction = -1}), std::invalid_argument);
    EXPECT_THROW(Body(crate, {.parts = square, .linearDamping = 1 / 0.0}), std::invalid_argument);
}

TEST_F(PhysicsTest, ReportsContactsAfterTheStep) {
    std::string contacts;
    Node& wall = addBox({160, 100});
    std::optional<Body> sensor;
    sensor.emplace(wall, Body::Params{.parts = square, .kind = Body::Kind::kStatic, .isSensor = true});
    Body flying(addBox({100, 100}), {.parts = square, .gravityScale = 0});
    flying.setVelocity({300, 0});
    flying.onContactBegin = [&](Body& touched) { contacts += &touched == &*sensor ? "begin " : "? "; };
    flying.onContactEnd = [&](Body&) { contacts += "end "; };
    Frame::advanceFor(100);
    EXPECT_EQ(contacts, "");
    Frame::advanceFor(100);
    EXPECT_EQ(contacts, "begin ");
    Frame::advanceFor(200);
    EXPECT_EQ(contacts, "begin end ");
    EXPECT_NEAR(flying.node()->x, 220, 2) << "a sensor pushes nothing";

    flying.moveTo({160, 100}, 0);
    flying.onContactBegin = [&](Body&) { sensor.reset(); };  // a listener may destroy a body
    Frame::advanceFor(100);
    EXPECT_FALSE(sensor);
    wall.remove();

    Body filtered(addBox({400, 100}), {.parts = square, .filter = {.categoryBits = 2, .maskBits = 2}});
    Body second(addBox({400, 100}), {.parts = square});
    filtered.onContactBegin = [&](Body&) { contacts += "never"; };
    PhysicsParts partsWithOwnFilter = square;
    partsWithOwnFilter[0].filter.emplace();  // replaces the filter of the body
    Body filteredByPart(addBox({400, 100}),
                        {.parts = partsWithOwnFilter, .filter = {.categoryBits = 2, .maskBits = 2}});
    filteredByPart.onContactBegin = [&](Body& touched) {
        contacts += &touched == &second ? "own filter " : "? ";
    };
    Frame::advanceFor(100);
    EXPECT_EQ(contacts, "begin end own filter ");
}
