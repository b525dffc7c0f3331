#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/RenderingTest.h"
#include "zblibrary/controls/DPad.h"

namespace {

class DPadTest : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("pad-sheet.png", {"rgbw"}, 20);
        writeText("pad-sheet.json", R"({"sheetContentWidth": 80, "sheetContentHeight": 20, "frames": [
            {"name": "a", "x": 0, "y": 0, "width": 20, "height": 20},
            {"name": "b", "x": 20, "y": 0, "width": 20, "height": 20}]})");
    }
    ~DPadTest() override { Touches::cancelAll(); }

    DPad& addPad(DPad::Params params, std::string_view arrows = "lurd") {
        const auto arrow = [&](char name, Point offset) {
            return arrows.find(name) == std::string_view::npos ? DPad::Button{}
                                                               : DPad::Button{"a", "b", offset};
        };
        params.position = {100, 100};
        params.sheet = "pad-sheet.png";
        params.left = arrow('l', {-40, 0});
        params.up = arrow('u', {0, -40});
        params.right = arrow('r', {40, 0});
        params.down = arrow('d', {0, 40});
        return Stage::top().add<DPad>(params);
    }

    std::string log;
    Subscription subscription = ZBNotification::listen(kDPadEvent, [this](const DPadEvent& event) {
        log += "pmr"[static_cast<int>(event.phase)];
        log += event.button ? "urdl"[static_cast<int>(*event.button)] : '-';
        log += ' ';
        EXPECT_EQ(event.target->pressedButton(), event.button) << log;
    });
};

TEST_F(DPadTest, SendsNothingAfterAListenerRemovedIt) {
    DPad& pad = addPad({});
    const Subscription ending = ZBNotification::listen(kDPadEvent, [&](const DPadEvent& event) {
        if (event.phase == DPadEvent::Phase::kReleased) pad.remove();
    });
    Touches::press(0, {60, 100});
    Touches::move(0, {140, 100});
    EXPECT_EQ(log, "pl rl ");
}

TEST_F(DPadTest, ReleasesAllButtonsIfAListenerCancelsTheTouch) {
    DPad& pad = addPad({});
    const Subscription opening = ZBNotification::listen(kDPadEvent, [&](const DPadEvent& event) {
        if (event.phase == DPadEvent::Phase::kReleased) Touches::cancelAll();  // as an opening popup does
    });
    Touches::press(0, {60, 100});
    Touches::move(0, {140, 100});
    EXPECT_FALSE(pad.pressedButton());
    pad.remove();
}

TEST_F(DPadTest, SwitchesButtonsWhileTheFingerMoves) {
    DPad& pad = addPad({.padding = 20});
    Touches::press(0, {100, 60});
    EXPECT_EQ(pad.pressedButton(), DPad::Direction::kUp);
    Touches::move(0, {140, 95});
    Touches::move(0, {140, 100});
    Touches::move(0, {300, 100});
    EXPECT_FALSE(pad.pressedButton());
    Touches::move(0, {100, 100});  // the exact middle
    Touches::release(0, {100, 100});
    EXPECT_EQ(log, "pu ru pr mr rr pu ru ");

    log.clear();
    Touches::press(0, {100, 165});  // outside the images, but within the padding
    Touches::release(0, {100, 165});
    EXPECT_EQ(log, "pd rd ");
    pad.remove();
}

TEST_F(DPadTest, FollowsTheLatestFinger) {
    const Subscription both = Touches::requestMultitouch();
    DPad& pad = addPad({});
    Touches::press(0, {140, 100});
    Touches::press(1, {60, 100});
    Touches::move(0, {140, 101});
    Touches::release(1, {60, 100});
    EXPECT_EQ(pad.pressedButton(), DPad::Direction::kRight);
    Touches::press(1, {100, 60});
    Touches::release(0, {140, 101});
    Touches::release(1, {100, 60});
    EXPECT_EQ(log, "pr rr pl rl pr rr pu ru ");
    pad.remove();
}

