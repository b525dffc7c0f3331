// Three fingers randomly touch all kinds of controls. Afterwards, each control must work as before.
#include <functional>
#include <random>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "support/RenderingTest.h"
#include "zblibrary/controls/DPad.h"
#include "zblibrary/controls/GestureRecognizer.h"
#include "zblibrary/controls/Swipe.h"
#include "zblibrary/controls/TextField.h"
#include "zblibrary/controls/TouchControl.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/scroll/BigMapScrollGroup.h"
#include "zblibrary/scroll/MapScrollGroup.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/scroll/TableView.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

// `addControls` builds the scene once, `touchRandomly` plays random input with fingers 0 to 2, and
// `brokenControls` then probes each kind of control with finger 9. The callbacks of the controls
// only raise counters, which the probes compare before and after a touch.
class ManyFingers : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        ZBBackKeyListeners::start();
        // Two letters in blocks of 20 pixels give a picture of 40 x 20, which matches the sheet
        // size and the two frames in the JSON. Both files must exist before `addControls` creates
        // the pad.
        writePicture("pad-sheet.png", {"rg"}, 20);
        writeText("pad-sheet.json", R"({"sheetContentWidth": 40, "sheetContentHeight": 20, "frames": [
            {"name": "a", "x": 0, "y": 0, "width": 20, "height": 20},
            {"name": "b", "x": 20, "y": 0, "width": 20, "height": 20}]})");
    }
    void TearDown() override {
        // These three were given nodes of the scene, so they are released before the scene is
        // cleared. The scene belongs to the stage and outlives the fixture, so it must be emptied
        // here.
        gestures.reset();
        steering.reset();
        swipes.cancel();
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    // All these buttons raise the same counter, so a probe proves that one button was tapped, but
    // not which one.
    std::unique_ptr<Node> button(Size size = {50, 30}) {
        return std::make_unique<ButtonWidget>(ButtonWidget::Params{
            .style = {.look = ButtonStyle::VectorShape{.size = size}}, .onRelease = [this] { ++taps; }});
    }

    // Gives each control its own area. The table lies below all others and is visible at the bottom.
    void addControls() {
        table = &scene.add<TableView>({.count = 200,
                                       .callback =
                                           [this](int) {
                                               auto row = std::make_unique<Group>();
                                               // The button sits at x 300, so a tap at x 100
                                               // reaches the row itself and a tap at x 300 reaches
                                               // its button.
                                               row->insert(button()).moveTo({300, 30});
                                               return row;
                                           },
                                       .onRelease = [this](int) { ++rows; }});
        page = &scene.add<ScrollView>({.frame = {0, 0, 160, 120}});
        // The shelves are 40 apart and reach far below the page's height of 120, so the page has
        // something to scroll. Only the first three are in view at the start.
        for (int i = 0; i < 12; ++i) {
            auto& shelf = page->content().add<ScrollList>(
                {.style = {.orientation = TableViewStyle::Orientation::kHorizontal,
                           .gap = 4,
                           .disableFocus = true,
                           .minBorder = 0,
                           .maxBorder = 160},
                 .numItems = 20,
                 .itemCallback = [this](int) { return button(); },
                 .center = {0, 20}});
            shelf.y = 40 * i;
            shelf.alignWithMinBorder();
            shelves.push_back(&shelf);
        }
        pages = &scene.add<ScrollList>({.style = {.gap = 10},
                                        .numItems = 9,
                                        .itemCallback =
                                            [this](int) {
                                                return button({60, 40});
                                            },
                                        .center = {200, 60}});
        map = &scene.add<MapScrollGroup>(
            {.borders = {240, 0, 110, 110}, .extent = {0, 0, 900, 900}, .useOverlay = true});
        for (int i = 0; i < 30; ++i) map->map().insert(button()).moveTo({i * 30.0, i * 30.0});
        // The big map itself doesn't block touches.
        scene.add<TouchArea>(Rect{360, 0, 120, 120}).blockTouches();
        bigMap = &scene.add<BigMapScrollGroup>({.borders = {360, 0, 105, 105}, .extent = {0, 0, 900, 900}});
        // An empty area, where fingers can start and then slide onto the controls.
        scene.add<TouchArea>(Rect{0, 121, 230, 130}).blockTouches();
        // The right button is 20 to the right of the pad's position, at (80, 180), where
        // `brokenControls` presses it.
        pad = &scene.add<DPad>({.position = {60, 180},
                                .sheet = "pad-sheet.png",
                                .left = {"a", "b", {-20, 0}},
                                .up = {"a", "b", {0, -20}},
                                .right = {"a", "b", {20, 0}},
                                .down = {"a", "b", {0, 20}}});
        auto& field = scene.add<Group>();
        auto& inner = field.add<TouchArea>(Rect{120, 130, 100, 100});
        gestures.emplace(GestureRecognizer::Params{
            .parentGroup = field, .group = inner, .callback = [this](Gesture, const auto&) {
                ++gestureCount;
            }});
        gestures->start();
        auto& strip = scene.add<TouchArea>(Rect{230, 130, 100, 100});
        strip.blockTouches();
        swipes = listenForSwipes(strip, [this](Swipe, const Touch&) { ++swipeCount; });
        scene.insert(button()).moveTo({370, 150});
        // The steering has no callback here. Its touches arrive as `kTouchControl` notifications
        // at `steeringSubscription`.
        steering.emplace(scene.add<TouchArea>(Rect{400, 130, 70, 70}));
        steering->activate();
        text = &scene.add<TextField>({.text = {.text = "Diru", .size = 20}, .position = {410, 220}});
    }

    // Out of 100 steps, about 25 press, 45 move, 15 release, 1 cancels, 2 change a list and 12
    // advance a frame. Nothing keeps a finger's events in order: it can be pressed twice, or moved
    // and released without a press.
    void touchRandomly(int steps) {
        const auto randomUpTo = [this](double end) {
            return std::uniform_real_distribution(0.0, end)(random);
        };
        for (int step = 0; step < steps; ++step) {
            const auto finger = static_cast<std::int64_t>(randomUpTo(3));
            // A new finger starts at (0, 0), and later moves are relative to its last position,
            // even across rounds.
            Point& position = fingers[finger];
            const double action = randomUpTo(100);
            if (action < 25) {
                // Half of the presses land in the band with the empty area, the pad, the gestures
                // and the swipes. The others land anywhere in the window.
                const bool isNearControls = randomUpTo(2) < 1;
                position = isNearControls ? Point{randomUpTo(340), 121 + randomUpTo(110)}
                                          : Point{randomUpTo(480), randomUpTo(320)};
                Touches::press(finger, position);
            } else if (action < 70) {
                // Small steps of up to 12 per axis act like a drag, while jumps of up to 150 cross
                // several controls at once and can leave the window.
                const double distance = randomUpTo(2) < 1 ? 12 : 150;
                position = position +
                           Point{randomUpTo(2 * distance) - distance, randomUpTo(2 * distance) - distance};
                Touches::move(finger, position);
            } else if (action < 85) {
                Touches::release(finger, position);
            } else if (action < 86) {
                Touches::cancelAll();  // for example, by a phone call
            } else if (action < 88) {
                // Indexes from 0 to 4 fit both lists, which start with 9 and 20 items. Each
                // removal is paired with an insertion, so the lists don't run empty over the
                // rounds.
                ScrollList& list = randomUpTo(2) < 1 ? *pages : *shelves[0];
                list.removeItemFromList(static_cast<int>(randomUpTo(5)), randomUpTo(2) < 1);
                list.addItemToList(static_cast<int>(randomUpTo(5)), button(), randomUpTo(2) < 1);
            } else {
                Frame::advance();
            }
        }
        // The probes need a quiet scene: no finger down, no text being edited, and time for lists
        // to come to rest.
        for (auto& [finger, position] : fingers) Touches::release(finger, position);
        text->closeInput();
        Frame::advanceFor(3000);
    }

    // Drags by `delta`, then in the opposite direction if nothing moved. Returns whether something moved.
    static bool movesWhenDragged(Point from, Point delta, const std::function<Point()>& position) {
        // A control that is already at its end can't move one way, so only failing in both
        // directions counts as broken.
        for (const double direction : {1.0, -1.0}) {
            const Point before = position();
            Touches::press(9, from);
            Touches::move(9, from + delta * (direction / 2));
            Touches::move(9, from + delta * direction);
            Frame::advance();
            // Compared before the release, so that only movement under the finger counts. The
            // frames after the release let the control settle before the next measurement.
            const bool hasMoved = position() != before;
            Touches::release(9, from + delta * direction);
            Frame::advanceFor(2000);
            if (hasMoved) return true;
        }
        return false;
    }
    // `count` refers to a member that the callbacks change during the touch. The exact comparison
    // catches both a lost event and a doubled one. No frame is advanced, so the callback must run
    // during the touch calls.
    static bool increasesByOne(int& count, Point from, Point to) {
        const int before = count;
        Touches::press(9, from);
        if (to != from) Touches::move(9, to);
        Touches::release(9, to);
        return count == before + 1;
    }

    // Collects all failures, so that one assertion names every broken control. An empty result
    // means that all work. The probes use fixed points, so scrolled controls are put back in place
    // between them.
    std::string brokenControls() {
        std::string names;
        const auto check = [&](const char* name, bool works) {
            if (!works) names += std::string(name) + ", ";
        };
        // Scrolling a parent changes where the node's origin is in content coordinates, which
        // makes the movement visible.
        const auto middleOf = [](const Node& node) { return node.localToContent({}); };
        check("the button", increasesByOne(taps, {370, 150}, {370, 150}));
        check("the page", movesWhenDragged({80, 60}, {0, 25}, [&] { return middleOf(page->content()); }));
        // Undoes the drag, so that the shelves are again at their own y within the page. The
        // probes then hit their middles at 20, 60 and 100; the fourth shelf, at 120, is already
        // outside the frame.
        page->content().y = 0;
        for (ScrollList* shelf : shelves) {
            if (shelf->y >= 120) break;
            const double y = shelf->y + 20;
            check("a shelf",
                  movesWhenDragged({80, y}, {25, 0}, [&] { return middleOf(*shelf->getItems()[0]); }));
            // The drag has shifted the buttons. Aligned again, the first one, 50 wide, lies under
            // x 30.
            shelf->alignWithMinBorder();
            check("a button on a shelf", increasesByOne(taps, {30, y}, {30, y}));
        }
        const Node* focused = pages->getFocusedItem();
        // The list is centred at y 60, so after settling, the focused page must be there, apart
        // from rounding.
        check("the focus", focused && std::abs(focused->contentBounds().center().y - 60) < 1e-6);
        check("the pages",
              movesWhenDragged({200, 60}, {0, 30}, [&] { return middleOf(*pages->getItems()[0]); }));
        check("the map", movesWhenDragged({300, 60}, {20, 20}, [&] { return middleOf(map->map()); }));
        check("the big map", movesWhenDragged({410, 60}, {20, 20}, [&] { return middleOf(bigMap->map()); }));
        // All fingers are up by now, so a direction that is still pressed has missed its release
        // or cancellation.
        check("the released pad", !pad->pressedButton());
        Touches::press(9, {80, 180});
        check("the pad", pad->pressedButton() == DPad::Direction::kRight);
        Touches::release(9, {80, 180});
        check("the gestures", increasesByOne(gestureCount, {150, 180}, {190, 180}));
        check("the swipes", increasesByOne(swipeCount, {300, 180}, {240, 180}));
        // The probe moves once within the area, and the listener ignores other phases, so the
        // count must rise by exactly one.
        check("the steering", increasesByOne(steerCount, {430, 180}, {430, 150}));
        Touches::press(9, {410, 220});
        Touches::release(9, {410, 220});
        check("the text", text->isEditing());
        text->closeInput();
        // Random drags leave the table at any offset. Back at the top, the fixed points at y 290
        // meet a row and its button again.
        table->scrollTo(0, 0);
        Frame::advance();
        check("a row", increasesByOne(rows, {100, 290}, {100, 290}));
        check("a button in a row", increasesByOne(taps, {300, 290}, {300, 290}));
        // This drag starts on the button in the row, so the table must scroll even when a button
        // was touched first.
        check("the table",
              movesWhenDragged({300, 290}, {0, -30}, [&] { return middleOf(*table->children()[0]); }));
        return names;
    }

    Group& scene = Stage::scenes();
    // The scene owns the nodes behind these pointers, which are valid from `addControls` until
    // `TearDown` clears it.
    TableView* table = nullptr;
    ScrollView* page = nullptr;
    std::vector<ScrollList*> shelves;
    ScrollList* pages = nullptr;
    MapScrollGroup* map = nullptr;
    BigMapScrollGroup* bigMap = nullptr;
    DPad* pad = nullptr;
    TextField* text = nullptr;
    std::optional<GestureRecognizer> gestures;
    Subscription swipes;
    std::optional<TouchControl> steering;
    Subscription steeringSubscription = ZBNotification::listen(kTouchControl, [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kMoved) ++steerCount;
    });
    int taps = 0, rows = 0, gestureCount = 0, swipeCount = 0, steerCount = 0;

    // The fixed seed repeats the same touches in each run, so a failing round can be reproduced.
    std::mt19937 random{1};
    std::map<std::int64_t, Point> fingers;
};

}  // namespace

TEST_F(ManyFingers, LeaveAllControlsWorking) {
    addControls();
    // Shows that the probes pass on untouched controls, so that a later failure comes from the
    // touches. The controls are not rebuilt between rounds, so their state carries over through
    // all 18,000 steps.
    ASSERT_EQ(brokenControls(), "") << "before the first touch";
    for (int round = 0; round < 60; ++round) {
        touchRandomly(300);
        ASSERT_EQ(brokenControls(), "") << "after round " << round;
    }
}
