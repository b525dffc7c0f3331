/*
 * Tests how the stack orders its contents, locks the screen while one opens or closes, and calls
 * the listeners for closed contents. `Paper` writes its steps to `stackLog`, so most tests compare
 * one text that holds both the steps and their order. A content leaves the stack at once when it
 * is popped but is destroyed only in a later frame, so "gone" can come well after "stopped". Other
 * contents throw, close themselves or keep a callback too long, to show that the stack is neither
 * left locked nor left with a dead entry.
 */
#include <gtest/gtest.h>

#include <string>

#include "platform/Application.h"
#include "platform/Callback.h"
#include "platform/Frame.h"
#include "platform/Stage.h"
#include "platform/TouchArea.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/screens/ContentFade.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/screens/ZBDefaultContent.h"

namespace {

// Global, because a `Paper` has no access to the fixture, and also writes in its destructor.
std::string stackLog;

class Paper : public ZBContent {
public:
    struct Params {
        std::string title;
    };
    Paper(ZBContentStack& stack, Params params) : ZBContent(stack), title(std::move(params.title)) {}
    ~Paper() override { stackLog += title + " gone, "; }

    const std::string title;

private:
    void onStopped() override { stackLog += title + " stopped, "; }
    void onBackKey() override { stackLog += title + " back, "; }
};

class ZBContentStackTest : public testing::Test {
protected:
    ZBContentStackTest() {
        // Must come before the log is cleared, since destroyed papers write to it.
        Frame::advance();  // destroys nodes that earlier tests have removed
        stackLog.clear();
        ZBBackKeyListeners::start();
        stack.start();
    }
    ~ZBContentStackTest() override { ZBBackKeyListeners::stop(); }

    ZBContent& push(const char* title) { return stack.pushContentAndStart<Paper>({.title = title}); }
    // Lists the titles from the bottom to the top. Indices start at 1, and `peekContent` gives
    // null beyond the top. The cast is right only while the stack holds nothing but papers.
    std::string titles() const {
        std::string all;
        for (int i = 1; const ZBContent* content = stack.peekContent(i); ++i)
            all += static_cast<const Paper*>(content)->title;
        return all;
    }
    // The lock has to be the last child, above the contents, to keep touches from them.
    bool isLocked() const { return stack.children().back()->kind() == "touch lock"; }
    static void pressBack() { Application::handle({"back", false}); }

    Group screen;
    ZBContentStack& stack = screen.add<ZBContentStack>();
};

}  // namespace

TEST_F(ZBContentStackTest, SupportsIndicesFromBothEnds) {
    EXPECT_EQ(stack.peekContent(), nullptr);
    ZBContent& a = push("a");
    ZBContent& d = push("d");
    // Index -1 is the topmost content, d, and the new one takes its place below it: "acd". Index 2
    // then puts b below c.
    stack.pushContentAtIndex<Paper>(-1, {.title = "c"});
    stack.pushContentAtIndex<Paper>(2, {.title = "b"});
    EXPECT_EQ(titles(), "abcd");
    EXPECT_EQ(stack.peekContent(-4), &a);
    EXPECT_EQ(stack.peekContent(), &d);
    EXPECT_EQ(stack.getIndexOfContent(d), 4);
    for (const int invalidIndex : {5, 0, -5})
        EXPECT_THROW(stack.popContentAtIndex(invalidIndex), std::out_of_range) << invalidIndex;
    stack.popContentAtIndex(-2);
    EXPECT_EQ(titles(), "abd");
    // Three contents reach down to -3, yet inserting at -4 is accepted and puts the new one at the
    // bottom. Popping at -5 with four contents throws.
    stack.pushContentAtIndex<Paper>(-4, {.title = "0"});
    EXPECT_EQ(titles(), "0abd");
}

TEST_F(ZBContentStackTest, PopsFinishedContentsOnceTheyAreOnTop) {
    push("a");
    ZBContent& b = push("b");
    ZBContent& c = push("c");
    // Not on top, so b is only stopped and stays in its place. It goes together with c, once c is
    // popped from above it.
    stack.popOrStopContent(b);
    EXPECT_EQ(titles(), "abc");
    b.finish([] { stackLog += "closed, "; });
    stack.popOrStopContent(c);
    EXPECT_EQ(titles(), "a");
    Frame::advance();
    EXPECT_EQ(stackLog, "b stopped, closed, c stopped, c gone, b gone, ");
}

