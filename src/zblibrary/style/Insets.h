#pragma once

struct Insets {
    double left = 0;
    double top = 0;
    double right = 0;
    double bottom = 0;

    static constexpr Insets all(double inset) { return {inset, inset, inset, inset}; }
};
