// Helpers for dragging with a finger and gliding afterwards.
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

// Scrolls content while a finger drags it, and lets the content glide after the release.
//
// Buttons in the content work as usual until a touch becomes a drag. Then the button receives a cancelled
// touch. A touch on gliding content stops it. If the content is still fast, this touch presses no button.
//
// `delta`, `step` and `speed` are in local coordinates of the parent of `area`.
class DragAndFling : public Referable {
public:
    struct Params {
        Node& area;  // receives the touches; must be in front of the content's buttons
        double dragThreshold = Drag::kMoveSensitivity;  // content units (see Screen.h)
        // Returns the part of `delta` that can scroll the content, for example only y in a vertical list.
        Callback<Point(Point delta)> constrainDelta;

        // Scrolls the content by `step`. Returns the distance that the content has really moved, which is
        // less than `step` at the end of the content.
        Callback<Point(Point step)> scrollBy;

        // Called after a drag has ended or was cancelled. The callback may call `fling` or `stop` to change
        // how the content glides.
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
    std::int64_t touchId_ = 0;  // the touch that can drag the content; 0: none
    Point lastPosition_;        // the content has followed the finger up to this position; content units
    bool isDrag_ = false;
    Point speed_;  // units per ms
    // Units per ms. How fast the content really glided in the last frame; 0 if it stood still, for example at
    // its end.
    double visibleSpeed_ = 0;
    double lastTime_ = 0;
    Subscription gliding_;
};
