#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/Touch.h"
#include "support/Folders.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/widgets/ButtonWidget.h"

namespace {

using Orientation = TableViewStyle::Orientation;

const ButtonStyle kButtonStyle{.look = ButtonStyle::VectorShape{.size = {40, 30}}};

class ScrollListTest : public testing::Test {
protected:
    ScrollListTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({960, 640});
    }
    ~ScrollListTest() override {
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    // Returns the parameters of a list whose items are 100 x 50 units, with a button in the centre.
    ScrollList::Params params(TableViewStyle style, int count) {
        return {.style = style,
                .numItems = count,
                .itemCallback =
                    [this](int index) {
                        ++built;
                        auto item = std::make_unique<Group>();
                        item->name = std::to_string(index);
                        item->add<Rectangle>({.size = {100, 50}});
                        item->add<ButtonWidget>({.style = kButtonStyle, .onRelease = [=, this] {
                                                     tapped += std::to_string(index) + " ";
                                                 }});
                        return item;
                    },
                .onFocus = [this](Node& item, bool has) { focus += (has ? "+" : "-") + item.name + " "; }};
    }

    // Moves the finger once per frame.
    static void swipe(Point from, Point to, double time) {
        Touches::press(0, from);
        const int steps = std::max(1, static_cast<int>(time / Frame::duration()));
        for (int step = 1; step <= steps; ++step) {
            Frame::advance();
            Touches::move(0, from + (to - from) * (double(step) / steps));
        }
        Touches::release(0, to);
    }

    static double middleOf(const ScrollList& list, size_t item) {
        return list.getItems()[item]->localToContent({0, 0}).x;
    }

    Group& scene = Stage::scenes();
    int built = 0;
    std::string tapped;
    std::string focus;
};

constexpr TableViewStyle::Orientation kHorizontal = Orientation::kHorizontal;

}  // namespace

TEST_F(ScrollListTest, SkipsAnItemWhoseCallbackThrows) {
    auto damaged = params({}, 60);
    damaged.itemCallback = [make = damaged.itemCallback](int index) {
        if (index == 50) throw std::runtime_error("item 50");
        return make(index);
    };
    auto& list = scene.add<ScrollList>(std::move(damaged));
    EXPECT_THROW(list.focusOnItem(55), std::runtime_error);
    list.focusOnItem(59);
    EXPECT_EQ(list.getItems().size(), 59);
    EXPECT_EQ(list.getFocusedItem(), list.getItems().front());
}

TEST_F(ScrollListTest, PassesTapsToItsItemsAndHandlesDrags) {
    scene.add<ScrollList>(params(
        {.orientation = Orientation::kVertical, .disableFocus = true, .minBorder = 0, .maxBorder = 320}, 20));
    const Point second{240, 75};
    swipe(second, second, 0);
    EXPECT_EQ(tapped, "1 ");
    swipe(second, second + Point{0, -8}, 60);  // below the drag threshold
    EXPECT_EQ(tapped, "1 1 ");
    tapped.clear();
    swipe(second, second + Point{0, -50}, 1000);
    EXPECT_EQ(tapped, "");
    Frame::advanceFor(1000);
    // The finger returns to the button, but the touch was a drag.
    Touches::press(0, {240, 100});
    Touches::move(0, {240, 60});
    Touches::move(0, {240, 100});
    Touches::release(0, {240, 100});
    EXPECT_EQ(tapped, "");
}

TEST_F(ScrollListTest, StopsGlidingOnATouchWithoutPressingAButton) {
    const ScrollList& list = scene.add<ScrollList>(params(
        {.orientation = Orientation::kVertical, .disableFocus = true, .minBorder = 0, .maxBorder = 320}, 60));
    const auto tapNear = [&](double y) {
        for (const Node* item : list.getItems())
            if (const Point middle = item->localToContent({0, 0}); std::abs(middle.y - y) <= 25)
                return swipe(middle, middle, 0);
    };
    swipe({240, 250}, {240, 100}, 100);
    Frame::advanceFor(100);
    tapNear(160);
    EXPECT_EQ(tapped, "");
    const double caught = list.getItems()[0]->localToContent({0, 0}).y;
    Frame::advanceFor(500);
    EXPECT_EQ(list.getItems()[0]->localToContent({0, 0}).y, caught);
    tapNear(160);
    EXPECT_NE(tapped, "");

    tapped.clear();
    swipe({240, 50}, {240, 310}, 100);
    swipe({240, 50}, {240, 310}, 100);
    Frame::advanceFor(100);
    tapNear(25);
    EXPECT_EQ(tapped, "0 ") << "at its border the list stopped still, so the tap presses the button";
}