TEST_F(ZBContentStackTest, PushesUnderAContentAndStopsContentsWithoutPoppingThem) {
    push("a");
    ZBContent& c = push("c");
    const ZBContent* b = stack.pushUnderContent<Paper>(c, {.title = "b"});
    EXPECT_EQ(stack.peekContent(2), b);
    ZBContentStack other;
    // c is not in this stack, so nothing is pushed; no "lost gone" appears in the log either.
    EXPECT_EQ(other.pushUnderContent<Paper>(c, {.title = "lost"}), nullptr);

    stack.stopContent(c);
    EXPECT_EQ(titles(), "abc");
    stack.setWillPopContent(*stack.peekContent(2));
    stack.popContent();
    EXPECT_EQ(titles(), "a");
    Frame::advance();
    // b was pushed without being started, so it is popped without "b stopped".
    EXPECT_EQ(stackLog, "c stopped, c gone, b gone, ");
}

TEST_F(ZBContentStackTest, PopsFinishedContentsWhenTheTopIsRemovedDirectly) {
    ZBContent& a = push("a");
    ZBContent& b = push("b");
    stack.popOrStopContent(a);
    EXPECT_EQ(titles(), "ab");
    b.whenClosed([] { stackLog += "closed, "; });
    // Bypasses the stack's own pop methods. The stack still has to notice, drop the finished a
    // below and call the listener of b.
    b.remove();
    EXPECT_TRUE(stack.isEmpty());
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(stackLog, "a stopped, closed, ");
}

TEST_F(ZBContentStackTest, DefaultContentFadesInAndClosesOnATouch) {
    stack.pushContentAndStart<ZBDefaultContent>();
    Frame::advanceFor(600);
    EXPECT_EQ(stack.peekContent()->alpha, 1);
    EXPECT_TRUE(stack.peekContent()->box().contains({240, 160}));
    // Calls the handler directly, so the test needs no position of a real touch.
    stack.peekContent()->onTouch({.phase = Touch::Phase::kBegan});
    Frame::advanceFor(600);
    EXPECT_TRUE(stack.isEmpty());
}

TEST_F(ZBContentStackTest, PopsAContentBeforeItCallsBack) {
    ZBContent& a = push("a");
    EXPECT_TRUE(isLocked());
    pressBack();
    Frame::advanceFor(600);
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(a.alpha, 1);
    pressBack();
    EXPECT_EQ(stackLog, "a back, ");

    // Three calls of `finish` close the content once but keep all three callbacks. The one that
    // throws must not keep the third from being called.
    a.finish([&] { push("b"); });
    a.finish([] { throw std::runtime_error("a missing picture"); });
    a.finish([] { stackLog += "closed, "; });
    EXPECT_TRUE(isLocked());
    EXPECT_FALSE(a.isActive());
    pressBack();
    Frame::advanceFor(550);
    EXPECT_EQ(titles(), "b");
    EXPECT_TRUE(isLocked());  // because b is opening
    EXPECT_EQ(stackLog, "a back, a stopped, closed, a gone, ");
}

TEST_F(ZBContentStackTest, ClosesAContentThatIsStillOpening) {
    ZBContent& a = push("a");
    Frame::advanceFor(100);
    a.finish();
    // Closing begins at once, at 100 ms. If it waited for the end of the opening, which takes more
    // than 400 ms, the stack could not be empty at 650 ms.
    Frame::advanceFor(450);
    EXPECT_TRUE(isLocked());
    Frame::advanceFor(100);
    EXPECT_TRUE(stack.isEmpty());
    EXPECT_FALSE(isLocked());
}

TEST_F(ZBContentStackTest, GivesTouchesAndTheBackKeyOnlyToTheTopmostContent) {
    push("a");
    Frame::advanceFor(150);
    ZBContent& b = push("b");
    Frame::advanceFor(400);  // a is open, b is still opening
    EXPECT_TRUE(isLocked());
    pressBack();
    EXPECT_EQ(stackLog, "");
    Frame::advanceFor(200);
    EXPECT_FALSE(isLocked());
    pressBack();
    EXPECT_EQ(stackLog, "b back, ");
    b.finish();
    Frame::advanceFor(550);
    EXPECT_FALSE(isLocked());
    // With b gone, the key goes to a again, without a being started anew.
    pressBack();
    EXPECT_EQ(stackLog, "b back, b stopped, b gone, a back, ");
}

