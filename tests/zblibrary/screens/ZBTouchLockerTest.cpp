#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "zblibrary/screens/ZBTouchLocker.h"

namespace {

class Button : public Node {
public:
    explicit Button(int& taps) {
        onTouch = [&taps](const Touch& touch) { return taps += touch.phase == Touch::Phase::kBegan, true; };
    }
    Rect box() const override { return {0, 0, 40, 20}; }
    std::string_view kind() const override { return "button"; }
};

}  // namespace

TEST(ZBTouchLocker, BlocksTouchesOnNodesBelowIt) {
    int tapsBelow = 0, tapsInside = 0, tapsAbove = 0;
    const auto tap = [](Point position) {
        Touches::press(0, position);
        Touches::release(0, position);
    };
    auto& buttonBelow = Stage::scenes().add<Button>(tapsBelow);
    buttonBelow.moveTo({300, 100});
    auto& group = Stage::scenes().add<Group>();
    group.add<Button>(tapsInside).moveTo({100, 100});

    ZBTouchLocker::unlockTouch(group);  // nothing to unlock yet
    ZBTouchLocker::lockLocalTouch(group, 4);
    tap({122, 100});  // outside the button, but within the margin
    tap({100, 100});
    tap({300, 100});
    EXPECT_EQ(tapsInside, 0);
    EXPECT_EQ(tapsBelow, 1);

    ZBTouchLocker::lockGlobalTouch(group);
    group.add<Button>(tapsAbove).moveTo({200, 100});
    tap({100, 100});
    tap({300, 100});
    tap({200, 100});  // above the lock
    EXPECT_EQ(tapsInside + tapsBelow, 1);
    EXPECT_EQ(tapsAbove, 1);

    ZBTouchLocker::unlockTouch(group);
    tap({100, 100});
    EXPECT_EQ(tapsInside, 1);
    group.remove();
    buttonBelow.remove();
}

TEST(ZBTouchLocker, CreatesLocksThatCanBeInsertedAnywhere) {
    EXPECT_EQ(ZBTouchLocker::newLocker({10.5, 10.4, 30, 20}, 4)->box(), (Rect{7, 6, 38, 28}));
    EXPECT_EQ(ZBTouchLocker::newLocker({-3.5, 0, 30, 20})->box().x, -3);

    int tapsBelow = 0, tapsAbove = 0;
    auto& group = Stage::scenes().add<Group>();
    group.add<Button>(tapsBelow).moveTo({100, 100});
    group.add<Button>(tapsAbove).moveTo({200, 100});
    Node& lock = group.insert(ZBTouchLocker::newGlobalLocker(), 1);
    ZBTouchLocker::unlockTouch(group);  // doesn't remove this lock
    const auto tapBoth = [] {
        for (const double x : {100, 200}) {
            Touches::press(0, {x, 100});
            Touches::release(0, {x, 100});
        }
    };
    tapBoth();
    EXPECT_EQ(tapsBelow, 0);
    EXPECT_EQ(tapsAbove, 1);
    lock.remove();
    tapBoth();
    EXPECT_EQ(tapsBelow, 1);
    group.remove();
}
