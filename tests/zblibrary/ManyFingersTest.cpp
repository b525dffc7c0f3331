// Three fingers that do whatever they like, all over everything that can be touched. Once they are gone, each
// thing must answer as it did before.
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

class ManyFingers : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        ZBBackKeyListeners::start();
        writePicture("pad-sheet.png", {"rg"}, 20);
        writeText("pad-sheet.json", R"({"sheetContentWidth": 40, "sheetContentHeight": 20, "frames": [
            {"name": "a", "x": 0, "y": 0, "width": 20, "height": 20},
            {"name": "b", "x": 20, "y": 0, "width": 20, "height": 20}]})");
    }
    void TearDown() override {
        gestures.reset();
        steering.reset();
        swipes.cancel();
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
        ZBBackKeyListeners::stop();
    }

    std::unique_ptr<Node> button(Size size = {50, 30}) {
        return std::make_unique<ButtonWidget>(ButtonWidget::Params{
            .style = {.look = ButtonStyle::VectorShape{.size = size}}, .onRelease = [this] { ++taps; }});
    }

    // A place for each thing; the table lies beneath all of them and shows at the bottom.
    void addAll() {
        table = &scene.add<TableView>({.count = 200,
                                       .callback =
                                           [this](int) {
                                               auto row = std::make_unique<Group>();
                                               row->insert(button()).moveTo({300, 30});
                                               return row;
                                           },
                                       .onRelease = [this](int) { ++rows; }});
        page = &scene.add<ScrollView>({.frame = {0, 0, 160, 120}});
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
        scene.add<TouchArea>(Rect{360, 0, 120, 120}).blockTouches();  // as a big map claims nothing
        bigMap = &scene.add<BigMapScrollGroup>({.borders = {360, 0, 105, 105}, .extent = {0, 0, 900, 900}});
        // Bare ground, from which a free finger slides onto the things around.
        scene.add<TouchArea>(Rect{0, 121, 230, 130}).blockTouches();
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
                ++gesturesTold;
            }});
        gestures->start();
        auto& strip = scene.add<TouchArea>(Rect{230, 130, 100, 100});
        strip.blockTouches();
        swipes = listenForSwipes(strip, [this](Swipe, const Touch&) { ++swipesTold; });
        scene.insert(button()).moveTo({370, 150});
        steering.emplace(scene.add<TouchArea>(Rect{400, 130, 70, 70}));
        steering->activate();
        text = &scene.add<TextField>({.text = {.text = "Diru", .size = 20}, .position = {410, 220}});
    }

    void letLoose(int steps) {
        const auto upTo = [this](double end) { return std::uniform_real_distribution(0.0, end)(chance); };
        for (int step = 0; step < steps; ++step) {
            const auto finger = static_cast<std::int64_t>(upTo(3));
            Point& place = fingers[finger];
            const double what = upTo(100);
            if (what < 25) {
                const bool isNearControls = upTo(2) < 1;
                place = isNearControls ? Point{upTo(340), 121 + upTo(110)} : Point{upTo(480), upTo(320)};
                Touches::press(finger, place);
            } else if (what < 70) {
                const double reach = upTo(2) < 1 ? 12 : 150;
                place = place + Point{upTo(2 * reach) - reach, upTo(2 * reach) - reach};
                Touches::move(finger, place);
            } else if (what < 85) {
                Touches::release(finger, place);
            } else if (what < 86) {
                Touches::cancelAll();  // a phone call
            } else if (what < 88) {
                ScrollList& list = upTo(2) < 1 ? *pages : *shelves[0];
                list.removeItemFromList(static_cast<int>(upTo(5)), upTo(2) < 1);
                list.addItemToList(static_cast<int>(upTo(5)), button(), upTo(2) < 1);
            } else {
                Frame::advance();
            }
        }
        for (auto& [finger, place] : fingers) Touches::release(finger, place);
        text->closeInput();
        Frame::advanceFor(3000);
    }

    // A short drag, there or back, as far as there is something.
    static bool follows(Point from, Point way, const std::function<Point()>& place) {
        for (const double direction : {1.0, -1.0}) {
            const Point before = place();
            Touches::press(9, from);
            Touches::move(9, from + way * (direction / 2));
            Touches::move(9, from + way * direction);
            Frame::advance();
            const bool hasMoved = place() != before;
            Touches::release(9, from + way * direction);
            Frame::advanceFor(2000);
            if (hasMoved) return true;
        }
        return false;
    }
    static bool counts(int& count, Point from, Point to) {
        const int before = count;
        Touches::press(9, from);
        if (to != from) Touches::move(9, to);
        Touches::release(9, to);
        return count == before + 1;
    }

    std::string silentOnes() {
        std::string names;
        const auto ask = [&](const char* name, bool answers) {
            if (!answers) names += std::string(name) + ", ";
        };
        const auto middleOf = [](const Node& node) { return node.localToContent({}); };
        ask("the button", counts(taps, {370, 150}, {370, 150}));
        ask("the page", follows({80, 60}, {0, 25}, [&] { return middleOf(page->content()); }));
        page->content().y = 0;
        for (ScrollList* shelf : shelves) {
            if (shelf->y >= 120) break;
            const double y = shelf->y + 20;
            ask("a shelf", follows({80, y}, {25, 0}, [&] { return middleOf(*shelf->getItems()[0]); }));
            shelf->alignWithMinBorder();
            ask("a button on a shelf", counts(taps, {30, y}, {30, y}));
        }
        const Node* focused = pages->getFocusedItem();
        ask("the focus", focused && std::abs(focused->contentBounds().center().y - 60) < 1e-6);
        ask("the pages", follows({200, 60}, {0, 30}, [&] { return middleOf(*pages->getItems()[0]); }));
        ask("the map", follows({300, 60}, {20, 20}, [&] { return middleOf(map->map()); }));
        ask("the big map", follows({410, 60}, {20, 20}, [&] { return middleOf(bigMap->map()); }));
        ask("the pad's rest", !pad->pressedButton());
        Touches::press(9, {80, 180});
        ask("the pad", pad->pressedButton() == DPad::Direction::kRight);
        Touches::release(9, {80, 180});
        ask("the gestures", counts(gesturesTold, {150, 180}, {190, 180}));
        ask("the swipes", counts(swipesTold, {300, 180}, {240, 180}));
        ask("the steering", counts(steered, {430, 180}, {430, 150}));
        Touches::press(9, {410, 220});
        Touches::release(9, {410, 220});
        ask("the text", text->isEditing());
        text->closeInput();
        table->scrollTo(0, 0);
        Frame::advance();
        ask("a row", counts(rows, {100, 290}, {100, 290}));
        ask("a button in a row", counts(taps, {300, 290}, {300, 290}));
        ask("the table", follows({300, 290}, {0, -30}, [&] { return middleOf(*table->children()[0]); }));
        return names;
    }

    Group& scene = Stage::scenes();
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
    Subscription steeringHeard = ZBNotification::listen(kTouchControl, [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kMoved) ++steered;
    });
    int taps = 0, rows = 0, gesturesTold = 0, swipesTold = 0, steered = 0;

    std::mt19937 chance{1};
    std::map<std::int64_t, Point> fingers;
};

}  // namespace

TEST_F(ManyFingers, LeaveNothingThatHangsOnToThem) {
    addAll();
    ASSERT_EQ(silentOnes(), "") << "before the first finger";
    for (int round = 0; round < 60; ++round) {
        letLoose(300);
        ASSERT_EQ(silentOnes(), "") << "after round " << round;
    }
}
