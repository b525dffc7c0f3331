#include <cmath>

#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Text.h"
#include "support/RenderingTest.h"
#include "zblibrary/scroll/MapScrollGroup.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/scroll/TableView.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

// The table is 252 units high: 320 minus 20 above and 48 below.
class TableViewTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("row.png", {"w"}, 8);
        writePicture("over.png", {"g"}, 8);
    }
    void TearDown() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    TableView& add(int count) {
        return Stage::scenes().add<TableView>(
            {.count = count,
             .callback =
                 [this](int index) {
                     ++built;
                     auto text = std::make_unique<Text>(Text::Params{.text = std::to_string(index)});
                     text->anchor = {0, 0};
                     text->tint = {0, 0, 0};
                     return text;
                 },
             .onRelease = [this](int index) { tapped += std::to_string(index) + " "; },
             .background = {.image = "row.png", .size = {480, 58}},
             .over = {.image = "over.png", .size = {480, 58}}});
    }

    static const Node* find(const Node& node, int row) {
        if (node.caption() == std::to_string(row)) return &node;
        if (const auto* group = dynamic_cast<const Group*>(&node))
            for (const auto& child : group->children())
                if (const Node* found = find(*child, row)) return found;
        return nullptr;
    }
    static double topOf(int row) {
        const Node* text = find(Stage::scenes(), row);
        return text ? text->contentBounds().y : -1e9;
    }
    std::string colorOf(int row) {  // color of the right half of the row
        stage.adopt(Stage::scenes());
        draw();
        Stage::root().adopt(Stage::scenes(), 0);
        return colorAt(400, static_cast<int>(topOf(row)) + 30);
    }

    static void drag(double distance, int frames) {
        Touches::press(0, {100, 150});
        for (int i = 1; i <= frames; ++i) {
            Touches::move(0, {100, 150 + distance * i / frames});
            Frame::advance();
        }
    }
    static void tap(double y) {
        Touches::press(0, {100, y});
        Touches::release(0, {100, y});
    }

    int built = 0;
    std::string tapped;
};

}  // namespace

TEST_F(TableViewTest, SkipsARowWhoseCallbackThrows) {
    auto& table = Stage::scenes().add<TableView>({.count = 100, .callback = [](int index) {
                                                      if (index == 20) throw std::runtime_error("row 20");
                                                      return std::make_unique<Text>(
                                                          Text::Params{.text = std::to_string(index)});
                                                  }});
    for (const int row : {19, 50}) {
        table.scrollTo(row * 60);
        Frame::advanceFor(1000);
        EXPECT_TRUE(find(table, row));
        EXPECT_TRUE(find(table, row + 2));
    }
}

TEST_F(TableViewTest, BuildsOnlyVisibleRows) {
    TableView& table = add(1000);
    EXPECT_EQ(built, 7);
    EXPECT_EQ(topOf(0), 20);
    EXPECT_EQ(topOf(3), 200);
    drag(-100, 4);
    EXPECT_EQ(topOf(3), 100);
    EXPECT_EQ(topOf(0), -80);
    EXPECT_EQ(built, 7);
    drag(0, 1);
    table.scrollTo(600 * 60, 0);
    Frame::advance();
    EXPECT_EQ(topOf(600), 20);
    EXPECT_EQ(built, 14) << "the rows in between are not built";
    table.scrollTo();
    Frame::advance(100);
    Tween::cancelAll();  // the game may cancel all animations at any time
    EXPECT_EQ(topOf(0), 20);
}

TEST_F(TableViewTest, ShowsTextsWithoutACallback) {
    Stage::scenes().add<TableView>({.data = {"0", "1", "2"}});
    const Rect text = find(Stage::scenes(), 2)->contentBounds();
    EXPECT_EQ(text.x, 20);
    EXPECT_EQ(text.center().y, 20 + 2 * 60 + 24);
}

TEST_F(TableViewTest, ThrowsIfASizeIsNotANumber) {
    const double notANumber = std::nan("");
    EXPECT_THROW(TableView({.callback = [](int) { return std::make_unique<Group>(); }, .bottom = notANumber}),
                 std::invalid_argument);
    EXPECT_THROW(ScrollView({.frame = {0, 0, notANumber, 100}}), std::invalid_argument);
    EXPECT_THROW(MapScrollGroup({.borders = {0, notANumber, 100, 100}, .extent = {0, 0, 500, 500}}),
                 std::invalid_argument);
}

