#include <gtest/gtest.h>

#include <string>

#include "zblibrary/core/ReentrancyGuard.h"

namespace {

// Ends its work as often as it is asked to, and tells of it each time.
struct Worker {
    void end() {
        telling.runUnlessBusy([this] { onEnd(); });
    }
    void replace() {
        telling.runOrDefer([this] { onEnd(); });
    }
    Callback<void()> onEnd;
    ReentrancyGuard telling;
};

TEST(ReentrancyGuard, GoesInNoCircle) {
    Worker worker;
    int heard = 0;
    worker.onEnd = [&] {
        ++heard;
        worker.end();
    };
    worker.end();
    worker.end();
    EXPECT_EQ(heard, 2);

    heard = 0;
    worker.onEnd = [&] {
        ++heard;
        worker.replace();
    };
    worker.replace();
    EXPECT_EQ(heard, 1);
    Frame::advance();
    Frame::advance();
    EXPECT_EQ(heard, 3);  // once a frame
}

TEST(ReentrancyGuard, EndsWithItsOwner) {
    auto worker = std::make_unique<Worker>();
    int heard = 0;
    worker->onEnd = [&] {
        ++heard;
        worker->telling.runNextFrame([&] { worker.reset(); });
        worker->telling.runNextFrame([&] { ++heard; });
    };
    worker->replace();
    Frame::advance();
    EXPECT_FALSE(worker);
    EXPECT_EQ(heard, 1);
}

}  // namespace
