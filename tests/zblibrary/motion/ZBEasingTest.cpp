#include <gtest/gtest.h>

#include "zblibrary/motion/ZBEasing.h"

TEST(ZBEasing, CombinesEasings) {
    using namespace ZBEasing;
    const Curve linear = Easing::linear;
    const Curve quad = Easing::inQuad;
    struct Case {
        const char* name;
        Curve easing;
        double fraction, expected;
    };
    const Case cases[] = {
        {"constant", constantFrom, 1, 0},
        {"loop forth", loopEasing(quad), 0.25, 0.25},
        {"loop top", loopEasing(quad), 0.5, 1},
        {"loop back", loopEasing(quad), 1, 0},
        {"zigzag first at half", zigZagEasings(linear, quad), 0.5, 1},
        {"zigzag back", zigZagEasings(linear, quad), 0.75, 0.25},
        {"phase", phaseFracEasing(quad, 0.25), 0.25, 0.25},
        {"phase wraps", phaseFracEasing(quad, 0.25), 0.75, 0},
        {"phase before the start", phaseFracEasing(quad, -0.5), 0, 0.25},
        {"reverse", reverseEasing(quad), 0, 1},
        {"mirror", mirrorEasing(quad), 0.5, 0.75},
        {"chop start", chopEasing(quad, 0.5, 1), 0, 0},
        {"chop middle", chopEasing(quad, 0.5, 1), 0.5, 0.3125 / 0.75},
        {"chop end", chopEasing(quad, 0.5, 1), 1, 1},
        {"concat end of first", concatEasingsFrac(linear, quad), 0.5, 1},
        {"concat second", concatEasingsFrac(linear, quad), 0.75, 0.25},
    };
    for (const Case& c : cases) EXPECT_DOUBLE_EQ(c.easing(c.fraction), c.expected) << c.name;
}