TEST_F(ScrollListTest, SnapsToTheNextItemAfterAFlick) {
    const ScrollList& list = scene.add<ScrollList>(params({.orientation = kHorizontal, .gap = 20}, 5));
    const struct {
        const char* what;
        double delta;
        double time;
        const char* focus;
    } cases[] = {
        {"a flick to the left", -30, 100, "-0 +1 "},
        {"a slow move that goes less than half delta", -40, 700, "-1 +1 "},
        {"a slow move that goes further", -70, 700, "-1 +2 "},
        {"a flick to the right", 30, 100, "-2 +1 "},
        {"a movement below the drag threshold", 8, 100, ""},
    };
    EXPECT_EQ(focus, "+0 ");
    for (const auto& each : cases) {
        focus.clear();
        swipe({240, 160}, {240 + each.delta, 160}, each.time);
        Frame::advanceFor(200);
        EXPECT_EQ(focus, each.focus) << each.what;
        EXPECT_NEAR(list.getFocusedItem()->localToContent({0, 0}).x, 240, 1e-6) << each.what;
    }
}

TEST_F(ScrollListTest, CompletesItsSnapDuringADragThatCannotMoveIt) {
    const ScrollList& list = scene.add<ScrollList>(
        params({.orientation = kHorizontal, .gap = 20, .minBorder = 40, .maxBorder = 440}, 5));
    swipe({240, 160}, {200, 160}, 60);
    Frame::advance();
    swipe({200, 160}, {230, 160}, 60);
    Frame::advanceFor(200);
    EXPECT_NEAR(list.getFocusedItem()->localToContent({0, 0}).x, 240, 1e-6);
}

TEST_F(ScrollListTest, StopsAtItsBorders) {
    ScrollList& list = scene.add<ScrollList>(
        params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 50, .maxBorder = 445}, 10));
    EXPECT_EQ(middleOf(list, 0), 100);
    swipe({400, 160}, {300, 160}, 200);
    const double released = middleOf(list, 0);
    EXPECT_NEAR(released, 0, 1e-6);
    Frame::advanceFor(100);
    EXPECT_LT(middleOf(list, 0), released);
    for (int i = 0; i < 6; ++i) swipe({400, 160}, {100, 160}, 100);
    Frame::advanceFor(2000);
    EXPECT_NEAR(middleOf(list, 9) + 50, 445, 1e-6);
    list.removeItemFromList(9, true);
    Frame::advanceFor(300);
    swipe({300, 160}, {200, 160}, 60);  // while the other items are closing the gap
    Frame::advanceFor(2000);
    EXPECT_NEAR(middleOf(list, 8) + 50, 445, 1e-6);
    for (int i = 0; i < 6; ++i) swipe({100, 160}, {400, 160}, 100);
    Frame::advanceFor(2000);
    EXPECT_NEAR(middleOf(list, 0) - 50, 50, 1e-6);

    Touches::press(0, {300, 160});
    Touches::move(0, {240, 160});
    EXPECT_NEAR(middleOf(list, 0) - 50, -10, 1e-6);
    Touches::move(0, {400, 160});
    EXPECT_NEAR(middleOf(list, 0) - 50, 50, 1e-6) << "a fast drag moves the list exactly to the border";
    Touches::release(0, {400, 160});

    ScrollList& shortList = scene.add<ScrollList>(
        params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 50, .maxBorder = 445}, 2));
    shortList.alignWithMaxBorder();
    swipe({400, 160}, {300, 160}, 100);
    Frame::advanceFor(500);
    EXPECT_NEAR(middleOf(shortList, 1) + 50, 445, 1e-6)
        << "a list that fits between its borders doesn't glide";
}

