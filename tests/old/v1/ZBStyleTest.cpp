#include <gtest/gtest.h>

#include "old/v1/ZBStyle.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "support/AudioFixture.h"
#include "support/Folders.h"

namespace {

using namespace old::v1;

constexpr auto kSheet = "assets/General/General-sheet.png";

class OldStyle : public testing::Test {
protected:
    OldStyle() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Screen::setPixelSize({960, 640});
        StyleSheet sheet;
        sheet.text = {{"1", {.size = 20, .shadowStyle = "dark"}}, {"missingShadow", {.shadowStyle = "none"}}};
        sheet.text["dark"] = {.size = 20, .color = {0, 0, 0, 1}};
        sheet.pageMarker["1"] = {{.image = kSheet, .frame = "bt_close_notpressed"},
                                 {.image = kSheet, .frame = "bt_close_pressed"}};
        sheet.levelBar["1"] = {.background = {.image = kSheet, .frame = "bt_yes_notpressed"},
                               .fill = {.image = kSheet, .frame = "bt_yes_pressed"}};
        ZBStyle::configureDefaultStyleSheet(sheet);
    }
    ~OldStyle() override { ZBStyle::configureDefaultStyleSheet({}); }
};

TEST_F(OldStyle, FindsStylesByIdAndPositionsWidgetsByReferencePoint) {
    const auto text = ZBStyle::newText(
        {.label = "Hi", .position = {100, 50}, .referencePoint = ReferencePoint::kBottomRight});
    EXPECT_EQ(text->children().size(), 2U) << "text and shadow";
    EXPECT_EQ(text->anchor, (Point{1, 1}));
    EXPECT_EQ(ZBStyle::newAlignedText({.label = "Hi"})->children().size(), 1U);
    EXPECT_EQ(ZBStyle::newText({.style = "missingShadow", .label = "Hi"})->children().size(), 1U)
        << "a missing shadow style is only a warning";
    EXPECT_EQ(ZBStyle::newText({.style = LegacyTextStyle{.size = 9}, .label = "Hi"})->children().size(), 1U);

    const Rect screen = Screen::geometry().visible;
    EXPECT_EQ(ZBStyle::newPageMarker({}, 3)->position(), (Point{screen.center().x, screen.bottom()}));
    EXPECT_EQ(ZBStyle::newBox({.style = BoxStyle{}, .position = {0, 0}})->position(), Point{});
    EXPECT_EQ(ZBStyle::newGradient({.style = Gradient{}, .size = {0, 40}})->contentBounds(),
              (Rect{screen.x, 0, screen.width, 40}));
    const auto bar = ZBStyle::newLevelBar({}, {.offset = {}});
    EXPECT_EQ(bar->children()[1]->contentBounds().center().x, screen.center().x)
        << "the frame doesn't depend on the label";

    const auto errorOf = [](auto&& make) {
        try {
            make();
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(errorOf([] { ZBStyle::newText({.style = "no"}); }),
              "ERROR : ZBStyle : newText - Style ID \"no\" gave rise to non-table style nil");
    EXPECT_EQ(errorOf([] { ZBStyle::newGradient({}); }),
              "ERROR : ZBStyle : newGradient - Style ID \"1\" gave rise to non-table style nil");
    EXPECT_EQ(errorOf([] {
                  ZBStyle::newTiledImage({{.image = kSheet, .frame = "bt_close_notpressed"},
                                          {.width = 100, .tileOffsetX = -500}});
              }),
              "ERROR: Style : addNewHorizontalLine - tileOffsetX + tile width is negative");
}

TEST_F(OldStyle, LevelBarStopsItsQueueAfterACallback) {
    const auto bar = ZBStyle::newLevelBar({}, {.minX = -100});
    EXPECT_TRUE(bar->isBusy()) << "also the first filling takes until the next frame";
    std::string events;
    bar->setPercentComplete({.percent = 10, .callback = [&] { events += "filled "; }});
    bar->levelUp({.level = 7, .callback = [&] { events += bar->isBusy() ? "emptying " : "empty "; }});
    Frame::advanceFor(300);
    EXPECT_EQ(events, "filled ");
    Frame::advanceFor(3000);
    EXPECT_EQ(events, "filled ") << "the queue stops after a filling with a callback";
    bar->levelUp({.level = 7, .callback = [&] { events += bar->isBusy() ? "emptying " : "empty "; }});
    Frame::advanceFor(3000);
    EXPECT_EQ(events.substr(0, 16), "filled emptying ");
    EXPECT_EQ(bar->levelString(7), "LEVEL 07");
    bar->setPercentComplete({.percent = 50});
    bar->stop();
    EXPECT_FALSE(bar->isBusy());

    events.clear();
    bar->setPercentComplete({.percent = 80});
    bar->setPercentComplete({.percent = 10, .callback = [&] { events += "old "; }});
    bar->stop();
    bar->setPercentComplete({.percent = 90});
    Frame::advanceFor(3000);
    EXPECT_EQ(events, "") << "stop() clears the queue";
}

TEST_F(OldStyle, RemovingALevelBarStopsItsSounds) {
    const AudioFixture sounds;
    Group screen;
    auto& bar = screen.insert(ZBStyle::newLevelBar({}));
    Frame::advance();
    bar.setPercentComplete({.percent = 90, .sound = {&sounds.tone}});
    EXPECT_EQ(AudioFixture::playingChannels(), 1);
    bar.remove();
    EXPECT_EQ(AudioFixture::playingChannels(), 0);
}

TEST_F(OldStyle, CreatesButtonsScrollViewsAndCells) {
    const ButtonStyle plain{.look = ButtonStyle::VectorShape{.size = {100, 40}}};
    StyleSheet sheet;
    sheet.buttons["1"] = plain;
    sheet.scrollView["1"] = {.bgColor = {1, 0, 0}};
    sheet.cell["1"] = {{"height", 30}};
    const Point center = Screen::geometry().visible.center();
    EXPECT_EQ(ZBStyle::newButton({.styleSheet = &sheet}, {.label = "Play"})->position(), center);
    EXPECT_EQ(ZBStyle::newStateButton({{.styleSheet = &sheet}})->contentBounds().width, 100);
    const auto view = ZBStyle::newScrollView({.styleSheet = &sheet}, {.frame = {10, 20, 100, 50}});
    EXPECT_EQ(view->children().front()->contentBounds(), (Rect{10, 20, 100, 50}));
    const auto positioned =
        ZBStyle::newScrollView({.styleSheet = &sheet, .position = {100, 100}, .size = {50, 40}});
    EXPECT_EQ(positioned->contentBounds(), (Rect{75, 80, 50, 40}));
    EXPECT_EQ(ZBStyle::getCellStyle("1", &sheet)["height"], 30);
    EXPECT_EQ(ZBStyle::getCellStyle(Json{{"height", 9}})["height"], 9);
}

}  // namespace
