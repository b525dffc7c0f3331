#include <gtest/gtest.h>

#include <map>

#include "zblibrary/core/ZBMath.h"

TEST(ZBMath, DrawsByWeight) {
    Random random(7);
    std::map<double, int> drawn;
    for (int i = 0; i < 10000; ++i)
        ++drawn[drawNumberFromDistribution({{7, 0}, {1, 25}, {2, 75}, {8, -50}}, random).value()];
    EXPECT_EQ(drawn.size(), 2);
    EXPECT_NEAR(drawn[1], 2500, 200);
    EXPECT_FALSE(drawNumberFromDistribution({{7, 0}}, random));
    EXPECT_FALSE(drawNumberFromDistribution({}, random));
}

TEST(ZBMath, CountsEdgesAsInside) {
    EXPECT_TRUE(pPointInTriangle({0, 0}, {0, 0}, {4, 0}, {0, 4}));
    EXPECT_TRUE(pPointInTriangle({2, 2}, {0, 0}, {4, 0}, {0, 4}));
    EXPECT_FALSE(pPointInTriangle({2.1, 2}, {0, 0}, {4, 0}, {0, 4}));
    EXPECT_TRUE(rectIntersectsRect({0, 0, 10, 10}, {10, 0, 5, 5}));
    EXPECT_FALSE(rectIntersectsRect({0, 0, 10, 10}, {10.1, 0, 5, 5}));
}
