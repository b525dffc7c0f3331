// Fixture with all services of the game, an empty documents folder, and a wall clock that only moves when
// `now` changes.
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
        while (Dialog::current()) {  // otherwise, the next test would tap on it
            Dialog::answer(0);
            Frame::advance();
        }
        stopServices();
        Sound::stop();  // the services don't stop the music
        Clock::replaceWallTime({});
    }

    // Has the same effect as killing and restarting the process, because stopping the services saves nothing.
    static void restart() {
        stopServices();
        startServices();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    double now = 1'750'000'000;
};
