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

TEST(ZBTouchLocker, KeepsTouchesFromWhatLiesUnderIt) {
    int below = 0, inside = 0, later = 0;
    const auto tap = [](Point where) {
        Touches::press(0, where);
        Touches::release(0, where);
    };
    auto& under = Stage::scenes().add<Button>(below);
    under.moveTo({300, 100});
    auto& group = Stage::scenes().add<Group>();
    group.add<Button>(inside).moveTo({100, 100});

    ZBTouchLocker::unlockTouch(group);  // nothing to unlock yet
    ZBTouchLocker::lockLocalTouch(group, 4);
    tap({122, 100});  // beside the button, within the margin
    tap({100, 100});
    tap({300, 100});
    EXPECT_EQ(inside, 0);
    EXPECT_EQ(below, 1);

    ZBTouchLocker::lockGlobalTouch(group);
    group.add<Button>(later).moveTo({200, 100});
    tap({100, 100});
    tap({300, 100});
    tap({200, 100});  // above the lock
    EXPECT_EQ(inside + below, 1);
    EXPECT_EQ(later, 1);

    ZBTouchLocker::unlockTouch(group);
    tap({100, 100});
    EXPECT_EQ(inside, 1);
    group.remove();
    under.remove();
}

TEST(ZBTouchLocker, MakesLocksToInsertAnywhere) {
    EXPECT_EQ(ZBTouchLocker::newLocker({10.5, 10.4, 30, 20}, 4)->box(), (Rect{7, 6, 38, 28}));
    EXPECT_EQ(ZBTouchLocker::newLocker({-3.5, 0, 30, 20})->box().x, -3);

    int below = 0, above = 0;
    auto& group = Stage::scenes().add<Group>();
    group.add<Button>(below).moveTo({100, 100});
    group.add<Button>(above).moveTo({200, 100});
    Node& lock = group.insert(ZBTouchLocker::newGlobalLocker(), 1);
    ZBTouchLocker::unlockTouch(group);  // not his
    const auto tapBoth = [] {
        for (const double x : {100, 200}) {
            Touches::press(0, {x, 100});
            Touches::release(0, {x, 100});
        }
    };
    tapBoth();
    EXPECT_EQ(below, 0);
    EXPECT_EQ(above, 1);
    lock.remove();
    tapBoth();
    EXPECT_EQ(below, 1);
    group.remove();
}