TEST_F(ZBContentStackTest, IsEmptyAfterStop) {
    push("a");
    // While b is closing, `stop` finishes it. Its callback then pushes c, which must not start.
    push("b").finish([&] { push("c"); });
    stack.stop();
    EXPECT_TRUE(stack.isEmpty());
    Frame::advance();
    // There is no "c stopped", which shows that c was never started.
    EXPECT_EQ(stackLog, "b stopped, a stopped, b gone, c gone, a gone, ");
}

TEST_F(ZBContentStackTest, ClosesStoppedContentsAndContentsPushedAfterItsOwnStop) {
    ZBContent& a = push("a");
    a.whenClosed([] { stackLog += "closed, "; });
    stack.stopContent(a);
    EXPECT_EQ(titles(), "a");
    a.finish();  // for example by its close button
    EXPECT_EQ(std::exchange(stackLog, ""), "a stopped, closed, ");

    stack.stop();
    // The stack still takes contents after its stop, so a second `stop` has to close them and call
    // their listeners.
    push("b").whenClosed([] { stackLog += "closed, "; });
    stack.stop();  // for example when the screen exits
    EXPECT_EQ(stackLog, "b stopped, closed, ");

    stack.pushContent<Paper>({.title = "c"}).start();
    stack.stop();
    EXPECT_TRUE(stack.isEmpty());
}

TEST_F(ZBContentStackTest, CanBeEmptiedWhenEachContentOpensTheNextOne) {
    int tips = 0;
    const Callback<void()> nextTip = [&] {
        // Ends the chain if the stack keeps on calling; the failed assertion leaves only this
        // callback.
        ASSERT_LT(++tips, 10);
        stack.popAllContents();  // closes all other contents
        push("tip").whenClosed(nextTip);
    };
    nextTip();
    stack.popContent();
    // The first call opens tip 1. Popping it calls `nextTip` again, which opens tip 2.
    EXPECT_EQ(tips, 2);
    stack.stop();
    EXPECT_TRUE(stack.isEmpty());
    // Stopping closes tip 2, whose listener opens tip 3. That one is removed without calling its
    // listener, or the count would be 4 and the stack would never become empty.
    EXPECT_EQ(tips, 3);
}

TEST_F(ZBContentStackTest, IsNotLockedByARemovedContent) {
    struct Hasty : ZBContent {
        using ZBContent::ZBContent;
        void onOpening() override { contentStack.popContent(); }
    };
    // The content has popped itself before this call returns, but the reference is valid until a
    // later frame. A listener added to a closed content is called at once.
    stack.pushContentAndStart<Hasty>().whenClosed([] { stackLog += "closed, "; });
    EXPECT_EQ(std::exchange(stackLog, ""), "closed, ");
    EXPECT_TRUE(stack.isEmpty());
    EXPECT_FALSE(isLocked());

    // For example, a button empties the stack and then closes its own popup.
    ZBContent& a = push("a");
    stack.popAllContents();
    // The content is already off the stack, so `finish` must call back without locking the screen
    // for another animation.
    a.finish([] { stackLog += "closed, "; });
    EXPECT_FALSE(isLocked());
    EXPECT_EQ(stackLog, "a stopped, closed, ");

    push("b").remove();  // while it is opening
    EXPECT_FALSE(isLocked());
}

TEST_F(ZBContentStackTest, OpensAndClosesAContentWhoseAnimationsThrow) {
    struct Clumsy : ZBContent {
        using ZBContent::ZBContent;
        void onOpening() override { stackLog += "shown, "; }
        void onOpened() override { stackLog += "opened, "; }
        void animateIn(Callback<void()> /*onDone*/) override { throw std::runtime_error("no picture"); }
        void animateOut(Callback<void()> /*onDone*/) override { throw std::runtime_error("no picture"); }
    };
    ZBContent& content = stack.pushContentAndStart<Clumsy>();
    // An animation that throws counts as finished, so the content opens without a single frame.
    EXPECT_EQ(stackLog, "shown, opened, ");
    EXPECT_FALSE(isLocked());
    content.finish();
    EXPECT_TRUE(stack.isEmpty());
    EXPECT_FALSE(isLocked());
}

