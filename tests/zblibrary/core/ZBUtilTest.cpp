#include <gtest/gtest.h>

#include "zblibrary/core/ZBUtil.h"

TEST(ZBUtil, ComputesScalesThatFitAndFill) {
    EXPECT_EQ(fitProportion({100, 100}, {50, 200}), 0.5);
    EXPECT_EQ(fillProportion({100, 100}, {50, 200}), 2);
    EXPECT_EQ(fitProportion({100, 50}, {200, 50}), 0.5);
}

TEST(ZBUtil, ReturnsTheSmallestElementButAtMost10000) {
    EXPECT_EQ(minElement({7, -3, 12000}), -3);
    EXPECT_EQ(minElement({12000}), 10000);
    EXPECT_EQ(minElement({}), 10000);
}

TEST(ZBUtil, ParsesTimestamps) {
    EXPECT_EQ(makeTimeStamp("1970-01-02T00:00:01Z"), 86401);
    EXPECT_EQ(makeTimeStamp("2014-03-05T14:30:12.5+02:00"), 1394022612.5);
    EXPECT_EQ(makeTimeStamp("2014-03-05T09:00:12.5-0330"), 1394022612.5);
    for (const char* text : {"", "yesterday", "2014-02-30T00:00:00Z", "2014-02-03T24:00:00Z", "2014-02-03"})
        EXPECT_FALSE(makeTimeStamp(text)) << text;
}
