// Detects taps and long presses on the content of a map. A tap counts when the finger is released, a long
// press after half a second. If the finger moves too far before that, or a second finger comes down, the
// touch moves or zooms the map instead. A touch that stops a gliding map doesn't count as a tap.
//
//     field.onTouch = [this](const Touch& touch) { return taps_.handle(touch); };
#pragma once

#include <cstdint>
#include <map>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "platform/Timer.h"
#include "zblibrary/scroll/ScrolledMap.h"

class MapTaps {
public:
    struct Params {
        const ScrolledMap& map;
        Node& field;                        // node on the map that receives the touches
        Callback<void(Point)> onTapOrHold;  // position on the screen, in content units
    };
    explicit MapTaps(Params params) : params_(std::move(params)) {}

    // Returns whether the touch was handled. If `canActNow` is false when the finger comes down, the touch
    // can't become a long press, but it can still be a tap.
    bool handle(const Touch& touch, bool canActNow = true);
    void releaseAll();  // ignores the current touches from now on

private:
    struct Finger {
        bool hasActed = false;
        Timer holdTimer;
    };

    const Params params_;
    std::map<std::int64_t, Finger> fingers_;  // by touch id
};
