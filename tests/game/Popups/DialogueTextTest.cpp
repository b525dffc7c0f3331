#include <gtest/gtest.h>

#include "game/Popups/DialogueText.h"
#include "platform/Frame.h"

namespace {

class Dialogue : public testing::Test {
protected:
    Dialogue() { text.start(); }
    void say(const char* words) {
        text.setDialogueText(words, [this] { ++spoken; });
    }
    std::string shown() const {
        std::string lines;
        for (const StyledText* line : text.lines())
            if (line->visible) lines += (lines.empty() ? "" : "|") + line->text();
        return lines;
    }

    DialogueText text{{}};
    int spoken = 0;
};

TEST_F(Dialogue, AppearsLetterByLetter) {
    say("aé\nb");
    for (const char* expected : {"a", "aé", "aé", "aé|b"}) {
        EXPECT_EQ(shown(), expected);
        EXPECT_EQ(spoken, 0);
        Frame::advance();
    }
    EXPECT_EQ(spoken, 1);
    say("");
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(spoken, 2);
}

TEST_F(Dialogue, ComesToItsEndAtOnceWhenAsked) {
    say("a long story");
    text.setFastTextSpeed();
    EXPECT_EQ(shown(), "a");
    text.setNormalTextSpeed();
    Frame::advance();
    EXPECT_EQ(shown(), "a ");
    text.setFastTextSpeed();
    Frame::advance();
    EXPECT_EQ(shown(), "a long story");
    Frame::advanceFor(1000);
    EXPECT_EQ(spoken, 1);
    say("the next");
    Frame::advance();
    EXPECT_EQ(shown(), "th") << "at its usual speed";
}

TEST_F(Dialogue, GivesWayToTheNext) {
    say("first");
    Frame::advance();
    text.setDialogueText("x");
    Frame::advanceFor(1000);
    EXPECT_EQ(shown(), "x");
    EXPECT_EQ(spoken, 0);
    say("stopped");
    text.stop();
    Frame::advanceFor(1000);
    EXPECT_EQ(shown(), "s");
    EXPECT_EQ(spoken, 0);
}

}  // namespace
