// A sheet over the whole screen that keeps fingers off everything but a few places: where the tutorial wants
// the player to tap.
#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <vector>

#include "platform/Node.h"

class TouchAreas : public Group {
public:
    struct Area {
        Point center;  // content units, like the size
        Size size;
        std::function<bool(const Touch&)> touchListener{};  // left out: touches go through to what lies below
    };
    struct Params {
        std::vector<Area> areas;  // a later one lies above an earlier one
    };
    explicit TouchAreas(const Params& params);

private:
    std::set<std::int64_t> passing_;  // touches that began in a hole, wherever they are now
};