TEST_F(ScrollListTest, FillsTheSpaceBetweenTheBordersForAnyInitialFocus) {
    for (const int count : {2, 3, 4, 7})
        for (int opened = 0; opened < count; ++opened) {
            ScrollList::Params lazy = params({.orientation = kHorizontal,
                                              .gap = 40,
                                              .disableFocus = true,
                                              .minBorder = 0,
                                              .maxBorder = 480},
                                             count);
            lazy.initialFocus = opened;
            const ScrollList& list = scene.add<ScrollList>(lazy);
            const double first = middleOf(list, 0) - 90,
                         last = middleOf(list, list.getItems().size() - 1) + 50;
            EXPECT_LE(first, 1e-6) << count << " " << opened;
            EXPECT_GE(last, std::min(480.0, count * 140.0) - 1e-6) << count << " " << opened;
        }
}

TEST_F(ScrollListTest, KeepsTheFocusedItemCenteredWhenOthersAreRemoved) {
    for (const bool slides : {false, true}) {
        ScrollList::Params listParams = params({.orientation = kHorizontal, .gap = 20}, 6);
        listParams.initialFocus = 3;
        ScrollList& list = scene.add<ScrollList>(listParams);
        for (const int removed : {0, 1, 3}) {
            list.removeItemFromList(removed, slides);
            Frame::advanceFor(600);
            EXPECT_EQ(list.getFocusedItem()->name, "3");
            EXPECT_NEAR(list.getFocusedItem()->localToContent({}).x, 240, 1e-6) << removed;
        }
        EXPECT_NEAR(middleOf(list, 0), 120, 1e-6) << "the items before it close the gap";
    }
}

TEST_F(ScrollListTest, RemovesItemsThatAreNotBuiltYet) {
    std::vector<std::string> data;
    for (int i = 0; i < 40; ++i) data.push_back(std::to_string(i));
    ScrollList::Params lazy =
        params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 40);
    lazy.initialFocus = 20;
    lazy.itemCallback = [&](int index) {
        auto item = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 50}});
        item->name = data.at(static_cast<size_t>(index));
        return item;
    };
    ScrollList& list = scene.add<ScrollList>(lazy);
    for (const int removed : {30, 5}) {
        data.erase(data.begin() + removed);
        list.removeItemFromList(removed);
    }
    list.alignWithMaxBorder();
    EXPECT_EQ(list.getItemUnder({470, 160})->name, "39");
    list.alignWithMinBorder();
    EXPECT_EQ(list.getItemUnder({10, 160})->name, "0");
    std::vector<std::string> names;
    for (const Node* each : list.getItems()) names.push_back(each->name);
    EXPECT_EQ(names, data);
}

TEST_F(ScrollListTest, FillsTheScreenAndFollowsTheFingerAtAnyScale) {
    for (const double scale : {0.5, 2.0}) {
        Group& group = scene.add<Group>();
        group.scaleTo(scale);
        ScrollList& list = group.add<ScrollList>(
            params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 40));
        list.alignWithMinBorder();
        EXPECT_NEAR(list.getItems()[0]->contentBounds().x, 0, 1e-6) << scale;
        const double y = list.getItems()[0]->contentBounds().center().y;
        Touches::press(0, {400, y});
        Touches::move(0, {300, y});
        EXPECT_NEAR(list.getItems()[0]->contentBounds().x, -100, 1e-6) << scale;
        EXPECT_GE(list.getItems().back()->contentBounds().right(), 480) << scale;
        Touches::cancelAll();
        Frame::advanceFor(500);
        EXPECT_NEAR(list.getItems()[0]->contentBounds().x, -100, 1e-6) << "a cancelled drag doesn't glide";
        group.remove();
    }
}

