#include <gtest/gtest.h>

#include <map>

#include "zblibrary/core/ZBMath.h"

TEST(ZBMath, PicksRandomNumbersByTheirWeights) {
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

TEST(ZBMath, MeasuresDistances) {
    const Rect box{10, 10, 20, 10};
    EXPECT_EQ(distanceToRect({7, 15}, box), 3);
    EXPECT_EQ(distanceToRect({15, 12}, box), 2);  // from a point inside
    EXPECT_EQ(distanceToRect({33, 24}, box), 5);
    EXPECT_EQ(distanceToLineSegment({3, 4}, {0, 0}, {0, 0}), 5);
    EXPECT_EQ(closestPointOnLineSegment({5, 9}, {0, 0}, {3, 0}), (Point{3, 0}));
    EXPECT_FALSE(pPointInCircle({3, 4}, {0, 0}, 5));
    EXPECT_TRUE(pPointInCircle({3, 3.9}, {0, 0}, 5));
    EXPECT_TRUE(pPointInRect({9, 1}, {0, 0}, {10, 0}, {10, 10}, {0, 10}));
    EXPECT_FALSE(pPointInRect({11, 1}, {0, 0}, {10, 0}, {10, 10}, {0, 10}));
}

TEST(ZBMath, ReturnsRandomValuesNearTheMeanAndPointsOnTheEllipse) {
    Random random(1);
    EXPECT_EQ(normalRandom(2, 2, random), 2);
    for (int i = 0; i < 100; ++i) {
        EXPECT_NEAR(normalRandom(0, 10, random), 5, 3);
        const Point turned = drawPointOnElipsis(4, 2, 0, 6.3, 1, random);
        const Point p = rotateVector(turned, -1);
        EXPECT_NEAR(p.x * p.x / 16 + p.y * p.y / 4, 1, 1e-9);
    }
}

TEST(ZBMath, ReadsAndChangesSingleBits) {
    EXPECT_EQ(bitMask({true, false, true}), 5U);
    EXPECT_TRUE(getBit(5, 3));
    EXPECT_EQ(setBit(5, 2, true), 7U);
    EXPECT_EQ(xorBit(5, 1, true), 4U);
    EXPECT_EQ(xandBit(5, 2, false), 7U);
    EXPECT_EQ(bitRange(5, 3), (std::vector<std::pair<int, bool>>{{1, true}, {2, false}, {3, true}}));
    EXPECT_THROW(bitRange(5, 4, 3), std::invalid_argument);
    EXPECT_EQ(nextPrime(0), 2);
    EXPECT_EQ(nextPrime(7), 11);
    EXPECT_EQ(nextPrime(112), 113);
}
