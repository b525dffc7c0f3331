#include "platform/Frame.h"
#include "support/RenderingTest.h"
#include "zblibrary/widgets/TimedButton.h"

namespace {

ButtonWidget::Params colored(const Color& color) {
    return {.style = {.look = ButtonStyle::VectorShape{.size = {60, 60}, .fillColor = {color}}}};
}

struct TimedButtonTest : RenderingTest {
    void SetUp() override {
        RenderingTest::SetUp();
        writePicture("fill.png", {"b"}, 60);
        writePicture("mask.png", {"www", "www", "www"}, 20);
        button = &stage.add<TimedButton>({.enabledButtonParams = colored({0, 1, 0}),
                                          .disabledButtonParams = colored({1, 0, 0}),
                                          .fillImage = {.image = "fill.png"},
                                          .fillMask = "mask.png",
                                          .position = {100, 100}});
    }
    // Returns the colours at the top and at the bottom of the button.
    std::string topAndBottomColors() {
        draw();
        return colorAt(100, 75) + " " + colorAt(100, 125);
    }
    TimedButton* button = nullptr;
};

}  // namespace

TEST_F(TimedButtonTest, IsEnabledAgainAfterTheDelay) {
    EXPECT_EQ(topAndBottomColors(), "090 090");
    button->delay();
    EXPECT_EQ(topAndBottomColors(), "900 009");  // the fill image slides in from below
    Frame::advance(700);
    button->delay();  // no effect while disabled
    EXPECT_EQ(topAndBottomColors(), "009 900");
    Frame::advance(290);
    EXPECT_FALSE(button->isEnabled());
    Frame::advance(10);
    EXPECT_EQ(topAndBottomColors(), "090 090");
}

TEST_F(TimedButtonTest, CanBePausedRestoredOrStopped) {
    button->delay();
    Frame::advance(500);
    button->pause();
    Frame::advance(2000);
    EXPECT_FALSE(button->isEnabled());
    button->resume();
    Frame::advance(500);
    EXPECT_TRUE(button->isEnabled());

    button->delay();
    Frame::advance(500);
    button->restore();
    EXPECT_TRUE(button->isEnabled());
    button->delay();  // the tween of the first delay must not end this one
    Frame::advance(600);
    EXPECT_FALSE(button->isEnabled());
    button->stop();
    Frame::advance(5000);
    EXPECT_FALSE(button->isEnabled());
}
