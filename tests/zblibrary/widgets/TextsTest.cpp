#include <gtest/gtest.h>

#include "platform/Files.h"
#include "platform/Frame.h"
#include "support/Folders.h"
#include "zblibrary/widgets/LineSpacedText.h"
#include "zblibrary/widgets/UpdatableText.h"

namespace {

struct TextsTest : testing::Test {
    TextsTest() { Files::setFolder(Files::Folder::kResources, kBuiltResources); }
    Group stage;
};

std::string shown(const LineSpacedText& text) {
    std::string all;
    for (const StyledText* line : text.lines())
        if (line->visible) all += line->text() + "@" + std::to_string(static_cast<int>(line->y)) + " ";
    return all;
}

}  // namespace

TEST_F(TextsTest, StyledTextKeepsItsAnchorAndLiesAboveItsShadows) {
    StyledText& text =
        stage.add<StyledText>({.style = {.shadows = {{.offset = {1, 1}}, {.offset = {-1, -1}}}},
                               .label = "a",
                               .position = {50, 10},
                               .anchor = {1, 0.5}});
    text.setText("a long text");
    EXPECT_NEAR(text.toParent().boundsOf(text.box()).right(), 50, 1e-6);
    ASSERT_EQ(text.children().size(), 3U);
    for (const auto& each : text.children()) EXPECT_EQ(each->caption(), "a long text");
    EXPECT_EQ(text.children()[0]->x, -1);  // the last shadow is drawn first
    EXPECT_EQ(text.children()[2]->x, 0);
}

TEST_F(TextsTest, StyledTextHasTheSameCentreAsALargerShadow) {
    const StyledText& text = stage.add<StyledText>(
        {.style = {.size = 20, .shadows = {{.size = 30}}}, .label = "Hello", .position = {100, 50}});
    for (const auto& each : text.children()) {
        EXPECT_NEAR(each->contentBounds().center().x, 100, 1e-6);
        EXPECT_NEAR(each->contentBounds().center().y, 50, 1e-6);
    }
}

TEST_F(TextsTest, UpdatableTextCountsToTheNewValue) {
    UpdatableText& text = stage.add<UpdatableText>({.stringFormat = "Pick: %d"});
    int completed = 0;
    const auto count = [&](double value, double time) {
        text.setValue(value, {.time = time, .onComplete = [&] { ++completed; }});
    };
    EXPECT_EQ(text.text(), "Pick: 0");
    count(100, 1000);
    EXPECT_EQ(text.text(), "Pick: 2");
    Frame::advance(500);
    EXPECT_EQ(text.text(), "Pick: 52");
    Frame::advance(480);
    EXPECT_EQ(text.text(), "Pick: 100");
    EXPECT_EQ(completed, 1);

    count(0, 100);
    text.setValue(80);  // already on the screen: only stops the count, without calling onComplete
    Frame::advance(200);
    EXPECT_EQ(text.text(), "Pick: 80");
    EXPECT_EQ(completed, 1);

    count(7, 0);
    EXPECT_EQ(text.text(), "Pick: 7");
    EXPECT_EQ(completed, 2);
}

TEST_F(TextsTest, UpdatableTextTruncatesToIntegersWhileCounting) {
    UpdatableText& text = stage.add<UpdatableText>({});
    text.setValue(3, {.time = 100});
    std::string shown = text.text();
    for (int i = 0; i < 4; ++i) {
        Frame::advance(20);
        shown += text.text();
    }
    EXPECT_EQ(shown, "01123");
}

TEST_F(TextsTest, UpdatableTextFormatsNumbers) {
    const struct {
        const char* format;
        double value;
        const char* shown;
    } cases[] = {{"%d", 2.75, "2"},
                 {"%.1f", 2.75, "2.8"},
                 {"%s left", 2.5, "2.5 left"},
                 {"%s", 3, "3"},
                 {"100%%", 1, "100%"},
                 {"%% %05.1f", 2.5, "% 002.5"},
                 {"%02d:00", 7.9, "07:00"},
                 {"%d%%", std::nan(""), "0%"}};
    for (const auto& each : cases)
        EXPECT_EQ(UpdatableText({.value = each.value, .stringFormat = each.format}).text(), each.shown);
}

TEST_F(TextsTest, LineSpacedTextSkipsEmptyLines) {
    LineSpacedText& text = stage.add<LineSpacedText>({.line = {.label = "Dig\r\n\r\ndeeper"}});
    EXPECT_EQ(shown(text), "Dig@0 deeper@20 ");
    text.setText("Stop");
    EXPECT_EQ(shown(text), "Stop@0 ");
    const Rect one = text.box();
    text.setText("one\ntwo\nthree\n");
    EXPECT_EQ(shown(text), "one@0 two@20 three@40 ");
    text.setText("Stop");
    EXPECT_EQ(text.box(), one) << "hidden lines must not change the bounding box";
    text.setText("\n");
    EXPECT_EQ(shown(text), "");
    EXPECT_EQ(text.lines().size(), 3U);
}

TEST_F(TextsTest, LineSpacedTextMovesLinesDownWhenALineWraps) {
    LineSpacedText& text = stage.add<LineSpacedText>({.line = {.anchor = {0, 0}, .width = 60}});
    text.setText("far too long for one row\nnext\nlast");
    const auto& lines = text.lines();
    EXPECT_GE(lines[1]->y, lines[0]->height());
    EXPECT_EQ(lines[2]->y, lines[1]->y + 20);
    text.setText("short\nnext");
    EXPECT_EQ(lines[1]->y, 20);
}
