#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "platform/Callback.h"
#include "platform/Frame.h"
#include "zblibrary/screens/ZBGameObject.h"

namespace {

const Notification<> kPause{"pause"};
const Notification<> kResume{"resume"};
const Notification<> kStop{"stop"};
const Notification<int> kGold{"gold"};

// Tells what happens to it, and does what the test asks for in a callback.
class Dwarf : public ZBGameObject {
public:
    explicit Dwarf(std::string& story) : ZBGameObject({&kPause, &kResume, &kStop}), story_(story) {}

    Callback<void()> inStart, inStop;

private:
    void onStart() override {
        story_ += "start ";
        listen(kGold, [this](int amount) { story_ += std::to_string(amount) + " "; });
        if (inStart) inStart();
    }
    void onPause() override { story_ += "pause "; }
    void onResume() override { story_ += "resume "; }
    void onStop() override {
        story_ += "stop ";
        if (inStop) inStop();
    }

    std::string& story_;
};

class GameObjects : public testing::Test {
protected:
    std::string story;
    Dwarf dwarf{story};
};

}  // namespace

TEST_F(GameObjects, DoOnlyWhatFitsTheirState) {
    dwarf.pause();
    dwarf.resume();
    dwarf.stop();
    ZBNotification::notify(kPause);
    EXPECT_EQ(story, "");
    dwarf.start();
    dwarf.start();
    dwarf.resume();
    EXPECT_EQ(story, "start ");
    ZBNotification::notify(kPause);
    ZBNotification::notify(kPause);
    ZBNotification::notify(kGold, 7);  // heard while paused
    ZBNotification::notify(kResume);
    ZBNotification::notify(kResume);
    EXPECT_EQ(story, "start pause 7 resume ");
    dwarf.pause();
    ZBNotification::notify(kStop);
    ZBNotification::notify(kGold, 8);
    EXPECT_EQ(story, "start pause 7 resume pause resume stop ");
    dwarf.start();
    EXPECT_EQ(dwarf.state(), ZBGameObject::State::kAlive);
}

TEST_F(GameObjects, DoNextWhatIsAskedInACallback) {
    dwarf.inStart = [&] {
        EXPECT_EQ(dwarf.state(), ZBGameObject::State::kDead);
        dwarf.stop();
        story += "still starting ";
    };
    dwarf.start();
    EXPECT_EQ(story, "start still starting stop ");
    EXPECT_EQ(dwarf.state(), ZBGameObject::State::kDead);
}

TEST_F(GameObjects, PauseAndStopWhatTheyHaveRunning) {
    dwarf.start();
    dwarf.timers.start("dig", {.duration = 100, .count = kEndlessCount, .onTick = [&] { story += "dig "; }});
    dwarf.tweens.start("walk", {.onCancel = [&] {
                           story += "halt ";
                           dwarf.timers.start({.duration = 10, .onTick = [&] { story += "ghost "; }});
                       }});
    Frame::advanceFor(150);
    dwarf.pause();
    Frame::advanceFor(1000);
    dwarf.resume();
    Frame::advanceFor(80);
    EXPECT_EQ(story, "start dig pause resume dig ");
    dwarf.stop();
    Frame::advanceFor(500);
    EXPECT_EQ(story, "start dig pause resume dig stop halt ");
}

TEST_F(GameObjects, MayBeDestroyedByTheirOwnCallbacks) {
    auto miner = std::make_unique<Dwarf>(story);
    miner->start();
    miner->inStop = [&] { miner.reset(); };
    ZBNotification::notify(kStop);
    EXPECT_FALSE(miner);

    miner = std::make_unique<Dwarf>(story);
    miner->start();
    miner->tweens.start({.onCancel = [&] { miner.reset(); }});
    miner->stop();
    EXPECT_FALSE(miner);

    miner = std::make_unique<Dwarf>(story);
    miner->timers.start({.onTick = [&] { miner.reset(); }});
    Frame::advanceFor(50);
    EXPECT_FALSE(miner);
}
