#pragma once

#include <chrono>

// What a frame's work costs: its time, and how often it asks for memory.
struct Cost {
    double ms;
    double allocations;  // pieces of memory
};

// Pieces of memory that the program has asked for so far.
long allocationCount();

void print(const char* what, Cost cost, Cost bare);

template <class Action>
Cost measure(Action&& action) {
    constexpr int kFrames = 300;
    action();  // warms up
    const long before = allocationCount();
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kFrames; ++i) action();
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    return {time.count() / kFrames, static_cast<double>(allocationCount() - before) / kFrames};
}
