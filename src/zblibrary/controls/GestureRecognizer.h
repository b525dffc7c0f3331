// Taps and swipes in eight directions, with one finger or several at once.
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
    // `fingers`: their touches as they were last, the first one first.
    using OnGesture = Callback<void(Gesture gesture, const std::vector<Touch>& fingers)>;

    struct Params {
        Node& parentGroup;  // hears the touches, and keeps them from what lies beneath
        Node& group;        // where a gesture begins
        OnGesture callback;
    };
    explicit GestureRecognizer(Params params);
    ~GestureRecognizer() { stop(); }

    void start();                            // several fingers count from now on
    void stop(bool keepMultitouch = false);  // if so, until the recognizer is gone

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
    std::map<std::int64_t, Finger> fingers_;  // of the gesture that runs
    std::set<std::int64_t> touchIds_;         // that began on the parent
    Subscription multitouch_;
    Subscription subscription_;
};