// Such as in a shop: rows that scroll horizontally, on a page that scrolls vertically.
TEST_F(ScrollListTest, ScrollsInAnotherList) {
    const auto newRow = [this](int) {
        ScrollList::Params row =
            params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 12);
        row.center = {0, 0};
        return std::make_unique<ScrollList>(row);
    };
    auto& page = scene.add<ScrollList>({.style = {.disableFocus = true, .minBorder = 0, .maxBorder = 320},
                                        .numItems = 12,
                                        .itemCallback = newRow,
                                        .center = {0, 160}});
    page.alignWithMinBorder();
    auto& row = static_cast<ScrollList&>(*page.getItems()[2]);
    row.alignWithMinBorder();
    const auto drag = [&](Point delta) {
        const Point button = row.getItems()[1]->localToContent({});
        Touches::press(0, button);
        for (int i = 1; i <= 5; ++i) Touches::move(0, button + delta * (i / 5.0));
        Touches::cancelAll();
        return row.getItems()[1]->localToContent({}) - button;
    };
    for (const Point delta : {Point{0, -60}, Point{-60, 0}, Point{0, 40}, Point{0, 0}}) {
        const Point moved = drag(delta);
        EXPECT_NEAR(moved.x, delta.x, 1e-6);
        EXPECT_NEAR(moved.y, delta.y, 1e-6);
    }
    EXPECT_EQ(tapped, "");
}

// Each page is 280 x 200 units and contains a scrolling node with much longer content.
TEST_F(ScrollListTest, CentersPagesThatContainScrollingContent) {
    const auto newStrip = [] {
        auto strip = std::make_unique<ScrollView>(ScrollView::Params{.frame = {-140, -50, 280, 100}});
        strip->content().add<Rectangle>({.size = {1500, 80}}).moveTo({750, 40});
        return strip;
    };
    const auto newShelf = [this](TableViewStyle style) {
        style.orientation = kHorizontal;
        ScrollList::Params shelf = params(style, 20);
        shelf.center = {0, 0};
        return std::make_unique<ScrollList>(shelf);
    };
    const Callback<std::unique_ptr<Node>()> contents[] = {
        newStrip, [&] { return newShelf({}); },
        [&] { return newShelf({.disableFocus = true, .minBorder = 0, .maxBorder = 480}); }};
    for (const auto& newContent : contents) {
        auto& pager = scene.add<ScrollList>(
            {.style = {.orientation = kHorizontal}, .numItems = 8, .itemCallback = [&](int) {
                 auto page = std::make_unique<Group>();
                 page->add<Rectangle>({.size = {280, 200}});
                 page->insert(newContent());
                 return page;
             }});
        for (const int page : {0, 1, 7}) {
            pager.focusOnItem(page);
            EXPECT_NEAR(pager.getFocusedItem()->localToContent({}).x, 240, 1e-6)
                << &newContent - contents << ' ' << page;
        }
        pager.remove();
    }
}

TEST_F(ScrollListTest, ShowsTheFocusedItemCompletely) {
    ScrollList::Params shelf =
        params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 30);
    shelf.center = {0, 160};
    ScrollList& list = scene.add<ScrollList>(shelf);
    EXPECT_EQ(middleOf(list, 0), 50);
    list.alignWithMaxBorder();
    list.focusOnItem(0);
    EXPECT_EQ(middleOf(list, 0), 50);
    list.moveGroup(-900);
    list.focusOnItem(0);
    EXPECT_EQ(middleOf(list, 0), 50);
    list.focusOnItem(9);
    EXPECT_EQ(middleOf(list, 9), 50);
}

TEST_F(ScrollListTest, BuildsOnlyItemsNearTheScreen) {
    ScrollList::Params listParams = params({.orientation = kHorizontal}, 500);
    listParams.initialFocus = 250;
    ScrollList& list = scene.add<ScrollList>(listParams);
    EXPECT_LT(built, 12);
    EXPECT_EQ(list.getFocusedItem()->name, "250");
    swipe({240, 160}, {180, 160}, 700);
    Frame::advanceFor(200);
    EXPECT_EQ(list.getFocusedItem()->name, "251");
    list.focusOnItem(499);
    EXPECT_EQ(list.getFocusedItem()->name, "499");
    list.focusOnItem(0);
    EXPECT_EQ(built, 500);
    EXPECT_EQ(list.getItems()[7]->name, "7");
    EXPECT_NEAR(middleOf(list, 0), 240, 1e-6);
    EXPECT_THROW(list.focusOnItem(500), std::out_of_range);
}

