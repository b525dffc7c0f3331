// The settings and the wallet on an empty folder, with a wall clock that stands until it is moved.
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

    // What a kill leaves is what the files hold: nothing is saved on the way out.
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
