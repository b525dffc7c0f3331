#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Node.h"
#include "platform/Shape.h"

namespace {

void expectNear(const Rect& found, const Rect& expected) {
    EXPECT_NEAR(found.x, expected.x, 1e-9);
    EXPECT_NEAR(found.y, expected.y, 1e-9);
    EXPECT_NEAR(found.width, expected.width, 1e-9);
    EXPECT_NEAR(found.height, expected.height, 1e-9);
}

std::string namesIn(const Group& group) {
    std::string names;
    for (const auto& child : group.children()) names += child->name;
    return names;
}

Rectangle& addNamed(Group& group, const char* name) {
    auto& node = group.add<Rectangle>({.size = {10, 10}});
    node.name = name;
    return node;
}

}  // namespace

TEST(Node, ContentBoundsIncludeAllChildren) {
    Group stage;
    auto& outer = stage.add<Group>();
    outer.moveTo({100, 50});
    outer.scaleTo(2);
    auto& inner = outer.add<Group>();
    inner.rotation = 90;
    inner.x = 10;
    auto& bar = inner.add<Rectangle>({.size = {20, 4}});
    bar.anchor = {0, 0.5};
    expectNear(bar.contentBounds(), {116, 50, 8, 40});
    expectNear(outer.contentBounds(), {116, 50, 8, 40});

    addNamed(outer, "square").moveTo({-5, -5});
    expectNear(stage.contentBounds(), {80, 30, 44, 60});
}

TEST(Node, ConvertsPointsInBothDirections) {
    Group stage;
    auto& group = stage.add<Group>();
    group.moveTo({100, 50});
    group.rotation = 30;
    group.xScale = -2;
    auto& node = addNamed(group, "node");
    node.moveTo({7, 3});
    const Point there = node.localToContent({1, 2});
    const Point back = node.contentToLocal(there);
    EXPECT_NEAR(back.x, 1, 1e-9);
    EXPECT_NEAR(back.y, 2, 1e-9);
    EXPECT_NEAR(node.localToContent({0, 0}).x, 100 - 14 * std::cos(std::numbers::pi / 6) - 1.5, 1e-9);
}

TEST(Node, PositionsAnAnchoredGroupByItsAnchor) {
    AnchoredGroup group;
    addNamed(group, "a").moveTo({100, 0});
    addNamed(group, "b").moveTo({130, 0});
    group.moveTo({50, 50});
    expectNear(group.contentBounds(), {30, 45, 40, 10});
    group.anchor = {0, 1};
    expectNear(group.contentBounds(), {50, 40, 40, 10});
    EXPECT_EQ(group.position(), (Point{50, 50}));
    group.setWidth(80);
    expectNear(group.contentBounds(), {50, 40, 80, 10});
}

TEST(Node, MovesWithinAndBetweenGroups) {
    Group one, other;
    for (const char* name : {"a", "b", "c"}) addNamed(one, name);
    Node& a = *one.children()[0];
    a.toFront();
    EXPECT_EQ(namesIn(one), "bca");
    a.toBack();
    EXPECT_EQ(namesIn(one), "abc");
    one.adopt(a, 1);
    EXPECT_EQ(namesIn(one), "bac");
    a.x = 5;
    other.adopt(a);
    EXPECT_EQ(namesIn(one) + " " + namesIn(other), "bc a");
    EXPECT_EQ(a.parent(), &other);
    EXPECT_EQ(a.x, 5);
}

TEST(Node, IsRemovedAtOnceAndDestroyedAtTheEndOfTheFrame) {
    struct Watched : Group {
        explicit Watched(bool& flag) : isAlive(flag) { isAlive = true; }
        ~Watched() override { isAlive = false; }
        bool& isAlive;
    };
    bool isAlive = false;
    Group stage;
    auto& group = stage.add<Watched>(isAlive);
    const WeakRef<Node> child = addNamed(group, "child");
    EXPECT_TRUE(child);
    group.remove();
    EXPECT_FALSE(child) << "WeakRefs to its children are cleared, too";
    EXPECT_TRUE(stage.children().empty());
    EXPECT_TRUE(isAlive);
    Frame::advance(0);
    EXPECT_FALSE(isAlive);
}

TEST(Node, CallsOnRemoveOnceEvenIfItRemovesTheParent) {
    struct ParentRemover : Group {
        explicit ParentRemover(int& count) : removals(count) {}
        void onRemove() override {
            ++removals;
            parent()->remove();
        }
        int& removals;
    };
    int removals = 0;
    Group stage;
    for (const bool isFirst : {true, false}) {
        auto& group = stage.add<Group>();
        Node& child = group.add<ParentRemover>(removals);
        (isFirst ? child : group).remove();
        EXPECT_TRUE(stage.children().empty());
    }
    EXPECT_EQ(removals, 2);
}

TEST(Node, AGroupRejectsInvalidChildren) {
    Group stage;
    EXPECT_THROW(stage.insert(std::unique_ptr<Rectangle>()), std::invalid_argument);
    Group& group = stage.add<Group>();
    Group& child = group.add<Group>();
    EXPECT_THROW(child.adopt(group), std::invalid_argument);
    group.remove();
    EXPECT_THROW(stage.adopt(group), std::invalid_argument);
    EXPECT_TRUE(stage.children().empty());
}
