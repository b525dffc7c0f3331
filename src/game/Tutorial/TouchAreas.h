// A sheet over the whole screen that keeps fingers off everything but a few places: where the tutorial wants
// the player to tap.
#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"

class TouchAreas : public Group {
public:
    struct Area {
        Point center;  // content units, like the size
        Size size;
        // What it leaves unhandled goes through to what lies below, like everything where it is left out.
        Callback<bool(const Touch&)> touchListener{};
    };
    struct Params {
        std::vector<Area> areas;                        // a later one lies above an earlier one
        Callback<void(const Touch&)> onTouchOutside{};  // a finger that comes down beside them
    };
    explicit TouchAreas(const Params& params);

private:
    std::set<std::int64_t> passingTouches_;  // touches that began in a hole, wherever they are now
};
