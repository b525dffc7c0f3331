#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "zblibrary/controls/Latchable.h"
#include "zblibrary/scroll/PhysicsGroup.h"

// A gem of 20 by 20 units at (100, 100). The tests add sockets for it.
class LatchableTest : public testing::Test {
protected:
    void SetUp() override {
        gem.onLatch = [this](Latch* latch) { log += latch ? "latch " : "nowhere "; };
        gem.onDidLatch = [this](Latch* latch) { log += latch ? "there " : "lost "; };
        gem.start(true);
        Frame::advance();
    }
    void TearDown() override {
        Touches::cancelAll();
        gem.stop();
        board.remove();
    }

    std::unique_ptr<Latch> newSocket(Point position, const char* type = "gem") {
        auto& node = board.add<Rectangle>({.size = {20, 20}});
        node.moveTo(position);
        board.adopt(node, 0);
        return std::make_unique<Latch>(node, type,
                                       Physics::Body::Params{.parts = {{PhysicsPart::Circle{10}}},
                                                             .kind = Physics::Body::Kind::kStatic,
                                                             .isSensor = true});
    }
    void drag(Point from, Point to) {
        Touches::press(1, from);
        for (int i = 1; i <= 10; ++i) {
            Touches::move(1, from + (to - from) * (i / 10.0));
            Frame::advance();
        }
        Frame::advanceFor(300);
    }
    void expectGemAt(double x, double y, const char* when) {
        EXPECT_NEAR(gem.x, x, 1) << when;
        EXPECT_NEAR(gem.y, y, 1) << when;
    }

    PhysicsGroup& board = Stage::root().add<PhysicsGroup>();
    Latchable& gem = board.add<Latchable>({.latchesTo = {"gem"}, .size = {20, 20}, .position = {100, 100}});
    std::string log;
};

TEST_F(LatchableTest, GoesToTheNearestMatchingLatch) {
    const auto near = newSocket({200, 100});
    const auto far = newSocket({220, 110});
    const auto wrong = newSocket({206, 100}, "coin");
    const auto full = newSocket({207, 100});
    full->latchFull = true;
    int hovered = 0;
    gem.onHoverLatch = [&](Latch&) { ++hovered; };
    drag({95, 95}, {201, 97});
    expectGemAt(206, 102, "under the finger that holds its corner");
    EXPECT_EQ(hovered, 4);
    EXPECT_EQ(log, "");
    Touches::release(1, {201, 97});
    EXPECT_EQ(log, "latch ");
    Frame::advanceFor(1000);
    expectGemAt(200, 100, "in its socket");
    EXPECT_EQ(log, "latch there ");
    EXPECT_EQ(gem.currentLatch(), near.get());

    log.clear();
    drag({200, 100}, {300, 200});
    Touches::release(1, {300, 200});
    int beneath = 0;
    auto& floor = board.add<Rectangle>({.size = {900, 900}});
    floor.onTouch = [&](const Touch&) { return ++beneath; };
    board.adopt(floor, 0);
    Touches::press(2, gem.position());
    Touches::release(2, gem.position());
    EXPECT_EQ(beneath, 2) << "touches go through it while it travels";
    Frame::advanceFor(1000);
    expectGemAt(200, 100, "back where it came from");
    EXPECT_EQ(log, "latch there ");
}

TEST_F(LatchableTest, StaysWhereItIsDroppedWithoutALatch) {
    drag({100, 100}, {150, 130});
    Touches::release(1, {150, 130});
    Frame::advanceFor(500);
    expectGemAt(150, 130, "let go");
    gem.setLatchControlsActive(false);
    drag({150, 130}, {200, 200});
    expectGemAt(150, 130, "without its controls");
    EXPECT_EQ(log, "");
}

TEST_F(LatchableTest, ReturnsOnlyToItsLatestLatch) {
    const auto first = newSocket({300, 100});
    const auto second = newSocket({200, 100});
    gem.latchTo(first.get());  // works even if the gem doesn't overlap the latch
    Frame::advanceFor(1000);
    for (const Point position : {Point{200, 100}, Point{200, 250}}) {
        drag(gem.position(), position);
        Touches::release(1, position);
        Frame::advanceFor(1000);
        expectGemAt(200, 100, "in its latest socket");
    }
}

TEST_F(LatchableTest, TracksOverlapsWhileItsControlsAreInactive) {
    const auto here = newSocket({105, 100});
    gem.setLatchControlsActive(false);
    Frame::advanceFor(100);
    gem.setLatchControlsActive(true);
    EXPECT_EQ(gem.getPreferredLatch(), here.get());
    gem.setLatchControlsActive(false);
    gem.moveTo({300, 200});
    Frame::advanceFor(100);
    gem.setLatchControlsActive(true);
    EXPECT_EQ(gem.getPreferredLatch(), nullptr);
}

TEST_F(LatchableTest, StopsTravellingWhenItIsStoppedOrTheLatchIsRemoved) {
    auto latch = newSocket({400, 300});
    gem.latchTo(latch.get());
    latch->node()->remove();
    Frame::advanceFor(500);
    EXPECT_EQ(log, "latch lost ");
    log.clear();
    const auto other = newSocket({400, 300});
    gem.latchTo(other.get());
    gem.stop();
    Frame::advanceFor(1000);
    EXPECT_EQ(log, "latch ") << "onDidLatch is not called after a stop";
}

TEST_F(LatchableTest, ArrivesEvenIfTheGameCancelsAllTimers) {
    const auto latch = newSocket({200, 100});
    gem.latchTo(latch.get());
    Timer::cancelAll();
    Frame::advanceFor(1000);
    EXPECT_EQ(log, "latch there ");
}

TEST_F(LatchableTest, CanMoveToALatchInOnStart) {
    const auto latch = newSocket({50, 50});
    struct Pearl : Latchable {
        Pearl(Latch& home) : Latchable({.size = {20, 20}}), home_(home) {}
        void onStart() override { latchTo(&home_); }
        Latch& home_;
    };
    auto& pearl = board.add<Pearl>(*latch);
    pearl.start(true);
    EXPECT_EQ(pearl.currentLatch(), latch.get());
}

TEST_F(LatchableTest, CanBeRemovedInOnTouched) {
    auto& pearl = board.add<Latchable>({.size = {20, 20}, .position = {50, 50}});
    pearl.onTouched = [&](const Touch&) { pearl.remove(); };
    pearl.start(true);
    const WeakRef<Latchable> remaining(pearl);
    Touches::press(1, {50, 50});
    Touches::release(1, {50, 50});
    EXPECT_FALSE(remaining);
}

TEST_F(LatchableTest, CanDestroyALatchInOnCollision) {
    auto latch = newSocket({150, 100});
    gem.onCollision = [&](Physics::Body&, bool) { latch.reset(); };
    gem.onHoverLatch = [&](Latch&) { log += "hover "; };
    drag({100, 100}, {150, 100});
    EXPECT_EQ(latch, nullptr);
    EXPECT_EQ(log, "");
}

TEST(PhysicsGroup, MovesItsChildrenByItsOffset) {
    PhysicsGroup group;
    const Node& one = group.add<Group>();
    auto& other = group.add<Group>();
    other.moveTo({50, 5});
    group.setOffset({100, 0});
    const Node& late = group.add<Group>();
    group.setOffset({40, 10});
    EXPECT_EQ(group.position(), Point{});
    EXPECT_EQ(one.position(), (Point{40, 10}));
    EXPECT_EQ(other.position(), (Point{90, 15}));
    EXPECT_EQ(late.position(), (Point{-60, 10}));
}
