// What others bring, checked where it comes in: the error names whose value it is, in place of a fault that
// shows up far away.
#pragma once

#include <fmt/printf.h>

#include <iterator>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/Geometry.h"

// The value, if it lies between the two; what is no number never does. `what` names the class and the field.
inline double checked(double value, std::string_view what,
                      double least = std::numeric_limits<double>::lowest(),
                      double most = std::numeric_limits<double>::max()) {
    if (!(value >= least && value <= most))
        throw std::invalid_argument(fmt::format("{} can't be {}", what, value));
    return value;
}
inline const Rect& checked(const Rect& area, std::string_view what) {
    for (const double side : {area.x, area.y, area.width, area.height}) checked(side, what);
    return area;
}

// The entry of that number in a list that counts from `first`.
template <class List>
auto& checkedAt(List& list, int number, int first, std::string_view what) {
    const int count = static_cast<int>(std::size(list));
    if (number < first || number - first >= count)
        throw std::out_of_range(
            fmt::format("{} {} doesn't exist: there are {}, counted from {}", what, number, count, first));
    return list[static_cast<size_t>(number - first)];
}

// What printf would write.
template <class... Values>
std::string checkedFormat(std::string_view format, const Values&... values) {
    try {
        return fmt::sprintf(format, values...);
    } catch (const fmt::format_error& error) {
        throw std::invalid_argument(fmt::format("The format \"{}\" doesn't fit: {}", format, error.what()));
    }
}