TEST_F(ScrollListTest, FocusesTheLastItemIfTheInitialFocusIsTooLarge) {
    for (const bool isBuiltAtOnce : {false, true}) {
        ScrollList::Params listParams = params({.orientation = kHorizontal}, 3);
        listParams.initialFocus = 7;
        listParams.disableLazy = isBuiltAtOnce;
        EXPECT_EQ(scene.add<ScrollList>(listParams).getFocusedItem()->name, "2");
    }
}

TEST_F(ScrollListTest, ClosesTheGapOfARemovedItem) {
    ScrollList::Params listParams = params(
        {.orientation = kHorizontal, .gap = 10, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 6);
    listParams.disableLazy = true;
    ScrollList& list = scene.add<ScrollList>(listParams);
    Callback<void()> done;
    list.removeItemFromList(1, true, [&](Node&, Callback<void()> onDone) { done = std::move(onDone); });
    EXPECT_EQ(list.getItems()[1]->name, "2") << "an item that is being removed doesn't count";
    EXPECT_NEAR(middleOf(list, 1), 280, 1e-6);
    done();
    EXPECT_NEAR(middleOf(list, 1), 280, 1e-6);
    Frame::advanceFor(300);
    EXPECT_NEAR(middleOf(list, 1), 170, 1e-6);

    auto item = std::make_unique<Rectangle>(Rectangle::Params{.size = {20, 20}});
    list.addItemToList(1, std::move(item));
    EXPECT_NEAR(middleOf(list, 2), 200, 1e-6);
    while (!list.getItems().empty()) list.removeItemFromList(0);
}

TEST_F(ScrollListTest, RemovesSeveralItemsDuringTheirAnimations) {
    ScrollList::Params listParams = params({.orientation = kHorizontal, .gap = 10}, 6);
    listParams.disableLazy = true;
    ScrollList& list = scene.add<ScrollList>(listParams);
    for (const int removed : {0, 0, 3}) list.removeItemFromList(removed, true);
    list.addItemToList(1, std::make_unique<Group>());
    Frame::advanceFor(1000);
    std::string left;
    for (const Node* each : list.getItems()) left += each->name + ' ';
    EXPECT_EQ(left, "2  3 4 ");
    EXPECT_THROW(list.focusOnItem(4), std::out_of_range);
}

TEST_F(ScrollListTest, ClosesTheGapOfAnItemThatRemovesItself) {
    ScrollList::Params listParams = params({.orientation = kHorizontal}, 5);
    listParams.disableLazy = true;
    ScrollList& list = scene.add<ScrollList>(listParams);
    list.getItems()[1]->remove();
    scene.adopt(*list.getItems()[0]);  // moves the item to another group, as for an animation
    Frame::advance();
    ASSERT_EQ(list.getItems().size(), 3U);
    EXPECT_EQ(list.getFocusedItem()->name, "2");
    list.focusOnItem(2);
    EXPECT_EQ(list.getFocusedItem()->name, "4");
    EXPECT_THROW(list.focusOnItem(3), std::out_of_range);
}

TEST_F(ScrollListTest, AddsAnItemNextToItemsThatAreNotBuiltYet) {
    for (const int index : {9, 0, 4, 12, 99}) {
        std::vector<std::string> data;
        for (int i = 0; i < 12; ++i) data.push_back(std::to_string(i));
        ScrollList::Params listParams = params({.orientation = kHorizontal}, 12);
        listParams.initialFocus = 5;
        listParams.itemCallback = [&](int number) {
            auto item = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 50}});
            item->name = data.at(static_cast<size_t>(number));
            return item;
        };
        ScrollList& list = scene.add<ScrollList>(listParams);
        auto item = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 20}});
        item->name = "new";
        data.insert(data.begin() + std::min(index, 12), "new");
        list.addItemToList(index, std::move(item));
        list.focusOnItem(12);
        list.focusOnItem(0);
        std::vector<std::string> names;
        for (const Node* each : list.getItems()) names.push_back(each->name);
        EXPECT_EQ(names, data) << index;
    }
}

