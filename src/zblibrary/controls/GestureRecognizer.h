// Taps and swipes in eight directions, with one finger or several at once.
//
//     GestureRecognizer gestures({.parentGroup = *this, .group = field, .callback = [](Gesture gesture, int
//     fingers) {}}); gestures.start();
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>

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
    struct Params {
        Node& parentGroup;  // hears the touches, and keeps them from what lies beneath
        Node& group;        // where a gesture begins
        std::function<void(Gesture gesture, int fingers)> callback;
    };
    explicit GestureRecognizer(Params params);
    ~GestureRecognizer() { stop(); }

    void start();  // several fingers count from now on
    void stop(bool keepMultitouch = false);

private:
    void follow(const Touch& touch);
    void analyse();

    struct Finger {
        std::optional<Gesture> gesture;
        bool isOver = false;
    };
    Ref<Node> parent_;
    Ref<Node> group_;
    std::function<void(Gesture, int)> callback_;
    std::map<std::int64_t, Finger> fingers_;  // of the gesture that runs
    std::set<std::int64_t> touches_;          // that began on the parent
    bool isRecognizing_ = false;
    bool wasMultitouch_ = false;
    Subscription listening_;
};
