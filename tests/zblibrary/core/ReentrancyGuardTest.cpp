#include <gtest/gtest.h>

#include <string>

#include "zblibrary/core/ReentrancyGuard.h"

namespace {

// Calls `onEnd` in each `end` and `replace`, unless the guard prevents or delays it.
struct Worker {
    void end() {
        guard.runUnlessBusy([this] { onEnd(); });
    }
    void replace() {
        guard.runOrDefer([this] { onEnd(); });
    }
    Callback<void()> onEnd;
    ReentrancyGuard guard;
};

TEST(ReentrancyGuard, PreventsEndlessRecursion) {
    Worker worker;
    int calls = 0;
    worker.onEnd = [&] {
        ++calls;
        worker.end();
    };
    worker.end();
    worker.end();
    EXPECT_EQ(calls, 2);

    calls = 0;
    worker.onEnd = [&] {
        ++calls;
        worker.replace();
    };
    worker.replace();
    EXPECT_EQ(calls, 1);
    Frame::advance();
    Frame::advance();
    EXPECT_EQ(calls, 3);  // once per frame
}

TEST(ReentrancyGuard, MayBeDestroyedByAnAction) {
    auto worker = std::make_unique<Worker>();
    int calls = 0;
    worker->onEnd = [&] {
        ++calls;
        worker->guard.defer([&] { worker.reset(); });
        worker->guard.defer([&] { ++calls; });
    };
    worker->replace();
    Frame::advance();
    EXPECT_FALSE(worker);
    EXPECT_EQ(calls, 1);
}

}  // namespace
