#include <gtest/gtest.h>

#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Shape.h"
#include "platform/Stage.h"
#include "zblibrary/scroll/StageSpawner.h"

namespace {

class StageSpawnerTest : public testing::Test {
protected:
    StageSpawnerTest() { Screen::setPixelSize({960, 640}); }  // 480 x 320 units
    ~StageSpawnerTest() override {
        Stage::scenes().clear();
        Frame::advance();
    }

    // Describes an item of 20 x 20 units at its trigger.
    static StageItemParams item(double x, std::optional<int> tick = {}, bool isRemovable = false) {
        const Rect trigger{x, 100, 20, 20};
        return {.trigger = trigger, .triggerTick = tick, .isRemovable = isRemovable, .newItem = [trigger] {
                    auto node = std::make_unique<Rectangle>(Rectangle::Params{.size = {20, 20}});
                    node->moveTo(trigger.center());
                    return node;
                }};
    }

    std::string phases;
    Subscription listening =
        ZBNotification::listen(kStageNotification, [this](StagePhase phase, auto* item, auto*) {
            static constexpr const char* kNames[] = {"low ", "add ", "remove ", "removed "};
            phases += kNames[static_cast<int>(phase)];
            EXPECT_EQ(item == nullptr, phase == StagePhase::kLowBuffer);
        });
    Group& world = Stage::scenes().add<Group>();
};

}  // namespace

TEST_F(StageSpawnerTest, BuildsItemsInTheInsertFrameAndRemovesThemOutsideBothFrames) {
    StageSpawner stage({.group = world, .configuration = {.stageExitOffset = {.left = -100}}});
    EXPECT_EQ(phases, "");
    stage.addParamsToBuffer(item(510));  // touches the insert frame, 30 units outside the screen
    stage.addParamsToBuffer(item(511));
    stage.addParamsToBuffer(item(-51, {}, true));
    stage.update();
    EXPECT_EQ(phases, "add ");
    EXPECT_EQ(stage.bufferSize(), 1U) << "the removable item outside the frame was dropped";
    EXPECT_EQ(stage.firstItem()->node->contentBounds(), Rect(510, 100, 20, 20));

    world.x = -560;  // outside the remove frame, but still in the insert frame
    stage.update();
    EXPECT_EQ(phases, "add add ");
    EXPECT_NE(stage.firstItem(), stage.lastItem());
    world.x = -560.5;
    stage.update();
    EXPECT_EQ(phases, "add add remove removed ");
    stage.finish();
    EXPECT_EQ(stage.firstItem(), nullptr);
    EXPECT_TRUE(world.children().empty());
}

TEST_F(StageSpawnerTest, CountsTicksFromTheFirstUpdateWithTheTriggerInTheFrame) {
    StageSpawner stage({world});
    stage.addParamsToBuffer(item(600, 3));
    stage.update();
    world.x = -300;
    stage.update();  // starts to count the ticks
    world.x = 0;
    stage.update();
    stage.update();
    stage.update();
    EXPECT_TRUE(stage.items().empty()) << "due, but out of frame";
    world.x = -300;
    stage.update();
    EXPECT_EQ(stage.items().size(), 1U);
    stage.update(2);
    EXPECT_EQ(stage.tick(), 2);
}

TEST_F(StageSpawnerTest, RequestsMoreItemsAndLetsListenersChangeTheBuffer) {
    double next = 0;
    StageSpawner stage(
        {.group = world,
         .configuration = {.minimumBufferSize = 1, .addNewItemParamsToBuffer = [&](auto& self) {
                               self.addParamsToBuffer(item(next += 40));
                               self.addParamsToBuffer(item(next += 40));
                           }}});
    EXPECT_EQ(phases, "low ") << "the constructor requests items";
    const Subscription changing = ZBNotification::listenFor(
        kStageNotification, &stage, [&](StagePhase phase, StageSpawner::Item* added, auto*) {
            if (phase != StagePhase::kAdd) return;
            stage.clearBuffer();
            stage.addParamsToBuffer(item(200));
            stage.removeItemOnUpdate(*added);
        });
    stage.update();
    EXPECT_EQ(phases, "low add ") << "the second one was dropped, the new one waits";
    EXPECT_EQ(stage.bufferSize(), 1U);
    stage.update();
    EXPECT_EQ(phases, "low add remove removed add ");
    EXPECT_EQ(stage.firstItem()->node->contentBounds().x, 200);
}

