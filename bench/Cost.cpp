/*
 * Counts calls of the global operator new, including array forms, which forward to it by default,
 * and prints measured costs in microseconds, as a share of a frame and relative to a bare loop.
 */
#include "Cost.h"

#include <fmt/core.h>

#include <cstdlib>
#include <new>

#include "platform/Frame.h"

namespace {
long count = 0;
}

long allocationCount() { return count; }

void print(const char* what, Cost cost, Cost bare) {
    fmt::print("{:34} {:6.1f} us   {:5.1f} % of a frame   {:5.1f} x bare   {:6.1f} allocations\n", what,
               1000 * cost.ms, 100 * cost.ms / Frame::duration(), cost.ms / bare.ms, cost.allocations);
}

void* operator new(size_t size) {
    ++count;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
