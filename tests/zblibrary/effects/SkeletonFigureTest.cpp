#include <gtest/gtest.h>

#include <filesystem>
#include <memory>

#include "platform/Frame.h"
#include "platform/Stage.h"
#include "support/Folders.h"
#include "support/RenderingTest.h"
#include "zblibrary/effects/SkeletonFigure.h"

namespace {

// An arm that is 10 units long and points to the right, with a hand of 10 by 10 units at its end.
constexpr auto kDocument = R"({
    "bones": [{"name": "root"}, {"name": "arm", "parent": "root"}, {"name": "hand", "parent": "arm", "x": 40}],
    "slots": [{"name": "hand", "bone": "hand", "attachment": "tools/red"},
              {"name": "light", "bone": "root", "additive": true}],
    "skins": {"default": {"hand": {"tools/red": {"width": 40, "height": 40},
                                   "tools/green": {"width": 80, "height": 40, "y": 40}},
                          "light": {"tools/green": {"width": 400, "height": 400}}},
              "giant": {"hand": {"tools/red": {"width": 160, "height": 160}}}},
    "animations": {
        "lift": {
            "bones": {"arm": {"rotate": [{"time": 0, "angle": 0, "curve": [0.5, 0, 0.5, 1]}, {"time": 1, "angle": 90}]}},
            "events": [{"time": 0.25, "name": "quarter"}, {"time": 1, "name": "top"}]},
        "nod": {"bones": {"arm": {"rotate": [{"time": 0, "angle": -90}, {"time": 0.5, "angle": -90}]}}},
        "turn": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 350}, {"time": 1, "angle": 10}]}}},
        "jump": {"bones": {"root": {"translate": [{"time": 0, "x": 0, "y": 80, "curve": "stepped"},
                                                  {"time": 0.5, "x": 0, "y": 0}]}}},
        "change": {"slots": {"hand": {"attachment": [{"time": 0, "name": "tools/green"}, {"time": 0.5, "name": null}],
                                      "color": [{"time": 0, "color": "ffffffff"}, {"time": 1, "color": "00000000"}]}}}
    }})";

}  // namespace

class SkeletonFigures : public RenderingTest {
protected:
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("Tools-sheet.png", {"rg"}, 10);
        writeText("Tools-sheet.json", R"({"sheetContentWidth": 20, "sheetContentHeight": 10, "frames": [
            {"name": "green", "x": 10, "y": 0, "width": 10, "height": 10},
            {"name": "red", "x": 0, "y": 0, "width": 10, "height": 10}]})");
        writeText("arm.json", kDocument);
        figure = &stage.add<SkeletonFigure>({.json = "arm.json",
                                             .position = {100, 100},
                                             .mixes = {{"lift", "jump", 400}, {"nod", "lift", 100}}});
        figure->onComplete = [this](int loops) { received += "complete" + std::to_string(loops) + " "; };
        figure->onEvent = [this](const std::string& event) { received += event + " "; };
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
    std::string received;
};

TEST_F(SkeletonFigures, PlayAnimationsWithTheirCurvesAndEvents) {
    expectHandAt(10, 0, "in the setup pose");
    figure->setAnimationByName("lift");
    Frame::advance(250);
    const Point early = figure->box().center();
    EXPECT_GT(early.y, -2.5);  // slow at first; a linear animation would be at -3.8
    EXPECT_LT(early.y, -1);    // y points up in the document
    Frame::advance(250);
    expectHandAt(7.071, -7.071, "half-way");
    EXPECT_EQ(received, "quarter ");
    Frame::advance(600);
    expectHandAt(0, -10, "at the end");
    EXPECT_EQ(received, "quarter top complete1 ");
    Frame::advance(2000);
    EXPECT_EQ(received, "quarter top complete1 ");

    figure->setAnimationByName("turn");
    Frame::advance(500);
    expectHandAt(10, 0, "half-way, turning in the shorter direction");
    figure->setAnimationByName("jump");
    Frame::advance(490);
    expectHandAt(10, -20, "before the step");
    Frame::advance(20);
    expectHandAt(10, 0, "after the step");
}

