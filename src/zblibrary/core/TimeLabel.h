// Formats countdowns and other remaining times for the screen.
#pragma once

#include <string>

// Returns "01:05", or "02:01:05" from one hour on. Fractions of a second are cut off. Negative times give
// "00:00", infinite ones "--:--".
std::string newTimeLabel(double seconds);

constexpr double daysToSeconds(double days) { return days * 24 * 60 * 60; }
