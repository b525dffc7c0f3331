// Recognizes taps and swipes in eight directions, with one finger or several. Several fingers must all make
// the same gesture.
//
//     GestureRecognizer gestures({.parentGroup = *this, .group = field, .callback = onGesture});
//     gestures.start();
#pragma once

#include <map>
#include <optional>
#include <set>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Node.h"

enum class Gesture {
    kTap,
    kSwipeLeft,
    kSwipeUpperLeft,
    kSwipeUp,
    kSwipeUpperRight,
    kSwipeRight,
    kSwipeBottomRight,
    kSwipeDown,
    kSwipeBottomLeft,
};

class GestureRecognizer {
public:
    // `fingers`: the latest event of each touch, in the order in which the touches began.
    using OnGesture = Callback<void(Gesture gesture, const std::vector<Touch>& fingers)>;

    struct Params {
        Node& parentGroup;  // receives the touches, and blocks them for nodes below
        Node& group;        // at least one finger of a gesture must come down here
        OnGesture callback;
    };
    explicit GestureRecognizer(Params params);
    ~GestureRecognizer() { stop(); }

    void start();                            // also turns on multitouch
    void stop(bool keepMultitouch = false);  // true: multitouch stays on until this object is destroyed

private:
    void handle(const Touch& touch);
    void reportGesture();

    struct Finger {
        Touch touch;
        std::optional<Gesture> gesture;
    };
    WeakRef<Node> parent_;
    WeakRef<Node> group_;
    OnGesture callback_;
    std::map<std::int64_t, Finger> fingers_;  // fingers of the current gesture, by touch id
    std::set<std::int64_t> touchIds_;         // all touches that began on `parent_` and haven't ended
    Subscription multitouch_;
    Subscription subscription_;
};
