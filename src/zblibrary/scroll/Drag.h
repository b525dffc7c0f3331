// How whatever scrolls follows a finger, and glides on after it.
#pragma once

#include <cstdint>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"
#include "platform/Touch.h"
#include "platform/WeakRef.h"

namespace Drag {

inline constexpr double kMoveSensitivity = 10;  // units; a longer way is a drag
inline constexpr double kFriction = 0.9;        // of the speed, every thirtieth of a second at any frame rate

// How far something glides in `ms`. Its speed is in units a ms, and less afterwards.
Point glide(Point& speed, double ms);

}  // namespace Drag

// A finger that may become a drag, and what goes on after it; nothing goes on after a cancel. A press on a
// button that becomes a drag is taken from the button, and one that catches a gliding list never reaches it.
// All ways and speeds are in units of the area's parent.
class DragAndFling : public Referable {
public:
    struct Params {
        Node& area;  // must lie above the buttons
        double dragThreshold = Drag::kMoveSensitivity;
        Callback<Point(Point delta)> constrainDelta;  // the part of a way that it can follow

        // Moves as far as it can and answers how far: the finger finds it again where it has left it.
        Callback<Point(Point step)> scrollBy;

        // A drag is over, or cancelled. The list may change how it glides on.
        Callback<void(const Touch&)> onEnd{};
    };
    explicit DragAndFling(Params params);

    bool isHeld() const { return touchId_ != 0; }
    void fling(Point speed);  // units a ms
    void stop();

private:
    bool handle(const Touch& touch);
    void glide();

    const Params params_;
    std::int64_t touchId_ = 0;  // 0: none
    Point lastPosition_;        // as far as it has come with the finger, in the content
    bool isDrag_ = false;
    Point speed_;
    double visibleSpeed_ = 0;  // less than that at an end
    double lastTime_ = 0;
    Subscription gliding_;
};
