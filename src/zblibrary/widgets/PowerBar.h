// A bar for a game of skill: a marker runs back and forth, and the player tries to stop it at the right
// moment.
#pragma once

#include <optional>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/core/ReentrancyGuard.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/style/Insets.h"

class PowerBar : public Group {
public:
    struct Params {
        ImageParams backgroundImage;
        ImageParams markerImage;
        // Correct the ends of the marker's path. `left` and `top` move the start (value 0) right and down.
        // `right` and `bottom` move the end (value 100) left and up.
        Insets markerInsets;
        double speed = 0.25;      // distance that the marker moves per ms
        int animationTimes = 10;  // how often the marker moves from one end to the other
        Point orientation{0, 1};  // direction in which the value grows; only the signs matter
        Point position;
    };
    explicit PowerBar(const Params& params);

    // Moves the marker from end to end, `animationTimes` times. With a `finalCount`, the marker only makes
    // `animationTimes - finalCount` passes, and then moves to `finalValue` if it is set.
    void start(std::optional<int> finalCount = {}, std::optional<double> finalValue = {});

    // Moves the marker from end to end, `passes` times, and then to `value`. If `passes` is higher than
    // `animationTimes`, the marker never moves to `value`.
    void startWithValue(double value, int passes = 0);
    void stop();  // sends kStop, even if the marker has already stopped
    void pause();
    void resume();

    // The value is the position of the marker, 0 to 100. `setValue` and `reset` don't stop a moving marker.
    void reset() { setValue(0); }
    void setValue(double value);
    double getValue() const;
    Point getMarkerPositionForValue(double value) const { return start_ + (end_ - start_) * (value / 100); }
    void animateMarker(Point position, Callback<void()> onComplete = {});

    enum class Phase { kStart, kPause, kResume, kStop };
    Callback<void(Phase)> onEvent;

private:
    void run(int remainingPasses, double targetValue, std::optional<int> finalCount,
             std::optional<double> finalValue);
    void announce(Phase phase);

    const Params params_;
    Image* marker_;
    Point start_;  // position of the marker when the value is 0
    Point end_;    // position of the marker when the value is 100
    Tween tween_;
    ReentrancyGuard stopGuard_;
};

// Sent after each `onEvent`, for code that doesn't own the bar.
struct PowerBarEvent {
    const PowerBar& target;
    PowerBar::Phase phase;
    double value;
};
inline const Notification<PowerBarEvent> kPowerBar{"powerBar"};
