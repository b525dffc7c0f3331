// Fixture with settings and wallet, an empty documents folder, and a wall clock that only moves when `now`
// changes.
#pragma once

#include <gtest/gtest.h>

#include "platform/Clock.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

class StorageTest : public testing::Test {
protected:
    explicit StorageTest(ZBCredits::Amounts startingAmounts = {})
        : startingAmounts_(std::move(startingAmounts)) {
        Clock::replaceWallTime([this] { return now; });
        start();
    }
    ~StorageTest() override {
        stop();
        ZBTableToFile::stop();
        Clock::replaceWallTime({});
    }

    // Has the same effect as killing and restarting the process, because stopping the services saves nothing.
    void restart() {
        stop();
        start();
    }

    TemporaryFolder documents{Files::Folder::kDocuments};
    double now = 1'750'000'000;

private:
    void start() {
        ZBSettings::start({});
        ZBCredits::start(startingAmounts_);
    }
    static void stop() {
        ZBCredits::stop();
        ZBSettings::stop();
    }

    const ZBCredits::Amounts startingAmounts_;
};
