// An optional point, size or rectangle in a struct of parameters. The default is computed when the struct is
// used, because the struct may be created before the screen size is known.
//
//     Optional<Point> position;  // default: the middle of the screen
#pragma once

#include <optional>

template <class T>
struct Optional : std::optional<T> {
    using std::optional<T>::optional;
    template <class... Numbers>
    requires(sizeof...(Numbers) > 1) Optional(Numbers... numbers)
        : std::optional<T>(T{static_cast<double>(numbers)...}) {}
};
