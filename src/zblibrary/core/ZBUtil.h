// Calculates the scale at which one size fits into another, and converts texts to numbers and times.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Geometry.h"

// Returns the scale at which `inner` is as large as possible, but still fits into `outer`.
double fitProportion(Size outer, Size inner);
// Returns the scale at which `inner` is as small as possible, but still covers `outer`.
double fillProportion(Size outer, Size inner);

// Returns the smallest number, but at most 10000. For an empty list, returns 10000.
double minElement(const std::vector<double>& numbers);

// Returns nullopt if the text isn't a finite number, or if it contains anything else, such as "5 px".
std::optional<double> toNumber(std::string_view text);

// Returns seconds since 1970 for texts such as "2014-03-05T14:30:12.5+02:00" or "2014-03-05T12:30:12Z".
// Returns nullopt for other formats and for dates that don't exist.
std::optional<double> makeTimeStamp(const std::string& text);
