#include <gtest/gtest.h>

#include <stdexcept>
#include <string>

#include "platform/Application.h"
#include "platform/Dialog.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Screen.h"
#include "platform/Stage.h"
#include "support/Folders.h"

TEST(Dialogs, OpenInOrderAndReportAnswersAtTheEndOfTheFrame) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({1136, 640});
    std::string answers;
    int opened = 0, answered = 0;
    const auto failAfter = [](int& count) {
        return [&count] {
            ++count;
            throw std::runtime_error("no sound");
        };
    };
    Dialog::setStyle({.onOpen = failAfter(opened), .onAnswer = failAfter(answered)});
    const auto show = [&](const char* title) {
        Dialog::show({.title = title, .buttons = {"Yes", "No"}, .onClose = [&, title](int button) {
                          answers += title + std::to_string(button);
                      }});
    };
    show("a");
    show("b");
    show("c");
    EXPECT_EQ(Dialog::current()->title, "a");
    Dialog::answer(2);
    EXPECT_EQ(answers, "");
    Frame::advance();
    EXPECT_EQ(answers, "a2");
    Dialog::BusyIndicator busyIndicator = Dialog::showBusyIndicator();
    Dialog::showBusyIndicator().reset();
    EXPECT_TRUE(Dialog::isBusy()) << "another indicator still exists";
    EXPECT_TRUE(Application::handle({"back", false}));  // closes the dialog, not the game
    EXPECT_EQ(Dialog::current()->title, "c");
    EXPECT_FALSE(Application::isQuitting());
    busyIndicator.reset();
    Dialog::answer(1);
    Dialog::answer(1);  // ignored: no dialog is open
    Frame::advance();
    EXPECT_EQ(answers, "a2b0c1");
    EXPECT_TRUE(Stage::dialogs().children().empty());
    EXPECT_EQ(opened, 3);
    EXPECT_EQ(answered, 3);
    Dialog::setStyle({});
}

TEST(Dialogs, CanBeOpenedByOnAnswer) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({1136, 640});
    Dialog::show({.title = "Buy?", .buttons = {"Yes"}});
    Dialog::setStyle({.onAnswer = [] {
        Dialog::setStyle({});
        Dialog::show({.title = "The sound is broken", .buttons = {"Ok"}});
    }});
    Dialog::answer(1);
    EXPECT_EQ(Dialog::current()->title, "The sound is broken");
    EXPECT_EQ(Stage::dialogs().children().size(), 1u);
    Dialog::answer(1);
    EXPECT_TRUE(Stage::dialogs().children().empty());
    Frame::advance();
}

TEST(Dialogs, IgnoreDragsAndEarlyTaps) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({1136, 640});
    int answer = 0;
    Dialog::show({.title = "Quit?", .buttons = {"Yes"}, .onClose = [&](int button) { answer = button; }});
    Frame::advanceFor(600);
    const Node* node = &Stage::dialogs();  // the button is the topmost node
    while (node->name != "Yes") node = static_cast<const Group*>(node)->children().back().get();
    const Point button = node->contentBounds().center();
    const Point outside{10, 10};
    const auto drag = [&](Point from, Point to) {
        Touches::press(0, from);
        Touches::move(0, to);
        Touches::release(0, to);
        Frame::advance();
    };
    drag(outside, button);
    drag(button, outside);
    EXPECT_EQ(answer, 0);
    drag(button, button);
    EXPECT_EQ(answer, 1);

    // A new dialog ignores taps in its first 500 ms.
    Dialog::show({.title = "Quit?", .buttons = {"Yes"}, .onClose = [&](int) { answer = 2; }});
    for (int taps = 0; taps < 4; ++taps) {
        drag(button, button);
        EXPECT_EQ(answer, 1);
        Frame::advanceFor(100);
    }
    Frame::advanceFor(100);
    drag(button, button);
    EXPECT_EQ(answer, 2);
}

TEST(Dialogs, OpenOnlyAllowedUrls) {
    EXPECT_FALSE(Dialog::openUrl("file:///etc/passwd"));
    EXPECT_FALSE(Dialog::openUrl("xterm"));
}

TEST(Dialogs, ShortenLongTextsToKeepTheButtonsVisible) {
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    Screen::setPixelSize({1136, 640});
    std::string longText;
    for (int i = 0; i < 3000; ++i) longText += "\u00e4 ";
    Dialog::show({.title = longText, .message = longText, .buttons = {"Yes", "No", "Later"}});
    Frame::advanceFor(500);
    const Rect& screen = Screen::geometry().visible;
    const Rect box =
        static_cast<const Group&>(*Stage::dialogs().children().back()).children()[1]->contentBounds();
    EXPECT_GE(box.y, screen.y);
    EXPECT_LE(box.bottom(), screen.bottom());
    Dialog::answer(1);
    Frame::advance();
}
