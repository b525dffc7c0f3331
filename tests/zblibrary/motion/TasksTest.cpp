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

Timer::Params saying(std::string& story, const char* what, double after) {
    return {.duration = after, .onTick = [&story, what] { story += what; }};
}

Tween::Params ending(std::string& story, const char* what) {
    return {.time = 100, .onCancel = [&story, what] { story += what; }};
}

}  // namespace

TEST(Tasks, KeepOneOfEachNameAndAnyNumberWithout) {
    std::string story;
    Tasks<Timer> timers;
    timers.start("dig", saying(story, "never ", 50));
    timers.pause("dig");
    timers.start("dig", saying(story, "dig ", 50));
    timers.start(saying(story, "one ", 60));
    timers.start(saying(story, "two ", 70));
    timers.resumeAll();
    Frame::advanceFor(200);
    EXPECT_EQ(story, "dig one two ");
}

TEST(Tasks, ActOnOneOrAllAndIgnoreWhatIsNotThere) {
    std::string story;
    Tasks<Timer> timers;
    timers.start("a", saying(story, "a ", 100));
    timers.start("b", saying(story, "b ", 100));
    timers.pause("a");
    timers.pause("none");
    timers.cancel("none");
    Frame::advanceFor(150);
    EXPECT_EQ(story, "b ");
    timers.resume("a");
    timers.resume("b");  // long over
    Frame::advanceFor(150);
    EXPECT_EQ(story, "b a ");
}

TEST(Tasks, LetWhoHearsOfACancelStartTheNext) {
    std::string story;
    Tasks<Tween> tweens;
    Tween::Params restless{.time = 100};
    restless.onCancel = [&] { tweens.start("walk", ending(story, "second ")); };
    tweens.start("walk", std::move(restless));
    tweens.start("walk", ending(story, "third "));  // takes the place of both
    tweens.cancelAll();
    EXPECT_EQ(story, "third ");

    tweens.start(ending(story, "quiet "));
    tweens.clear();
    EXPECT_EQ(story, "third ");
}

TEST(Tasks, TellOfTheWholeEndAlsoWhenTheNextOneBeginsMeanwhile) {
    std::string story;
    Tasks<Tween> tweens;
    tweens.start({.time = 100,
                  .onStop = [&] { tweens.start(ending(story, "next ")); },
                  .onComplete = [&] { story += "complete "; }});
    Tasks<Timer> timers;
    timers.start({.duration = 100,
                  .onTick = [&] { timers.start(saying(story, "late ", 1000)); },
                  .onEnd = [&] { story += "end "; }});
    Frame::advanceFor(150);
    EXPECT_EQ(story, "end complete ");
}

TEST(Tasks, EndInSilenceWhenAnEndRemovesTheirObject) {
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
        std::string story;
        const auto tell = [&](const char* word) { return [&story, word] { story += word; }; };
        bomb->tweens.start("fuse", {.onStop = [&] { bomb.reset(); }, .onCancel = tell("cancelled ")});
        bomb->tweens.start("smoke", {.onStop = tell("smoke ")});
        end(*bomb);
        EXPECT_FALSE(bomb) << what;
        EXPECT_EQ(story, "") << what;
    }
}