TEST_F(StageSpawnerTest, KeepsItsBufferDuringAPauseAndRemovesSingleEntries) {
    StageSpawner stage({.group = world});
    stage.setAddItemOnUpdate(false);
    const auto first = stage.addParamsToBuffer(item(100));
    const auto second = stage.addParamsToBuffer(item(200));
    stage.update();
    EXPECT_EQ(stage.bufferSize(), 2U);
    stage.removeParamsFromBuffer(first);
    stage.setAddItemOnUpdate(true);
    stage.update();
    EXPECT_EQ(phases, "add ");
    EXPECT_EQ(stage.firstItem()->node->contentBounds().x, 200);
    stage.removeParamsFromBuffer(second);  // not in the buffer any more
    EXPECT_EQ(stage.items().size(), 1U);
}

TEST_F(StageSpawnerTest, KeepsAnItemWhoseNodeWasRemovedUntilItsTriggerLeaves) {
    StageSpawner stage({world});
    stage.addParamsToBuffer(item(100));
    stage.update();
    stage.firstItem()->node->remove();
    stage.update();
    EXPECT_EQ(phases, "add ");
    world.x = -200;
    stage.update();
    EXPECT_EQ(phases, "add remove removed ");
}

TEST_F(StageSpawnerTest, AddsAnItemDirectlyAlsoOutsideTheFrame) {
    StageSpawner stage({world});
    stage.addItemToStage(item(900));
    EXPECT_EQ(stage.firstItem()->node->contentBounds().x, 900);
    stage.update();
    EXPECT_EQ(phases, "add remove removed ");
}

TEST_F(StageSpawnerTest, SupportsItemsWithoutANode) {
    StageSpawner stage({world});
    stage.addParamsToBuffer({.trigger = {100, 100}});
    stage.update();
    EXPECT_EQ(phases, "add ");
    world.x = -200;
    stage.update();
    EXPECT_EQ(phases, "add remove removed ");
}

TEST_F(StageSpawnerTest, SupportsReentrantCallsAndItsOwnDestruction) {
    int finishes = 0;
    auto stage = std::make_unique<StageSpawner>(
        StageSpawner::Params{.group = world, .configuration = {.onFinish = [&](StageSpawner& self) {
                                                 ++finishes;
                                                 self.finish();
                                             }}});
    const Subscription tidying = ZBNotification::listen(
        kStageNotification, [](StagePhase phase, StageSpawner::Item* leaving, StageSpawner* self) {
            if (phase == StagePhase::kRemove) self->removeItemFromStage(*leaving);
        });
    stage->addItemToStage(item(100));
    stage->finish();
    EXPECT_EQ(phases, "add remove removed ");
    EXPECT_EQ(finishes, 1);

    stage->addItemToStage({.trigger = {100, 100}, .newItem = [&] {
                               stage.reset();
                               return std::make_unique<Group>();
                           }});
    EXPECT_TRUE(world.children().empty());
}

TEST_F(StageSpawnerTest, LetsASubclassDecideWhenItemsComeAndGo) {
    struct NightStage : StageSpawner {
        using StageSpawner::StageSpawner;
        bool shouldInsertItemWithParams(Planned& planned) override {
            return isDark && StageSpawner::shouldInsertItemWithParams(planned);
        }
        bool shouldRemoveItem(const Item&) override { return !isDark; }
        bool isDark = false;
    } stage({.group = world});
    stage.addParamsToBuffer(item(100));
    const auto early = stage.addParamsToBuffer(item(200));
    stage.update();
    EXPECT_TRUE(stage.items().empty());
    stage.addItemFromBuffer(early);
    stage.addItemFromBuffer(early);  // not in the buffer any more
    EXPECT_EQ(stage.bufferSize(), 1U);
    stage.isDark = true;
    stage.update();
    EXPECT_EQ(phases, "add add ");
    stage.isDark = false;
    stage.update();
    EXPECT_TRUE(stage.items().empty());
}