TEST_F(DPadTest, PressesNoButtonInADirectionWithoutOne) {
    const struct {
        const char* arrows;
        Point finger;  // relative to the centre of the pad
        const char* expectedLog;
    } cases[] = {
        {"lr", {-48, 9}, "pl rl "},  {"lr", {-1, -9}, "p- "}, {"lr", {1, 9}, "p- "},
        {"lur", {0, -48}, "pu ru "}, {"lur", {5, 9}, "p- "},  {"lur", {-48, -9}, "pl rl "},
        {"ud", {9, 48}, "pd rd "},   {"ud", {9, 0}, "p- "},
    };
    for (const auto& each : cases) {
        log.clear();
        DPad& pad = addPad({}, each.arrows);
        const Point position = pad.localToContent(each.finger);
        Touches::press(0, position);
        Touches::release(0, position);
        EXPECT_EQ(log, each.expectedLog) << each.arrows << ' ' << each.finger.x << ' ' << each.finger.y;
        pad.remove();
    }
}

TEST_F(DPadTest, ReleasesItsButtonWhenAFingerFromOutsideLeavesAgain) {
    DPad& pad = addPad({.holdDelayTime = 400});
    Touches::press(0, {200, 100});
    Touches::move(0, {140, 100});
    Touches::move(0, {200, 100});
    Touches::release(0, {200, 100});
    EXPECT_FALSE(pad.pressedButton());
    Frame::advanceFor(1000);
    EXPECT_EQ(log, "pr rr ");
    pad.remove();
}

TEST_F(DPadTest, RepeatsThePressOfAHeldButton) {
    DPad& pad = addPad({.holdDelayTime = 400});
    Touches::press(0, {60, 100});
    Frame::advanceFor(440);
    EXPECT_EQ(log, "pl ");
    Touches::move(0, {61, 100});
    Frame::advanceFor(240);
    EXPECT_EQ(log, "pl ml pl pl pl ");
    pad.releaseAllButtons();
    Frame::advanceFor(500);
    EXPECT_EQ(log, "pl ml pl pl pl ");
    Touches::move(0, {60, 100});
    pad.remove();
    Frame::advanceFor(500);
    EXPECT_EQ(log, "pl ml pl pl pl pl ");
}

TEST_F(DPadTest, CanBePressedByCode) {
    DPad& pad = addPad({.holdDelayTime = 400}, "lr");
    pad.pressButton(DPad::Direction::kRight);
    EXPECT_EQ(log, "");
    Frame::advanceFor(500);
    EXPECT_EQ(log, "pr ");
    pad.pressButton(DPad::Direction::kUp);  // this button doesn't exist
    EXPECT_FALSE(pad.pressedButton());
    Frame::advanceFor(500);
    EXPECT_EQ(log, "pr ");
    pad.pressButton(DPad::Direction::kRight);
    Touches::press(0, {140, 100});
    Touches::release(0, {140, 100});
    EXPECT_EQ(log, "pr pr rr ") << "a press by code sends no event, and neither does its release";
    pad.remove();
}

TEST_F(DPadTest, SupportsASheetPerButton) {
    writePicture("left-sheet.png", {"wb"}, 20);
    writeText("left-sheet.json", R"({"sheetContentWidth": 40, "sheetContentHeight": 20, "frames": [
        {"name": "a", "x": 0, "y": 0, "width": 20, "height": 20},
        {"name": "b", "x": 20, "y": 0, "width": 20, "height": 20}]})");
    DPad& pad = stage.add<DPad>({.position = {100, 100},
                                 .sheet = "pad-sheet.png",
                                 .left = {"a", "b", {-40, 0}, "left-sheet.png"},
                                 .right = {"a", "b", {40, 0}}});
    draw();
    EXPECT_EQ(colorAt(60, 100) + colorAt(140, 100), "999900");
    pad.pressButton(DPad::Direction::kLeft);
    draw();
    EXPECT_EQ(colorAt(60, 100) + colorAt(140, 100), "009900");
}

}  // namespace