TEST_F(SkeletonFigures, ShowTheAttachmentsOfTheirSlots) {
    const auto drawnColorAt = [this](int x, int y) {
        draw();
        return colorAt(x, y);
    };
    EXPECT_EQ(drawnColorAt(112, 100), "900");
    figure->setAttachment("hand", "tools/green");
    EXPECT_EQ(drawnColorAt(112, 100), "000");
    EXPECT_EQ(drawnColorAt(118, 92), "090");  // 20 units wide, and 10 units higher
    figure->setAttachment("hand", "tools/unknown");
    EXPECT_EQ(drawnColorAt(118, 92), "000");

    figure->setAnimationByName("change");
    Frame::advance(400);
    EXPECT_EQ(drawnColorAt(118, 92), "030");  // 0.6 of the colour and 0.6 of the opacity
    Frame::advance(200);
    EXPECT_EQ(drawnColorAt(118, 92), "000");
    figure->stop();
    figure->start();
    EXPECT_EQ(drawnColorAt(112, 100), "900") << "start() restores the setup pose";
}

TEST_F(SkeletonFigures, LoopPauseAndMixAnimations) {
    figure->setAnimationByName("lift", true);
    for (int i = 0; i < 9; ++i) Frame::advance(250);
    EXPECT_EQ(received, "quarter top complete1 quarter top complete2 quarter ");
    figure->pause();
    const Point paused = figure->box().center();
    Frame::advance(5000);
    figure->resume();
    Frame::advance(100);
    EXPECT_EQ(figure->box().center(), paused);

    figure->setAnimationByName("lift");
    Frame::advance(1000);
    figure->setAnimationByName("jump");
    Frame::advance(100);
    expectHandAt(0, -15, "a quarter of the jump");
    Frame::advance(300);
    expectHandAt(0, -30, "the whole jump");
}

TEST_F(SkeletonFigures, PlayQueuedAnimationsInOrder) {
    figure->addAnimationByName("nod");
    figure->addAnimationByName("lift");
    EXPECT_STREQ(figure->getCurrentAnimationData()->animation->name.c_str(), "nod");
    Frame::advance(300);
    expectHandAt(0, 10, "nodding");
    Frame::advance(110);  // the transition starts 100 ms before the end
    Frame::advance(40);   // half of the transition
    EXPECT_EQ(figure->getCurrentAnimationData()->animation->name, "lift");
    EXPECT_NEAR(figure->box().center().x, 7, 0.5);
    Frame::advance(2000);
    EXPECT_EQ(received, "quarter top complete1 ");
    expectHandAt(0, -10, "at the end");
    Frame::advance();
    EXPECT_EQ(figure->getCurrentAnimationData(), nullptr) << "its track is empty";

    figure->timeScale = 0.5;
    figure->setAnimationByName("jump");
    Frame::advance(900);
    expectHandAt(0, -30, "at half the speed");
    EXPECT_THROW(figure->setAnimationByName("unknown"), std::invalid_argument);
}

TEST_F(SkeletonFigures, LetTheFirstStateOverrideOthers) {
    const auto makeState = [&](const char* name, std::vector<std::string> animations) {
        SkeletonFigure::State state{.name = name, .animations = std::move(animations)};
        state.onStart = [this, name](const auto& playing) {
            received += name + std::string("+") + playing.animation->name + " ";
        };
        state.onEnd = [this, name](const auto& playing) {
            received += name + std::string("-") + playing.animation->name + " ";
        };
        return state;
    };
    auto& layered = stage.add<SkeletonFigure>(
        {.json = "arm.json", .states = {makeState("face", {"nod"}), makeState("legs", {"lift", "jump"})}});
    layered.start();
    Frame::advance();
    layered.setAnimationByName("lift", true);
    layered.setAnimationByName("jump", true, 1);
    layered.setAnimationByName("nod");
    Frame::advance(100);
    EXPECT_NEAR(layered.box().center().y, 10 - 20, 0.01) << "it jumps, and nod overrides lift";
    EXPECT_EQ(layered.getCurrentAnimationData("legs", 1)->animation->name, "jump");
    EXPECT_EQ(layered.getCurrentAnimationData("face", 1), nullptr);
    layered.setAnimationByName("lift");
    layered.remove();
    EXPECT_EQ(received, "legs+lift legs+jump face+nod legs-lift legs+lift face-nod legs-lift legs-jump ");
    Frame::advance(2000);
}

TEST_F(SkeletonFigures, AllowOnEndToAddNodesWhileTheirGroupIsRemoved) {
    Group& scene = stage.add<Group>();
    const SkeletonFigure::State state{.animations = {"lift"}, .onEnd = [&](const auto&) {
                                          received += "end ";
                                          for (int i = 0; i < 9; ++i) scene.add<Group>();
                                      }};
    auto& actor = scene.add<SkeletonFigure>({.json = "arm.json", .states = {state}});
    actor.start();
    actor.setAnimationByName("lift");
    scene.remove();
    Frame::advance();
    EXPECT_EQ(received, "end ");
}