TEST_F(ZBContentStackTest, IgnoresAnimationsThatOutliveTheirContent) {
    // Static, because a local struct can't use the ordinary local variables of its function.
    static Callback<void()> opened;
    struct Slow : ZBContent {
        using ZBContent::ZBContent;
        void animateIn(Callback<void()> onDone) override { opened = std::move(onDone); }
        void onOpened() override { stackLog += "opened, "; }
    };
    stack.pushContentAndStart<Slow>();
    stack.popContent();
    Frame::advance();
    // The content has been destroyed by now, so the kept callback must find that out and do
    // nothing.
    opened();
    EXPECT_EQ(stackLog, "");
}

TEST_F(ZBContentStackTest, UncoversTheScreenEvenIfOnFadeInThrows) {
    stack.pushContentAndStart<ContentFade>({.onFadeIn = [] { throw std::runtime_error("no such scene"); }});
    Frame::advanceFor(3000);
    EXPECT_TRUE(stack.isEmpty());
}

TEST_F(ZBContentStackTest, CancelsTouchesWhenAContentOpensOrCloses) {
    std::string log;
    Node& button = Stage::scenes().add<TouchArea>(Rect{0, 0, 50, 50});
    button.onTouch = [&](const Touch& touch) {
        // The number of the phase picks the letter. Here "c" in place of "e" shows that the push
        // cancelled the touch, so the release no longer reaches the button.
        log += "bmec"[static_cast<int>(touch.phase)];
        return true;
    };
    Touches::press(0, {20, 20});
    ZBContent& content = push("a");
    Touches::release(0, {20, 20});
    EXPECT_EQ(log, "bc");
    Frame::advanceFor(600);
    Touches::press(0, {20, 20});
    content.finish();
    Touches::release(0, {20, 20});
    EXPECT_EQ(log, "bcbc");
    // The scenes layer outlives the test, while the handler refers to the local `log`.
    button.remove();
}

TEST_F(ZBContentStackTest, CallsNoListenersWhenItIsRemoved) {
    push("a");
    push("b").finish([] { stackLog += "never, "; });
    // b is still closing here, and its callback must not run later for a stack that is gone.
    stack.remove();
    Frame::advanceFor(1000);
    EXPECT_EQ(stackLog.find("never"), std::string::npos);
}

TEST_F(ZBContentStackTest, UnlocksTheScreenWhenAContentIsStoppedWhileOpening) {
    ZBContent& a = push("a");
    Frame::advanceFor(600);
    ZBContent& b = push("b");
    Frame::advanceFor(100);
    b.stop();
    EXPECT_FALSE(isLocked());
    EXPECT_FALSE(b.visible);
    // The stopped b no longer takes the back key, so it goes to the open a below.
    pressBack();
    EXPECT_EQ(stackLog, "b stopped, a back, ");
    a.stop();
    EXPECT_TRUE(a.visible) << "a content that was open stays visible, so its own button can close it";
}

// ZBScreen relies on such listeners: it shows its content again when a fade has closed.
TEST_F(ZBContentStackTest, NotifiesListenersOfContentsPushedWhileItWasEmptied) {
    const auto pushNext = [&] { push("b").whenClosed([] { stackLog += "closed, "; }); };
    push("a").whenClosed(pushNext);
    stack.popAllContents();
    EXPECT_TRUE(stack.isEmpty());
    Frame::advance();
    // b has no "stopped" because it was never started, but its listener is still called.
    EXPECT_EQ(std::exchange(stackLog, ""), "a stopped, closed, a gone, b gone, ");

    push("a").whenClosed(pushNext);
    stack.popAllContents();
    // Removed before the next frame, in which the listener of b would have been called. The first
    // half allows the call and this half prevents it.
    stack.remove();
    Frame::advance();
    EXPECT_EQ(stackLog.find("closed"), std::string::npos);
}
