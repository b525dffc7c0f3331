#include <gtest/gtest.h>

#include "game/Popups/DialogueText.h"
#include "platform/Frame.h"

namespace {

class Dialogue : public testing::Test {
protected:
    Dialogue() { text.start(); }
    void setText(const char* newText) {
        text.setDialogueText(newText, [this] { ++completions; });
    }
    std::string shownText() const {
        std::string lines;
        for (const StyledText* line : text.lines())
            if (line->visible) lines += (lines.empty() ? "" : "|") + line->text();
        return lines;
    }

    DialogueText text{{}};
    int completions = 0;
};

TEST_F(Dialogue, AppearsLetterByLetter) {
    setText("aé\nb");
    for (const char* expected : {"a", "aé", "aé", "aé|b"}) {
        EXPECT_EQ(shownText(), expected);
        EXPECT_EQ(completions, 0);
        Frame::advance();
    }
    EXPECT_EQ(completions, 1);
    setText("");
    EXPECT_EQ(shownText(), "");
    EXPECT_EQ(completions, 2);
}

TEST_F(Dialogue, ShowsTheRestAtOnceWhenFast) {
    setText("a long story");
    text.setFastTextSpeed();
    EXPECT_EQ(shownText(), "a");
    text.setNormalTextSpeed();
    Frame::advance();
    EXPECT_EQ(shownText(), "a ");
    text.setFastTextSpeed();
    Frame::advance();
    EXPECT_EQ(shownText(), "a long story");
    Frame::advanceFor(1000);
    EXPECT_EQ(completions, 1);
    setText("the next");
    Frame::advance();
    EXPECT_EQ(shownText(), "th") << "at its usual speed";
}

TEST_F(Dialogue, IsReplacedByTheNextText) {
    setText("first");
    Frame::advance();
    text.setDialogueText("x");
    Frame::advanceFor(1000);
    EXPECT_EQ(shownText(), "x");
    EXPECT_EQ(completions, 0);
    setText("stopped");
    text.stop();
    Frame::advanceFor(1000);
    EXPECT_EQ(shownText(), "s");
    EXPECT_EQ(completions, 0);
}

}  // namespace
