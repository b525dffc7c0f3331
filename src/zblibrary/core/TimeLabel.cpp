#include "zblibrary/core/TimeLabel.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

std::string newTimeLabel(double seconds) {
    if (!(std::abs(seconds) < 1e12)) return "--:--";  // infinite, too large, or not a number
    const auto totalSeconds = static_cast<std::int64_t>(std::max(seconds, 0.0));
    const auto minutes = totalSeconds / 60 % 60;
    const auto hours = totalSeconds / 3600;
    return hours > 0 ? fmt::format("{:02}:{:02}:{:02}", hours, minutes, totalSeconds % 60)
                     : fmt::format("{:02}:{:02}", minutes, totalSeconds % 60);
}
