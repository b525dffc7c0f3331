// Dragging with a finger and gliding afterwards, for everything that scrolls.
#pragma once

#include <cstdint>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Touch.h"
#include "platform/WeakRef.h"

namespace Drag {

inline constexpr double kMoveSensitivity = 10;  // units; a touch that moves further is a drag, not a tap
inline constexpr double kFriction = 0.9;        // gliding content keeps this fraction of its speed per 1/30 s

// Returns how far content glides in `ms` milliseconds, and reduces `speed` (units per ms) by the friction.
Point glide(Point& speed, double ms);

}  // namespace Drag

// Scrolls content while a finger drags it. After the release, the content glides, but not after a cancelled
// touch. If a press on a button becomes a drag, the button gets a cancelled touch. If a touch stops content
// that is visibly gliding, the buttons don't receive the touch.
//
// Distances and speeds are in local coordinates of the parent of `area`. Only `dragThreshold` is in content
// units.
class DragAndFling : public Referable {
public:
    struct Params {
        Node& area;  // must be in front of the content's buttons
        double dragThreshold = Drag::kMoveSensitivity;
        Callback<Point(Point delta)> constrainDelta;  // sets x or y to 0 if the content can't scroll there

        // Scrolls the content by `step` and returns the distance that the content has really moved. If the
        // finger moves on after the content has reached its end, the content doesn't follow the finger again
        // until the finger has moved back by the same distance.
        Callback<Point(Point step)> scrollBy;

        // Called after a drag has ended or was cancelled. It may call `fling` or `stop` to change how the
        // content glides.
        Callback<void(const Touch&)> onEnd{};
    };
    explicit DragAndFling(Params params);

    bool isHeld() const { return touchId_ != 0; }
    void fling(Point speed);  // units per ms
    void stop();

private:
    bool handle(const Touch& touch);
    void glide();

    const Params params_;
    std::int64_t touchId_ = 0;  // touch that is followed; 0: none
    Point lastPosition_;        // content units; the content has followed the finger up to this position
    bool isDrag_ = false;
    Point speed_;
    double visibleSpeed_ = 0;  // units per ms; how fast the content really moved in the last frame
    double lastTime_ = 0;
    Subscription gliding_;
};
