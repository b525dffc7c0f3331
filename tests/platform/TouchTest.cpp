#include <gtest/gtest.h>

#include <string>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/Touch.h"

namespace {

struct Area : Node {
    explicit Area(Rect rect) : area{0, 0, rect.width, rect.height} { moveTo(rect.center()); }
    Rect box() const override { return area; }
    std::string_view kind() const override { return "area"; }
    Rect area;
};

class TouchTest : public testing::Test {
protected:
    ~TouchTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    // Records `letter` and the phase of each touch: b(egan), m(oved), e(nded) or c(ancelled). `handles` is
    // the return value of the listener.
    void listen(Node& node, char letter, bool handles, bool takesFocus = false) {
        node.onTouch = [=, this, &node](const Touch& touch) {
            calls += letter;
            calls += "bmec"[static_cast<int>(touch.phase)];
            lastTouch = touch.id;
            if (takesFocus && touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, node);
            return handles;
        };
    }

    std::string calls;
    std::int64_t lastTouch = 0;
    Group& scene = Stage::scenes();
};

}  // namespace

TEST_F(TouchTest, CallsTheTopmostNodeThenItsGroupsThenNodesBelow) {
    listen(scene.add<Area>(Rect{0, 0, 100, 100}), 'a', true);
    Group& group = scene.add<Group>();
    listen(group, 'g', false);
    listen(group.add<Area>(Rect{0, 0, 50, 50}), 'b', false);
    listen(group.add<Area>(Rect{0, 0, 50, 50}), 'c', false);

    Touches::press(0, {10, 10});
    EXPECT_EQ(calls, "cbbbgbab");
    calls.clear();
    Touches::release(0, {80, 80});  // only the first area is here, and no child of the group
    EXPECT_EQ(calls, "ae");
}

TEST_F(TouchTest, IgnoresNodesWithAScaleOfZero) {
    listen(scene.add<Area>(Rect{0, 0, 100, 100}), 'a', true);
    Area& shrunk = scene.add<Area>(Rect{0, 0, 50, 50});
    listen(shrunk, 's', true);
    shrunk.scaleTo(0);
    Group& group = scene.add<Group>();
    listen(group.add<Area>(Rect{-50, -50, 100, 100}), 'g', true);
    group.xScale = 0;
    Touches::press(0, {90, 90});
    EXPECT_EQ(calls, "ab");
}

TEST_F(TouchTest, PassesTouchesToNodesBelowIfTheFocusedNodeIgnoresThem) {
    Area& below = scene.add<Area>(Rect{0, 0, 100, 100});
    Area& focused = scene.add<Area>(Rect{0, 0, 50, 50});
    Area& above = scene.add<Area>(Rect{40, 0, 50, 50});
    listen(below, 'l', true);
    listen(focused, 't', true, true);
    listen(above, 'u', true);

    Touches::press(0, {10, 10});
    Touches::move(0, {45, 10});  // on `above`, but `focused` has the focus
    EXPECT_EQ(calls, "tbtm");
    calls.clear();
    listen(focused, 't', false);
    Touches::move(0, {46, 10});
    EXPECT_EQ(calls, "tmlm");
    calls.clear();
    focused.remove();
    Touches::release(0, {46, 10});
    EXPECT_EQ(calls, "ue");
}

TEST_F(TouchTest, CancelsTheTouchForNodesThatLoseIt) {
    Area& below = scene.add<Area>(Rect{0, 0, 100, 100});
    Area& button = scene.add<Area>(Rect{0, 0, 100, 100});
    Area& inner = scene.add<Area>(Rect{0, 0, 100, 100});
    Area& outer = scene.add<Area>(Rect{0, 0, 100, 100});
    listen(below, 'l', true);
    listen(button, 'u', true, true);
    for (auto [node, letter] : {std::pair{&inner, 'i'}, {&outer, 'o'}})
        node->onTouch = [=, this](const Touch& touch) {
            calls += letter;
            calls += "bmec"[static_cast<int>(touch.phase)];
            if (touch.phase == Touch::Phase::kBegan) Touches::watch(touch.id, *node);
            if (letter != 'o' || touch.position.y < 20) return false;
            Touches::takeOver(touch.id, *node);
            return true;
        };
    Touches::press(0, {10, 10});
    Touches::move(0, {15, 10});
    EXPECT_EQ(calls,
              "obibub"
              "imomum");
    calls.clear();
    Touches::move(0, {15, 30});
    Touches::move(0, {15, 35});
    EXPECT_EQ(calls,
              "imomicuc"
              "om");
    calls.clear();
    Touches::setFocus(lastTouch, below);
    Touches::cancelAll();
    EXPECT_EQ(calls, "oclc");
}

TEST_F(TouchTest, CancelsTheTouchForOtherNodesWhenAWatcherHandlesItsEnd) {
    listen(scene.add<Area>(Rect{0, 0, 100, 100}), 'f', false, true);
    for (const char letter : {'h', 'w'}) {
        Area& watcher = scene.add<Area>(Rect{0, 0, 100, 100});
        watcher.onTouch = [=, this, &watcher](const Touch& touch) {
            calls += letter;
            calls += "bmec"[static_cast<int>(touch.phase)];
            if (touch.phase == Touch::Phase::kBegan) Touches::watch(touch.id, watcher);
            return letter == 'h' && touch.isOver();
        };
    }
    Touches::press(0, {10, 10});
    Touches::release(0, {10, 10});
    EXPECT_EQ(calls,
              "wbhbfb"
              "hewcfc");
}

TEST_F(TouchTest, StopsWhenANodeEndsTheTouch) {
    listen(scene.add<Area>(Rect{0, 0, 100, 100}), 'a', true);
    scene.add<Area>(Rect{0, 0, 100, 100}).onTouch = [](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan) Touches::cancelAll();  // like a dialog that opens
        return false;
    };
    Touches::press(0, {10, 10});
    EXPECT_EQ(calls, "ac");
}

TEST_F(TouchTest, ContinuesWhenATouchedGroupIsRemoved) {
    Area& below = scene.add<Area>(Rect{0, 0, 100, 100});
    listen(below, 'l', true);
    Group& popup = scene.add<Group>();
    listen(popup, 'p', true);
    popup.add<Area>(Rect{0, 0, 100, 100}).onTouch = [&](const Touch&) {
        calls += 'x';
        popup.remove();
        return false;
    };
    Touches::press(0, {10, 10});
    EXPECT_EQ(calls, "xlb");
}

TEST_F(TouchTest, SkipsInvisibleNodesUnlessTheyAreTouchable) {
    Area& area = scene.add<Area>(Rect{0, 0, 100, 100});
    listen(area, 'a', true);
    area.visible = false;
    Touches::press(0, {10, 10});
    Touches::release(0, {10, 10});
    EXPECT_EQ(calls, "");
    area.touchableWhenInvisible = true;
    Touches::press(0, {10, 10});
    Touches::press(1, {20, 20});  // ignored without multitouch
    Touches::cancelAll();
    EXPECT_EQ(calls, "abac");
}
