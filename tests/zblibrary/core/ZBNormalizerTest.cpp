#include <gtest/gtest.h>

#include "zblibrary/core/ZBNormalizer.h"

TEST(Normalizers, RoundUpAndDownToFixedSteps) {
    const struct {
        double value, ceil, floor;
    } cases[] = {{23, 25, 20}, {25, 25, 25}, {0.5, 1, 0}, {5000, 1000, 1000}, {1000, 1000, 1000}};
    for (const auto& [value, ceil, floor] : cases) {
        EXPECT_EQ(ZBNormalizer::normalizeCeil(value), ceil) << value;
        EXPECT_EQ(ZBNormalizer::normalizeFloor(value), floor) << value;
    }
    EXPECT_EQ(ZBScoreNormalizer::normalize(230, 10), 250);
    EXPECT_EQ(ZBScoreNormalizer::normalizePlayCount(7), "7");
    EXPECT_EQ(ZBScoreNormalizer::normalizePlayCount(27), "25+");
    EXPECT_EQ(ZBScoreNormalizer::normalizePlayCount(500), "100+");
}
