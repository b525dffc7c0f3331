// Removes the entries for which `isOver` returns true. They are destroyed after the list has its new content,
// because their destructors may read the list or add to it.
#pragma once

#include <algorithm>
#include <iterator>

template <class List, class IsOver>
void sweep(List& list, IsOver isOver) {
    if (std::ranges::none_of(list, isOver)) return;
    const auto over =
        std::stable_partition(list.begin(), list.end(), [&](const auto& each) { return !isOver(each); });
    const List gone(std::make_move_iterator(over), std::make_move_iterator(list.end()));
    list.erase(over, list.end());
}
