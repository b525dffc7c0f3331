#include "game/Configs/ZBAudioConfig.h"
#include "game/Popups/PopupDialogue.h"
#include "support/PopupTest.h"

namespace {

class DialogueBox : public PopupTest {
protected:
    DialogueBox() : box(stack().pushContentAndStart<PopupDialogue>()) {}

    void startTwoLines(bool endDialogueWithoutTap = false) {
        box.startDialogue({.lines = {{"deze", "It was a very long way, and all of it uphill."},
                                     {"Nobody", "Are we there yet?"}},
                           .startDelay = 400,
                           .onFinish = [this] { ++finished; },
                           .endDialogueWithoutTap = endDialogueWithoutTap});
    }

    PopupDialogue& box;
    int finished = 0;
};

TEST_F(DialogueBox, CompletesTheLineWithOneTapAndContinuesWithTheNext) {
    startTwoLines();
    EXPECT_TRUE(play("wait 350\ntap 100 100\nwait 200\nexpect Deze\ntap 100 100"));
    EXPECT_TRUE(play("expect It was a very long way, and all of it uphill."));
    EXPECT_FALSE(play("expect Diru"));
    EXPECT_TRUE(play("tap 100 100\nwait 100\nexpect Diru"));
    EXPECT_FALSE(play("expect Are we there yet?"));
    EXPECT_TRUE(play("wait 2000\nexpect Are we there yet?"));
    EXPECT_EQ(finished, 0);
    EXPECT_TRUE(play("tap 100 100"));
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(stack().isEmpty());
}

TEST_F(DialogueBox, PlaysOneVoiceAtATime) {
    startTwoLines();
    EXPECT_TRUE(play("wait 450"));
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kSFXDezeDialogue));
    EXPECT_TRUE(play("tap 100 100\nwait 100\ntap 100 100"));
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kSFXDezeDialogue));
    EXPECT_TRUE(ZBAudio::soundIsPlaying(kSFXDiruDialogue));
    box.finish();
    EXPECT_FALSE(ZBAudio::soundIsPlaying(kSFXDiruDialogue));
}

TEST_F(DialogueBox, IgnoresTapsWhileTouchesAreLocked) {
    startTwoLines(true);
    box.setTouchLocked(true);
    EXPECT_TRUE(play("wait 5000\ntap 100 100\nwait 100\nexpect Deze"));
    box.setTouchLocked(false);
    EXPECT_TRUE(play("tap 100 100\nwait 2000"));
    EXPECT_EQ(finished, 1);
}

TEST_F(DialogueBox, DropsALineThatAnotherDialogueInterrupts) {
    startTwoLines();
    EXPECT_TRUE(play("wait 600"));
    box.startDialogue({.lines = {{"Roveze", "Hmm."}}, .startDelay = 3000});
    EXPECT_TRUE(play("wait 2500\ntap 100 100\nwait 1000\nexpect Hmm.\nexpect Roveze"));
    box.finish();
    EXPECT_TRUE(play("wait 300"));
    EXPECT_TRUE(stack().isEmpty());
}

}  // namespace