TEST_F(TableViewTest, BouncesBackFromBeyondItsEnds) {
    const struct {
        int count;
        double start;
        double distance;
        double pulled;
        double end;
    } cases[] = {
        {20, 0, 20, 20, 0},
        {20, 0, 60, 40, 0},  // half speed after the first 20 units
        {20, 948, -60, -978, -948},
        {2, 0, -40, -20, 0},  // all rows fit into the table
    };
    for (const auto& each : cases) {
        Stage::scenes().clear();
        add(each.count).scrollTo(each.start, 0);
        Frame::advance();
        const int row = each.start > 0 ? each.count - 1 : 0;
        const double zero = 20 + row * 60;
        Touches::press(0, {100, 50});
        const int steps = static_cast<int>(std::abs(each.distance) / 2);
        for (int i = 1; i <= steps; ++i) Touches::move(0, {100, 50 + each.distance * i / steps});
        EXPECT_NEAR(topOf(row) - zero, each.pulled, 2) << each.count << " " << each.distance;
        Frame::advanceFor(200);  // let the finger rest, so that the table doesn't glide
        Touches::release(0, {100, 50 + each.distance});
        Frame::advanceFor(500);
        EXPECT_NEAR(topOf(row) - zero, each.end, 30.0 * (each.start > 0))
            << each.count << " " << each.distance;
    }
}

TEST_F(TableViewTest, GlidesAfterAFlick) {
    add(1000);
    drag(-100, 3);
    Touches::release(0, {100, 50});
    const double released = topOf(3);
    Frame::advance();
    EXPECT_NEAR(topOf(3) - released, -100 / 3.0 * 0.9, 1e-3);
    Frame::advanceFor(3000);
    const double end = topOf(6);
    EXPECT_LT(end, released + 180 - 200);
    Frame::advanceFor(500);
    EXPECT_EQ(topOf(6), end);
}

// Moves the finger by 20 units every 17 ms, while the frames come at different times.
TEST_F(TableViewTest, GlidesAboutEquallyFarAtAnyFrameRate) {
    for (const double frame : {33.3, 16.7, 8.3})
        for (double nextFrame = 0.5; nextFrame < frame; nextFrame += frame / 6) {
            Stage::scenes().clear();
            add(1000);
            double next = nextFrame;
            const auto waitUntil = [&](double time) {
                for (; next < time; next += frame) Frame::advance(frame);
            };
            Touches::press(0, {100, 250});
            for (int move = 1; move <= 8; ++move) {
                waitUntil(move * 17);
                Touches::move(0, {100, 250.0 - move * 20});
            }
            waitUntil(9 * 17);
            Touches::release(0, {100, 90});
            const double released = topOf(5);
            for (int i = 0; i * frame < 200; ++i) Frame::advance(frame);
            const double distance = released - topOf(5);
            EXPECT_GT(distance, 120) << frame << ' ' << nextFrame;
            EXPECT_LT(distance, 260) << frame << ' ' << nextFrame;
        }
}

TEST_F(TableViewTest, PassesTapsToTheButtonsInItsRows) {
    int bought = 0;
    Stage::scenes().add<TableView>(
        {.count = 100,
         .callback =
             [&](int) {
                 return std::make_unique<ButtonWidget>(
                     ButtonWidget::Params{.style = {.look = ButtonStyle::VectorShape{.size = {80, 40}}},
                                          .position = {100, 30},
                                          .onRelease = [&] { ++bought; }});
             },
         .onRelease = [this](int index) { tapped += std::to_string(index) + " "; }});
    tap(170);
    EXPECT_EQ(bought, 1);
    const Node& list = *static_cast<Group&>(*Stage::scenes().children().back()).children().back();
    const double before = list.y;
    drag(-100, 4);
    EXPECT_NEAR(list.y - before, -100, 1e-6);
    const double held = list.y;
    Touches::cancelAll();
    Frame::advanceFor(500);
    EXPECT_EQ(list.y, held) << "a cancelled drag doesn't glide";
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(tapped, "");
}

TEST_F(TableViewTest, ReportsTapsAndHighlightsThePressedRow) {
    TableView& table = add(1000);
    tap(90);
    EXPECT_EQ(tapped, "1 ");
    Touches::press(0, {100, 90});
    Touches::move(0, {109, 90});
    Touches::release(0, {109, 90});
    EXPECT_EQ(tapped, "1 1 ");
    Touches::press(0, {100, 90});
    Touches::move(0, {110, 90});
    Touches::release(0, {110, 90});
    EXPECT_EQ(tapped, "1 1 ");

    Touches::press(0, {100, 90});
    EXPECT_EQ(colorOf(1), "999");
    Frame::advanceFor(150);
    EXPECT_EQ(colorOf(1), "090");
    Touches::move(0, {100, 91});
    EXPECT_EQ(colorOf(1), "999");
    Touches::release(0, {100, 91});

    table.enableSelected();
    table.scrollTo(0, 0);
    Frame::advance();
    tap(90);
    tap(150);
    EXPECT_EQ(colorOf(1) + colorOf(2), "999090");
    table.scrollTo(1200, 0);
    Frame::advance();
    for (int row = 20; row < 24; ++row) EXPECT_EQ(colorOf(row), "999") << row;
    table.scrollTo(0, 0);
    Frame::advance();
    EXPECT_EQ(colorOf(2), "090") << "the selection belongs to the row index, not to the reused nodes";
}
