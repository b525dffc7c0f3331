// Rounds scores and counts to fixed levels, for displays and reports that don't need exact numbers.
#pragma once

#include <string>
#include <vector>

namespace ZBNormalizer {

// Returns 1, 2, 3 and so on up to 20, and then larger and larger steps up to 1000.
const std::vector<double>& defaultLevels();

// Rounds up to the next level, but at most to the highest level. `scale` multiplies all levels.
double normalizeCeil(double value, double scale = 1, const std::vector<double>& levels = defaultLevels());
// Rounds down to the next level, or to 0 below the lowest level. `scale` multiplies all levels.
double normalizeFloor(double value, double scale = 1, const std::vector<double>& levels = defaultLevels());

}  // namespace ZBNormalizer

namespace ZBScoreNormalizer {

double normalize(double score, double scale = 1);

// Returns the exact count below 20, such as "7". From 20 on, rounds down to 20, 25, 30, 35, 40, 45, 50 or
// 100: 28 returns "25+".
std::string normalizePlayCount(int count);

}  // namespace ZBScoreNormalizer
