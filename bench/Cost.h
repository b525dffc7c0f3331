#pragma once

#include <chrono>

// Average time and number of memory allocations per frame.
struct Cost {
    double ms;
    double allocations;
};

// Returns the number of memory allocations since the start of the program.
long allocationCount();

void print(const char* what, Cost cost, Cost bare);

template <class Action>
Cost measure(Action&& action) {
    constexpr int kFrames = 300;
    action();  // not measured, because the first call takes longer
    const long before = allocationCount();
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kFrames; ++i) action();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    return {time.count() / kFrames, static_cast<double>(allocationCount() - before) / kFrames};
}
