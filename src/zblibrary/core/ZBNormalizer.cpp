#include "zblibrary/core/ZBNormalizer.h"

#include <fmt/core.h>

#include <algorithm>
#include <initializer_list>
#include <stdexcept>

namespace {

std::vector<double> oneToTwentyAnd(std::initializer_list<double> more) {
    std::vector<double> levels;
    for (int level = 1; level <= 20; ++level) levels.push_back(level);
    levels.insert(levels.end(), more);
    return levels;
}

}  // namespace

const std::vector<double>& ZBNormalizer::defaultLevels() {
    static const auto levels = oneToTwentyAnd({25,  30,  35,  40,  45,  50,  60,  70,  80,  90,  100, 120,
                                               140, 160, 180, 200, 300, 400, 500, 600, 700, 800, 900, 1000});
    return levels;
}

double ZBNormalizer::normalizeCeil(double value, double scale, const std::vector<double>& levels) {
    if (levels.empty()) throw std::invalid_argument("ZBNormalizer: `levels` is empty");
    const auto level = std::ranges::lower_bound(levels, value / scale);
    return (level == levels.end() ? levels.back() : *level) * scale;
}

double ZBNormalizer::normalizeFloor(double value, double scale, const std::vector<double>& levels) {
    const auto next = std::ranges::upper_bound(levels, value / scale);
    return next == levels.begin() ? 0 : *(next - 1) * scale;
}

double ZBScoreNormalizer::normalize(double score, double scale) {
    return ZBNormalizer::normalizeCeil(score, scale);
}

std::string ZBScoreNormalizer::normalizePlayCount(int count) {
    static const auto levels = oneToTwentyAnd({25, 30, 35, 40, 45, 50, 100});
    return fmt::format("{}{}", ZBNormalizer::normalizeFloor(count, 1, levels), count >= 20 ? "+" : "");
}
