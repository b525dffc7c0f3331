#include <gtest/gtest.h>

#include <string>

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
