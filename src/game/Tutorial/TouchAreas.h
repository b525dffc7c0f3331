// Blocks touches on the whole screen except in a few areas: where the tutorial wants the player to tap.
#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "platform/Callback.h"
#include "platform/Node.h"

class TouchAreas : public Group {
public:
    struct Area {
        Point center;  // content units (see Screen.h), like the size
        Size size;
        // Returns true if it has handled the touch. If it returns false, the touch reaches the nodes below.
        Callback<bool(const Touch&)> touchListener{};
    };
    struct Params {
        std::vector<Area> areas;                        // later areas are above earlier ones
        Callback<void(const Touch&)> onTouchOutside{};  // only called for `Phase::kBegan`
    };
    explicit TouchAreas(const Params& params);

private:
    // Touches that an area has let through. They aren't blocked any more, wherever they move.
    std::set<std::int64_t> passingTouches_;
};
