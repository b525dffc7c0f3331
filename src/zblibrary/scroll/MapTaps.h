// Taps and holds on what lies on a map: a tap acts where it is released, a finger that rests acts after a
// while. One that moves, gets company or catches the gliding map is left to the map.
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
        Node& field;                        // on it, whose touches these are
        Callback<void(Point)> onTapOrHold;  // in content units
    };
    explicit MapTaps(Params params) : params_(std::move(params)) {}

    // One that can't act now may still do so where it is released.
    bool handle(const Touch& touch, bool canActNow = true);
    void releaseAll();  // the fingers that are down won't act any more

private:
    struct Finger {
        bool hasActed = false;
        Timer holdTimer;
    };

    const Params params_;
    std::map<std::int64_t, Finger> fingers_;  // by their touch
};
