// Times as the player reads them.
#pragma once

#include <string>

// "01:05", or "02:01:05" from an hour on. Parts of a second don't count. Below 0 it stays
// "00:00".
std::string newTimeLabel(double seconds);

constexpr double daysToSeconds(double days) { return days * 24 * 60 * 60; }
