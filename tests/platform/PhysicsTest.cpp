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
    Node& box(Point place) {
        auto& node = stage.add<Rectangle>({.size = {20, 20}});
        node.moveTo(place);
        return node;
    }

    const PhysicsParts square{{PhysicsPart::Polygon{{-10, -10}, {10, -10}, {10, 10}, {-10, 10}}}};
    Group stage;
};

TEST_F(PhysicsTest, FallsUntilSomethingHoldsIt) {
    Node& crate = box({100, 100});
    Node& floor = box({100, 200});
    const Body falling(crate, {.parts = square});
    const Body still(floor, {.parts = square, .kind = Body::Kind::kStatic});
    Frame::advanceFor(300);
    EXPECT_NEAR(crate.y, 113, 2);  // g t² / 2, at 294 units / s²
    Frame::advanceFor(3000);
    EXPECT_NEAR(crate.y, 180, 0.5);
    EXPECT_EQ(floor.position(), (Point{100, 200}));
}

TEST_F(PhysicsTest, WhoeverMovesTheNodeMovesTheBody) {
    Node& crate = box({100, 100});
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
    const Physics::MouseJoint pull(body, crate.position(), {});
    Physics::MouseJoint other(body, crate.position(), {});
    other.setTarget({10, 20});
    EXPECT_NEAR(other.target().x, 10, 0.01);
    EXPECT_THROW(Body({.parts = {{PhysicsPart::Polygon{{0, 0}, {1, 0}}}}}), std::invalid_argument);
}

TEST_F(PhysicsTest, OneThatIsNowhereTakesNobodyAlong) {
    Node& crate = box({100, 100});
    Node& lost = box({100, 130});
    const Body falling(crate, {.parts = square});
    const Body other(lost, {.parts = square, .gravityScale = 0});
    lost.x = std::nan("");
    Frame::advanceFor(300);
    EXPECT_NEAR(crate.x, 100, 1);
    EXPECT_GT(crate.y, 105);
    EXPECT_THROW(Body(crate, {.parts = square, .friction = -1}), std::invalid_argument);
    EXPECT_THROW(Body(crate, {.parts = square, .linearDamping = 1 / 0.0}), std::invalid_argument);
}

TEST_F(PhysicsTest, TellsOfTouchesAfterTheStep) {
    std::string heard;
    Node& wall = box({160, 100});
    std::optional<Body> ghost;
    ghost.emplace(wall, Body::Params{.parts = square, .kind = Body::Kind::kStatic, .isSensor = true});
    Body flying(box({100, 100}), {.parts = square, .gravityScale = 0});
    flying.setVelocity({300, 0});
    flying.onContactBegin = [&](Body& other) { heard += &other == &*ghost ? "touch " : "? "; };
    flying.onContactEnd = [&](Body&) { heard += "part "; };
    Frame::advanceFor(100);
    EXPECT_EQ(heard, "");
    Frame::advanceFor(100);
    EXPECT_EQ(heard, "touch ");
    Frame::advanceFor(200);
    EXPECT_EQ(heard, "touch part ");
    EXPECT_NEAR(flying.node()->x, 220, 2) << "nobody is pushed";

    flying.moveTo({160, 100}, 0);
    flying.onContactBegin = [&](Body&) { ghost.reset(); };  // a listener may end it
    Frame::advanceFor(100);
    EXPECT_FALSE(ghost);
    wall.remove();

    Body filtered(box({400, 100}), {.parts = square, .filter = {.categoryBits = 2, .maskBits = 2}});
    Body other(box({400, 100}), {.parts = square});
    filtered.onContactBegin = [&](Body&) { heard += "never"; };
    PhysicsParts feeler = square;
    feeler[0].filter.emplace();  // in place of that of its body
    Body feeling(box({400, 100}), {.parts = feeler, .filter = {.categoryBits = 2, .maskBits = 2}});
    feeling.onContactBegin = [&](Body& felt) { heard += &felt == &other ? "felt " : "? "; };
    Frame::advanceFor(100);
    EXPECT_EQ(heard, "touch part felt ");
}
