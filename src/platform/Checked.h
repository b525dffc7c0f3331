// Functions that check arguments and other input. They throw an exception that names the wrong value or
// format, before it can cause errors elsewhere.
#pragma once

#include <fmt/printf.h>

#include <iterator>
#include <limits>
#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/Geometry.h"

// Returns `value`. Throws if it is NaN or not between `minimum` and `maximum`. `what` names the value in the
// message, such as "Physics::Body: the friction".
inline double checked(double value, std::string_view what,
                      double minimum = std::numeric_limits<double>::lowest(),
                      double maximum = std::numeric_limits<double>::max()) {
    if (!(value >= minimum && value <= maximum))
        throw std::invalid_argument(fmt::format("{} can't be {}", what, value));
    return value;
}
inline const Rect& checked(const Rect& area, std::string_view what) {
    for (const double side : {area.x, area.y, area.width, area.height}) checked(side, what);
    return area;
}

// Returns the element with this number. The first element of the list has the number `first`, usually 0 or 1.
// Throws if the element doesn't exist.
template <class List>
auto& checkedAt(List& list, int number, int first, std::string_view what) {
    const int count = static_cast<int>(std::size(list));
    if (number < first || number - first >= count)
        throw std::out_of_range(
            fmt::format("{} {} doesn't exist: there are {}, counted from {}", what, number, count, first));
    return list[static_cast<size_t>(number - first)];
}

// Formats like printf, but throws if a value is missing or has the wrong type.
template <class... Values>
std::string checkedFormat(std::string_view format, const Values&... values) {
    try {
        return fmt::sprintf(format, values...);
    } catch (const fmt::format_error& error) {
        throw std::invalid_argument(
            fmt::format("The format \"{}\" doesn't match its values: {}", format, error.what()));
    }
}