TEST_F(SkeletonFigures, MayBeRemovedByTheirOnEndCallback) {
    for (const bool removesGroup : {false, true}) {
        Group& scene = stage.add<Group>();
        WeakRef<SkeletonFigure> actor;
        const SkeletonFigure::State state{.animations = {"lift"}, .onEnd = [&](const auto&) {
                                              if (actor) actor->remove();
                                          }};
        actor = scene.add<SkeletonFigure>({.json = "arm.json", .states = {state}});
        const WeakRef<Group> neighbour = scene.add<Group>();
        actor->start();
        actor->setAnimationByName("lift");
        removesGroup ? scene.remove() : actor->remove();
        EXPECT_FALSE(actor);
        EXPECT_EQ(static_cast<bool>(neighbour), !removesGroup);
        Frame::advance();
    }
}

TEST_F(SkeletonFigures, AllowOnEndToStartAnotherAnimation) {
    SkeletonFigure* actor = nullptr;
    const SkeletonFigure::State state{.animations = {"lift", "nod"}, .onEnd = [&](const auto& playing) {
                                          received += playing.animation->name + " ";
                                          actor->setAnimationByName("nod", true);
                                      }};
    actor = &stage.add<SkeletonFigure>({.json = "arm.json", .states = {state}});
    actor->start();
    actor->setAnimationByName("nod", true);
    actor->setAnimationByName("lift");
    EXPECT_EQ(received, "nod ");
    EXPECT_EQ(actor->getCurrentAnimationData()->animation->name, "nod");
    actor->remove();
}

TEST_F(SkeletonFigures, KeepTheirPoseIfRestartedInOnEnd) {
    SkeletonFigure* actor = nullptr;
    const SkeletonFigure::State state{.animations = {"lift"},
                                      .onEnd = [&](auto&) { actor->startWithCurrentPose(); }};
    actor = &stage.add<SkeletonFigure>({.json = "arm.json", .states = {state}});
    actor->start();
    actor->setAttachment("light", "tools/green");
    const double width = actor->box().width;
    actor->setAnimationByName("lift");
    Frame::advance(20);
    actor->stop();
    EXPECT_EQ(actor->state(), ZBGameObject::State::kAlive);
    EXPECT_EQ(actor->box().width, width);
    actor->start();
    actor->remove();
}

TEST_F(SkeletonFigures, ChangeSkinsAndBlendAdditively) {
    figure->changeSkin("giant");
    EXPECT_NEAR(figure->box().width, 40, 0.01);
    figure->setAttachment("hand", "tools/green");
    EXPECT_NEAR(figure->box().width, 20, 0.01) << "attachments missing in a skin come from the default skin";
    figure->changeSkin("default");
    EXPECT_NEAR(figure->box().width, 10, 0.01);
    figure->setAttachment("light", "tools/green");
    draw();
    EXPECT_EQ(colorAt(112, 100), "990");

    figure->stop();
    figure->startWithCurrentPose();
    EXPECT_NEAR(figure->box().width, 100, 0.01);
}

TEST_F(SkeletonFigures, ReuseADocumentOnlyWithTheSameImageNames) {
    std::filesystem::remove(resources.path() / "arm.json");
    stage.add<SkeletonFigure>({.json = "arm.json"});
    const auto named = [](const std::string&) -> SkeletonData::PictureName {
        return {"Tools-sheet", "green"};
    };
    EXPECT_THROW(stage.add<SkeletonFigure>({.json = "arm.json", .namesFromDataPath = named}),
                 std::runtime_error);
    writeText("arm.json", kDocument);
    stage.add<SkeletonFigure>({.json = "arm.json", .position = {300, 100}, .namesFromDataPath = named});
    draw();
    EXPECT_EQ(colorAt(310, 100), "090");
}

TEST_F(SkeletonFigures, ReportTheInvalidFieldOfADocument) {
    std::string document = kDocument;
    document.replace(document.find("\"angle\": 90"), 11, "\"angle\": {}");
    writeText("bent.json", document);
    try {
        stage.add<SkeletonFigure>({.json = "bent.json"});
        FAIL();
    } catch (const std::exception& error) {
        const std::string_view why = error.what();
        EXPECT_TRUE(why.starts_with("bent.json")) << why;
        EXPECT_TRUE(why.find("/animations/lift/bones/arm/rotate/1/angle") != why.npos) << why;
    }
}

// Loads the skeleton documents of the game with their images, and plays an animation of each to its end.
TEST(SkeletonDocuments, CompleteTheirAnimations) {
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
