/*
 * Checks that `sweep` copes with elements whose destruction appends to the same list. Such an
 * addition can move a vector's elements and invalidates the iterators of both list types.
 */
#include <gtest/gtest.h>

#include <deque>
#include <memory>
#include <vector>

#include "platform/Sweep.h"

namespace {

template <class List>
class Sweep : public testing::Test {};
using Lists = testing::Types<std::vector<std::shared_ptr<int>>, std::deque<std::shared_ptr<int>>>;
TYPED_TEST_SUITE(Sweep, Lists);

TYPED_TEST(Sweep, AllowsDestructorsToAddToTheList) {
    TypeParam list;
    const auto add = [&list](int number) {
        for (int i = 0; i < 100; ++i) list.push_back(std::make_shared<int>(number));
    };
    for (const int number : {1, -1, 2, -1, 3})
        list.push_back(std::shared_ptr<int>(new int(number), [&](int* removed) {
            // Just the two negative numbers add elements, so destroying the list later adds none.
            if (*removed < 0) add(9);
            delete removed;
        }));
    sweep(list, [](const auto& each) { return *each < 0; });
    // Three numbers remain, and the two removed ones add 100 each, behind those that were kept.
    ASSERT_EQ(list.size(), 203);
    EXPECT_EQ(*list[0], 1);
    EXPECT_EQ(*list[1], 2);
    EXPECT_EQ(*list[2], 3);
    EXPECT_EQ(*list[3], 9);
}

}  // namespace
