/*
 * Follows one pool of two places through filling, reuse and cleanup, to show that it hands objects
 * out in the order they came.
 */
#include <gtest/gtest.h>

#include <vector>

#include "zblibrary/screens/ZBCache.h"

TEST(ZBCache, ReturnsTheObjectThatWasAddedFirst) {
    int a = 0, b = 0, c = 0;
    ZBCache<int> pool(2);
    EXPECT_TRUE(pool.addObjectToCache(a));
    EXPECT_TRUE(pool.addObjectToCache(b));
    EXPECT_TRUE(pool.addObjectToCache(a));  // already in the pool
    // Full with a and b; c fits only after a has been taken out.
    EXPECT_FALSE(pool.addObjectToCache(c));
    EXPECT_EQ(pool.getObjectFromCache(), &a);
    EXPECT_TRUE(pool.addObjectToCache(c));
    std::vector<int*> remaining;
    pool.cleanupCache([&](int& object) {
        remaining.push_back(&object);
        pool.addObjectToCache(object);  // has no effect
    });
    EXPECT_EQ(remaining, (std::vector{&b, &c}));
    EXPECT_EQ(pool.getObjectFromCache(), nullptr);
    EXPECT_TRUE(pool.addObjectToCache(a));
}
