#include <gtest/gtest.h>

#include <memory>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/Drawn.h"
#include "support/Folders.h"
#include "zblibrary/effects/SkeletonFigure.h"

namespace {

// An arm of 10 units to the right of the figure, a hand of 10 by 10 at its end.
constexpr auto kDocument = R"({
    "bones": [{"name": "root"}, {"name": "arm", "parent": "root"}, {"name": "hand", "parent": "arm", "x": 40}],
    "slots": [{"name": "hand", "bone": "hand", "attachment": "tools/red"}],
    "skins": {"default": {"hand": {"tools/red": {"width": 40, "height": 40},
                                   "tools/green": {"width": 80, "height": 40, "y": 40}}}},
    "animations": {
        "lift": {
            "bones": {"arm": {"rotate": [{"time": 0, "angle": 0, "curve": [0.5, 0, 0.5, 1]}, {"time": 1, "angle": 90}]}},
            "events": [{"time": 0.25, "name": "quarter"}, {"time": 1, "name": "top"}]},
        "turn": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 350}, {"time": 1, "angle": 10}]}}},
        "jump": {"bones": {"root": {"translate": [{"time": 0, "x": 0, "y": 80, "curve": "stepped"},
                                                  {"time": 0.5, "x": 0, "y": 0}]}}},
        "change": {"slots": {"hand": {"attachment": [{"time": 0, "name": "tools/green"}, {"time": 0.5, "name": null}],
                                      "color": [{"time": 0, "color": "ffffffff"}, {"time": 1, "color": "00000000"}]}}}
    }})";

}  // namespace

class Skeletons : public Drawn {
protected:
    void SetUp() override {
        Drawn::SetUp();
        writePicture("Tools-sheet.png", {"rg"}, 10);
        writeText("Tools-sheet.json", R"({"sheetContentWidth": 20, "sheetContentHeight": 10, "frames": [
            {"name": "green", "x": 10, "y": 0, "width": 10, "height": 10},
            {"name": "red", "x": 0, "y": 0, "width": 10, "height": 10}]})");
        writeText("arm.json", kDocument);
        figure = &stage.add<SkeletonFigure>({.json = "arm.json", .position = {100, 100}});
        figure->onComplete = [this](int loops) { heard += "complete" + std::to_string(loops) + " "; };
        figure->onEvent = [this](const std::string& event) { heard += event + " "; };
        figure->start();
        Frame::advance();
    }
    void TearDown() override { stage.clear(); }

    void expectHandAt(double x, double y, const char* when) {
        const Point middle = figure->box().center();
        EXPECT_NEAR(middle.x, x, 0.01) << when;
        EXPECT_NEAR(middle.y, y, 0.01) << when;
    }

    SkeletonFigure* figure = nullptr;
    std::string heard;
};

TEST_F(Skeletons, MoveAlongTheCurvesOfTheirDocument) {
    expectHandAt(10, 0, "as the document places it");
    figure->setAnimationByName("lift");
    Frame::advance(250);
    const Point early = figure->box().center();
    EXPECT_GT(early.y, -2.5);  // slow at first; straight on it would be at -3.8
    EXPECT_LT(early.y, -1);    // y points up in the document
    Frame::advance(250);
    expectHandAt(7.071, -7.071, "half-way");
    EXPECT_EQ(heard, "quarter ");
    Frame::advance(600);
    expectHandAt(0, -10, "at the end");
    EXPECT_EQ(heard, "quarter top complete1 ");
    Frame::advance(2000);
    EXPECT_EQ(heard, "quarter top complete1 ");

    figure->setAnimationByName("turn");
    Frame::advance(500);
    expectHandAt(10, 0, "the shorter way round");
    figure->setAnimationByName("jump");
    Frame::advance(490);
    expectHandAt(10, -20, "before the step");
    Frame::advance(20);
    expectHandAt(10, 0, "after the step");
}

TEST_F(Skeletons, ShowWhatTheirSlotsAreGiven) {
    const auto looks = [this](int x, int y) {
        draw();
        return at(x, y);
    };
    EXPECT_EQ(looks(112, 100), "900");
    figure->setAttachment("hand", "tools/green");
    EXPECT_EQ(looks(112, 100), "000");
    EXPECT_EQ(looks(118, 92), "090");  // 20 wide, 10 higher
    figure->setAttachment("hand", "tools/unknown");
    EXPECT_EQ(looks(118, 92), "000");

    figure->setAnimationByName("change");
    Frame::advance(400);
    EXPECT_EQ(looks(118, 92), "030");  // 0.6 of the colour and 0.6 of the opacity
    Frame::advance(200);
    EXPECT_EQ(looks(118, 92), "000");
    figure->stop();
    figure->start();
    EXPECT_EQ(looks(112, 100), "900") << "a start brings the pose of the document back";
}

TEST_F(Skeletons, LoopPauseAndMix) {
    figure->setAnimationByName("lift", {.loop = true});
    for (int i = 0; i < 9; ++i) Frame::advance(250);
    EXPECT_EQ(heard, "quarter top complete1 quarter top complete2 quarter ");
    figure->pause();
    const Point paused = figure->box().center();
    Frame::advance(5000);
    figure->resume();
    Frame::advance(100);
    EXPECT_EQ(figure->box().center(), paused);

    figure->setAnimationByName("lift");
    Frame::advance(1000);
    figure->setAnimationByName("jump", {.mixTime = 400});
    Frame::advance(100);
    expectHandAt(0, -15, "a quarter of the jump");
    Frame::advance(300);
    expectHandAt(0, -30, "the whole jump");
}

// Every picture that the documents of the game name is there, and each animation ends.
TEST(SkeletonDocuments, PlayToTheirEnd) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    const struct {
        const char* json;
        const char* animation;
    } documents[] = {
        {"assets/General/weapon.json", "attack"},
        {"assets/General/pick.json", "strike"},
        {"assets/ScreenInitialCutScene/cs_intro.json", "animation"},
        {"assets/ScreenFinalCutScene/cs_ending.json", "animation"},
    };
    for (const auto& each : documents) {
        SkeletonFigure figure({.json = each.json});
        int completed = 0;
        figure.onComplete = [&](int) { ++completed; };
        figure.start();
        figure.setAnimationByName(each.animation);
        Frame::advanceFor(30'000);
        EXPECT_EQ(completed, 1) << each.json;
    }
}
