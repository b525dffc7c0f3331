// The program's services on an empty folder, with a wall clock that stands until it is moved.
#pragma once

#include <gtest/gtest.h>

#include "game/Startup.h"
#include "platform/Clock.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "platform/Sound.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"

class GameServicesTest : public testing::Test {
protected:
    GameServicesTest() {
        Files::setFolder(Files::Folder::kResources, kBuiltResources);
        Clock::replaceWallTime([this] { return now; });
        startServices();
    }
    ~GameServicesTest() override {
        while (Dialog::current()) {  // the next test would tap on it
            Dialog::answer(0);
            Frame::advance();
        }
        stopServices();
        Sound::stop();  // music plays on without them
        Clock::replaceWallTime({});
    }

    // What a kill leaves is what the files hold: nothing is saved on the way out.
    static void restart() {
        stopServices();
        startServices();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    double now = 1'750'000'000;
};
