#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "zblibrary/effects/Colors.h"

TEST(Colors, GoFromOneToTheOther) {
    Group stage;
    auto& node = stage.add<Rectangle>({.size = {10, 10}});
    node.tint = {0, 0, 0, 0.3f};
    const struct {
        const char* what;
        FillColor from, to;
        float alpha;  // half-way
    } cases[] = {
        {"without an alpha", {1, 0, 0, {}}, {0, 0, 1, 1}, 0.3f},
        {"with one in the first", {1, 0, 0, 0.8f}, {0, 0, 1, {}}, 0.8f},
        {"with two", {1, 0, 0, 1}, {0, 0, 1, 0}, 0.5f},
    };
    for (const auto& each : cases) {
        int completed = 0;
        const Tween tween = colorTransition(
            node, {.from = each.from, .to = each.to, .delay = 100, .onComplete = [&] { ++completed; }});
        Frame::advance(100);
        Frame::advance(500);
        EXPECT_NEAR(node.tint.r, 0.5, 0.01) << each.what;
        EXPECT_NEAR(node.tint.b, 0.5, 0.01) << each.what;
        EXPECT_NEAR(node.tint.a, each.alpha, 0.01) << each.what;
        Frame::advance(500);
        EXPECT_EQ(completed, 1) << each.what;
    }
}

TEST(Colors, ReachTheDeepestOfAGroup) {
    Group stage;
    Group& inner = stage.add<Group>();
    const Node& deep = inner.add<Rectangle>({.size = {10, 10}});
    stage.add<Group>();
    const Color red{1, 0, 0};
    setGroupFillColor(stage, red);
    EXPECT_EQ(deep.tint, red);
    EXPECT_EQ(inner.tint, Color{});
}
