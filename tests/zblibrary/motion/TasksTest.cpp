#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>

#include "platform/Callback.h"
#include "platform/Frame.h"
#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

namespace {

Timer::Params logTick(std::string& log, const char* what, double after) {
    return {.duration = after, .onTick = [&log, what] { log += what; }};
}

Tween::Params logCancel(std::string& log, const char* what) {
    return {.time = 100, .onCancel = [&log, what] { log += what; }};
}

}  // namespace

TEST(Tasks, ReplaceOnlyTasksWithTheSameName) {
    std::string log;
    Tasks<Timer> timers;
    timers.start("dig", logTick(log, "never ", 50));
    timers.pause("dig");
    timers.start("dig", logTick(log, "dig ", 50));
    timers.start(logTick(log, "one ", 60));
    timers.start(logTick(log, "two ", 70));
    timers.resumeAll();
    Frame::advanceFor(200);
    EXPECT_EQ(log, "dig one two ");
}

TEST(Tasks, PauseAndResumeByNameAndIgnoreUnknownNames) {
    std::string log;
    Tasks<Timer> timers;
    timers.start("a", logTick(log, "a ", 100));
    timers.start("b", logTick(log, "b ", 100));
    timers.pause("a");
    timers.pause("none");
    timers.cancel("none");
    Frame::advanceFor(150);
    EXPECT_EQ(log, "b ");
    timers.resume("a");
    timers.resume("b");  // already over
    Frame::advanceFor(150);
    EXPECT_EQ(log, "b a ");
}

TEST(Tasks, MayBeStartedByACancelCallback) {
    std::string log;
    Tasks<Tween> tweens;
    Tween::Params restless{.time = 100};
    restless.onCancel = [&] { tweens.start("walk", logCancel(log, "second ")); };
    tweens.start("walk", std::move(restless));
    // Replaces the first tween, and also the second, which the `onCancel` of the first starts.
    tweens.start("walk", logCancel(log, "third "));
    tweens.cancelAll();
    EXPECT_EQ(log, "third ");

    tweens.start(logCancel(log, "quiet "));
    tweens.clear();
    EXPECT_EQ(log, "third ");
}

TEST(Tasks, CallAllEndCallbacksEvenIfOneStartsAnotherTask) {
    std::string log;
    Tasks<Tween> tweens;
    tweens.start({.time = 100,
                  .onStop = [&] { tweens.start(logCancel(log, "next ")); },
                  .onComplete = [&] { log += "complete "; }});
    Tasks<Timer> timers;
    timers.start({.duration = 100,
                  .onTick = [&] { timers.start(logTick(log, "late ", 1000)); },
                  .onEnd = [&] { log += "end "; }});
    Frame::advanceFor(150);
    EXPECT_EQ(log, "end complete ");
}

TEST(Tasks, CallNoMoreCallbacksOnceTheirOwnerIsDestroyed) {
    struct Bomb {
        Tasks<Tween> tweens;
    };
    const std::pair<const char*, Callback<void(Bomb&)>> cases[] = {
        {"all", [](Bomb& bomb) { bomb.tweens.cancelAll(); }},
        {"one", [](Bomb& bomb) { bomb.tweens.cancel("fuse"); }},
        {"replaced", [](Bomb& bomb) { bomb.tweens.start("fuse", Tween::Params{}); }},
    };
    for (const auto& [what, end] : cases) {
        auto bomb = std::make_unique<Bomb>();
        std::string log;
        const auto logWord = [&](const char* word) { return [&log, word] { log += word; }; };
        bomb->tweens.start("fuse", {.onStop = [&] { bomb.reset(); }, .onCancel = logWord("cancelled ")});
        bomb->tweens.start("smoke", {.onStop = logWord("smoke ")});
        end(*bomb);
        EXPECT_FALSE(bomb) << what;
        EXPECT_EQ(log, "") << what;
    }
}
