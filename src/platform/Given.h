// A point or a rectangle in a record that the game may leave out. Whoever is made from the record works it
// out then: a record in a style sheet is older than the screen.
//
//     Given<Point> position;  // left out: the middle of the screen
#pragma once

#include <optional>

template <class T>
struct Given : std::optional<T> {
    using std::optional<T>::optional;
    template <class... Numbers>
    requires(sizeof...(Numbers) > 1) Given(Numbers... numbers)
        : std::optional<T>(T{static_cast<double>(numbers)...}) {}
};
