// Random numbers that are different each time the game starts. For reproducible numbers, create your own
// generator with a fixed seed, and pass it to the functions in ZBMath.h.
#pragma once

#include <random>
#include <vector>

#include "zblibrary/core/ZBMath.h"

inline Random& randomEngine() {
    static Random random{std::random_device{}()};
    return random;
}

inline double randomBetween(double from, double to) {
    return from + (to - from) * std::uniform_real_distribution(0.0, 1.0)(randomEngine());
}

template <class T>
const T& randomElement(const std::vector<T>& all) {
    return all[std::uniform_int_distribution<size_t>(0, all.size() - 1)(randomEngine())];
}
