#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "support/Folders.h"
#include "zblibrary/scroll/BigMapScrollGroup.h"
#include "zblibrary/scroll/MapScrollGroup.h"
#include "zblibrary/scroll/ScrollList.h"
#include "zblibrary/scroll/ScrollView.h"
#include "zblibrary/scroll/TableView.h"

namespace {

// Tests all scrolling classes that glide after a drag.
class DragTest : public testing::Test {
protected:
    struct Scroller {
        const char* name;
        Callback<std::unique_ptr<Node>()> create;
        Callback<const Node&(const Node&)> movingNode = [](const Node& scroller) -> const Node& {
            return *static_cast<const Group&>(scroller).children().front();
        };
    };

    DragTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({960, 640});
    }
    ~DragTest() override {
        Frame::setRate(30);
        Touches::cancelAll();
        Stage::scenes().clear();
        Frame::advance();
    }

    static std::unique_ptr<Node> item(int) {
        return std::make_unique<Rectangle>(Rectangle::Params{.size = {100, 50}});
    }
    static const Node& mapOf(const Node& scroller) { return static_cast<const ScrolledMap&>(scroller).map(); }

    const std::vector<Scroller> scrollers{
        {"list",
         [] {
             return std::make_unique<ScrollList>(
                 ScrollList::Params{.style = {.disableFocus = true, .minBorder = 0, .maxBorder = 320},
                                    .numItems = 500,
                                    .itemCallback = item});
         }},
        {"view", [] { return std::make_unique<ScrollView>(ScrollView::Params{.scrollHeight = 9000}); }},
        {"table",
         [] { return std::make_unique<TableView>(TableView::Params{.count = 500, .callback = item}); }},
        {"map",
         [] {
             return std::make_unique<MapScrollGroup>(
                 MapScrollGroup::Params{.borders = {0, 0, 480, 320}, .extent = {0, 0, 480, 9000}});
         },
         mapOf},
        {"big map",
         [] {
             return std::make_unique<BigMapScrollGroup>(
                 BigMapScrollGroup::Params{.borders = {0, 0, 480, 320}, .extent = {0, 0, 480, 9000}});
         },
         mapOf},
    };
};

}  // namespace

TEST_F(DragTest, GlidesEquallyFarAtAnyFrameRateAndNotAfterACancel) {
    for (const Scroller& scroller : scrollers) {
        double expected = 0;
        for (const double rate : {30.0, 60.0, 20.0}) {
            Frame::setRate(rate);
            for (const bool isCancelled : {false, true}) {
                const Node& node = Stage::scenes().insert(scroller.create());
                const Node& movingNode = scroller.movingNode(node);
                Touches::press(0, {240, 200});
                for (double ms = 0; ms < 200 - 1; ms += Frame::duration()) {
                    Frame::advance();
                    const double fraction = std::min((ms + Frame::duration()) / 200, 1.0);
                    Touches::move(0, {240, 200 - fraction * 100});
                }
                Frame::advance(0);  // maps only move in the next frame
                const double released = movingNode.y;
                if (isCancelled)
                    Touches::cancelAll();
                else
                    Touches::release(0, {240, 100});
                Frame::advanceFor(4000);
                const double distance = released - movingNode.y;
                if (isCancelled)
                    EXPECT_EQ(distance, 0) << scroller.name;
                else if (rate == 30)
                    EXPECT_GT(expected = distance, 50) << scroller.name;
                else
                    EXPECT_NEAR(distance, expected, expected / 20) << scroller.name << " " << rate;
                Stage::scenes().clear();
                Frame::advance();
            }
        }
    }
}

TEST_F(DragTest, CanBeDestroyedByItsCallback) {
    for (const bool isFlung : {false, true}) {
        auto& area = Stage::scenes().add<TouchArea>(Rect{0, 0, 480, 320});
        std::unique_ptr<DragAndFling> drag;
        drag = std::make_unique<DragAndFling>(
            DragAndFling::Params{.area = area,
                                 .constrainDelta = [](Point distance) { return distance; },
                                 .scrollBy =
                                     [&](Point step) {
                                         area.remove();
                                         drag.reset();
                                         return step;
                                     }});
        if (isFlung) {
            drag->fling({1, 0});
        } else {
            Touches::press(0, {100, 100});
            Touches::move(0, {200, 100});
        }
        Frame::advance();
        EXPECT_FALSE(drag);
        Touches::cancelAll();
    }
}
