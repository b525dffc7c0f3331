// Small helpers that need no place of their own.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Geometry.h"

// The scale at which `inner` just fits into `room`, and the one at which it just covers it.
double fitProportion(Size outer, Size inner);
double fillProportion(Size outer, Size inner);

// The smallest one below 10000; else 10000.
double minElement(const std::vector<double>& numbers);

// Nothing when the text is anything but a number, or none that one can count with, such as "nan".
std::optional<double> toNumber(std::string_view text);

// Seconds since 1970 of a text such as "2014-03-05T14:30:12.5+02:00" or "2014-03-05T12:30:12Z". Nothing for
// another text, or a day that no calendar has.
std::optional<double> makeTimeStamp(const std::string& text);
