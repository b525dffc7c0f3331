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

// Logs its callbacks. Tests can run code in `onStart` and `onStop`.
class Dwarf : public ZBGameObject {
public:
    explicit Dwarf(std::string& log) : ZBGameObject({&kPause, &kResume, &kStop}), log_(log) {}

    Callback<void()> inStart, inStop;

private:
    void onStart() override {
        log_ += "start ";
        listen(kGold, [this](int amount) { log_ += std::to_string(amount) + " "; });
        if (inStart) inStart();
    }
    void onPause() override { log_ += "pause "; }
    void onResume() override { log_ += "resume "; }
    void onStop() override {
        log_ += "stop ";
        if (inStop) inStop();
    }

    std::string& log_;
};

class ZBGameObjectTest : public testing::Test {
protected:
    std::string log;
    Dwarf dwarf{log};
};

}  // namespace

TEST_F(ZBGameObjectTest, IgnoresRequestsThatDoNotFitItsState) {
    dwarf.pause();
    dwarf.resume();
    dwarf.stop();
    ZBNotification::notify(kPause);
    EXPECT_EQ(log, "");
    dwarf.start();
    dwarf.start();
    dwarf.resume();
    EXPECT_EQ(log, "start ");
    ZBNotification::notify(kPause);
    ZBNotification::notify(kPause);
    ZBNotification::notify(kGold, 7);  // received while paused
    ZBNotification::notify(kResume);
    ZBNotification::notify(kResume);
    EXPECT_EQ(log, "start pause 7 resume ");
    dwarf.pause();
    ZBNotification::notify(kStop);
    ZBNotification::notify(kGold, 8);
    EXPECT_EQ(log, "start pause 7 resume pause resume stop ");
    dwarf.start();
    EXPECT_EQ(dwarf.state(), ZBGameObject::State::kAlive);
}

TEST_F(ZBGameObjectTest, DefersRequestsFromItsCallbacks) {
    dwarf.inStart = [&] {
        EXPECT_EQ(dwarf.state(), ZBGameObject::State::kDead);
        dwarf.stop();
        log += "still starting ";
    };
    dwarf.start();
    EXPECT_EQ(log, "start still starting stop ");
    EXPECT_EQ(dwarf.state(), ZBGameObject::State::kDead);
}

TEST_F(ZBGameObjectTest, PausesAndCancelsItsTimersAndTweens) {
    dwarf.start();
    dwarf.timers.start("dig", {.duration = 100, .count = kEndlessCount, .onTick = [&] { log += "dig "; }});
    dwarf.tweens.start("walk", {.onCancel = [&] {
                           log += "halt ";
                           dwarf.timers.start({.duration = 10, .onTick = [&] { log += "ghost "; }});
                       }});
    Frame::advanceFor(150);
    dwarf.pause();
    Frame::advanceFor(1000);
    dwarf.resume();
    Frame::advanceFor(80);
    EXPECT_EQ(log, "start dig pause resume dig ");
    dwarf.stop();
    Frame::advanceFor(500);
    EXPECT_EQ(log, "start dig pause resume dig stop halt ");
}

TEST_F(ZBGameObjectTest, CanBeDestroyedInItsCallbacks) {
    auto miner = std::make_unique<Dwarf>(log);
    miner->start();
    miner->inStop = [&] { miner.reset(); };
    ZBNotification::notify(kStop);
    EXPECT_FALSE(miner);

    miner = std::make_unique<Dwarf>(log);
    miner->start();
    miner->tweens.start({.onCancel = [&] { miner.reset(); }});
    miner->stop();
    EXPECT_FALSE(miner);

    miner = std::make_unique<Dwarf>(log);
    miner->timers.start({.onTick = [&] { miner.reset(); }});
    Frame::advanceFor(50);
    EXPECT_FALSE(miner);
}
