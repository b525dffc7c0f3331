// Brings scores and counts onto a ladder of levels, for displays and reports that need no exact number.
#pragma once

#include <string>
#include <vector>

namespace ZBNormalizer {

// 1 to 20, then ever larger steps up to 1000.
const std::vector<double>& defaultLevels();

// The next level up or down. `scale` stretches the ladder; beyond its top counts as the top, below its first
// level `normalizeFloor` gives 0.
double normalizeCeil(double value, double scale = 1, const std::vector<double>& levels = defaultLevels());
double normalizeFloor(double value, double scale = 1, const std::vector<double>& levels = defaultLevels());

}  // namespace ZBNormalizer

namespace ZBScoreNormalizer {

double normalize(double score, double scale = 1);

// "7"; from 20 on the level that has been reached: "25+".
std::string normalizePlayCount(int count);

}  // namespace ZBScoreNormalizer
