#include "zblibrary/core/TimeLabel.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstdint>

std::string newTimeLabel(double seconds) {
    if (!(std::abs(seconds) < 1e12)) return "--:--";  // it never comes
    const auto all = static_cast<std::int64_t>(std::max(seconds, 0.0));
    const auto minutes = all / 60 % 60;
    const auto hours = all / 3600;
    return hours > 0 ? fmt::format("{:02}:{:02}:{:02}", hours, minutes, all % 60)
                     : fmt::format("{:02}:{:02}", minutes, all % 60);
}
