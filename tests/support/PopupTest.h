// Fixture with an empty screen for popups, which tests control with the commands of tools/play.
#pragma once

#include <iostream>
#include <sstream>
#include <string>

#include "platform/ScriptPlayer.h"
#include "support/ScreenTest.h"
#include "zblibrary/screens/ZBContentStack.h"
#include "zblibrary/style/ZBBitmapText.h"

class PopupTest : public ScreenTest {
protected:
    struct Table : Scene {
        Table() : stack(add<ZBContentStack>()) { stack.start(); }
        void onExit() override { stack.stop(); }
        ZBContentStack& stack;
    };

    PopupTest() {
        ZBBitmapText::start();
        Scenes::goTo<Table>();
        Frame::advance();
    }
    ~PopupTest() override { ZBBitmapText::stop(); }

    static ZBContentStack& stack() { return static_cast<Table*>(Scenes::current())->stack; }

    // Runs commands. Returns false if one of them has failed.
    bool play(const std::string& commands) {
        std::istringstream script(commands);
        const double start = Clock::frameTimestamp();
        const bool isDone = ScriptPlayer(std::cerr).run(script) == 0;
        now += (Clock::frameTimestamp() - start) / 1000;
        Clock::replaceWallTime([this] { return now; });  // the script has replaced the wall clock
        return isDone;
    }
};