TEST_F(ScrollListTest, FindsItemsAndScrollsOnRequest) {
    ScrollList& list = scene.add<ScrollList>(params({.orientation = kHorizontal, .gap = 20}, 5));
    const auto& items = list.getItems();
    EXPECT_EQ(list.getItemUnder({360, 160}), items[1]);
    EXPECT_EQ(list.getItemUnder({300, 160}), nullptr);
    list.lockOnNextItem(*items[0], false);
    EXPECT_EQ(list.getFocusedItem(), items[0]) << "the first item has no previous one";
    list.lockOnNextItem(*items[0], true);
    Frame::advanceFor(200);
    EXPECT_EQ(list.getClosestItem(), items[1]);
    EXPECT_EQ(focus, "+0 -0 +1 ");

    ScrollList& gliding = scene.add<ScrollList>(
        params({.orientation = kHorizontal, .disableFocus = true, .minBorder = 0, .maxBorder = 480}, 10));
    gliding.moveGroup(-130);
    EXPECT_EQ(middleOf(gliding, 1), 20);
    gliding.moveGroup(500);
    EXPECT_EQ(middleOf(gliding, 0), 50);
    gliding.startMovementWithSpeed(-0.3);
    Frame::advanceFor(100);
    gliding.stopMovementWithSpeed();
    const double stopped = middleOf(gliding, 0);
    EXPECT_NEAR(stopped, 20, 10);
    Frame::advanceFor(500);
    EXPECT_EQ(middleOf(gliding, 0), stopped);
}

TEST_F(ScrollListTest, ShowsAHeaderAboveEachSection) {
    ScrollList::Params params =
        this->params({.orientation = kHorizontal, .headerPreviousOffSet = 5, .headerNextOffSet = 3}, 0);
    params.sectionSizes = {2, 1};
    params.sectionHeaderCallback = [](int) {
        return std::make_unique<Rectangle>(Rectangle::Params{.size = {30, 20}});
    };
    std::string requested;
    params.itemCallback = [&, make = params.itemCallback](ScrollList::ItemIndex index) {
        requested += std::to_string(index.section) + ":" + std::to_string(index.index) + " ";
        return make(index);
    };
    ScrollList& list = scene.add<ScrollList>(params);
    EXPECT_EQ(requested, "0:0 0:1 1:0 ");
    ASSERT_EQ(list.getItems().size(), 3U);
    EXPECT_NEAR(middleOf(list, 0), 240, 1e-6);
    EXPECT_NEAR(middleOf(list, 2), 240 + 200 + 33, 1e-6);

    const auto add = [&](ScrollList::ItemIndex index, const char* name) {
        auto item = std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 20}});
        item->name = name;
        list.addItemToList(index, std::move(item), true);
    };
    const auto names = [&] {
        std::string text;
        for (const Node* each : list.getItems()) text += each->name + " ";
        return text;
    };
    add({2, 0}, "last of the first");
    add({0, 1}, "first of the second");
    EXPECT_EQ(names(), "0 1 last of the first first of the second 0 ");
    EXPECT_EQ(list.indexOf(*list.getItems()[4]), ScrollList::ItemIndex(1, 1));
    list.removeItemFromList({0, 1});
    list.removeItemFromList({3, 0});  // this item doesn't exist
    list.removeItemFromList(0);
    EXPECT_EQ(names(), "1 last of the first 0 ");
    EXPECT_EQ(list.indexOf(*list.getItems()[2]), ScrollList::ItemIndex(0, 1));
    Frame::advanceFor(600);
    EXPECT_NEAR(middleOf(list, 2) - middleOf(list, 1), 133, 1e-6) << "the header is between them";
}

TEST_F(ScrollListTest, CompletesItsTweensWhenAllAreCancelled) {
    auto& list = scene.add<ScrollList>(params({.orientation = kHorizontal}, 5));
    list.focusOnItem(2, 200);
    Frame::advance(100);
    Tween::cancelAll();
    EXPECT_EQ(middleOf(list, 2), 240);
    list.removeItemFromList(1, true);
    for (int i = 0; i < 2; ++i) {  // first the item shrinks, then the others close the gap
        Frame::advance(100);
        Tween::cancelAll();
    }
    EXPECT_EQ(middleOf(list, 1), 240);
    EXPECT_EQ(middleOf(list, 0), 140);
}
