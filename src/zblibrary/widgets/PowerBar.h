// A gauge for a well-timed tap: a marker runs back and forth along a bar, and counts where it is stopped.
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
        Insets markerInsets;      // of the marker's way in the bar
        double speed = 0.25;      // units a millisecond
        int animationTimes = 10;  // ways from one end to the other
        Point orientation{0, 1};  // from 0 to 100; only the signs count
        Point position;
    };
    explicit PowerBar(const Params& params);

    // Runs all its ways, from where it stands. With a final count it stops when only so many are left, and
    // runs to the final value before that if there is one.
    void start(std::optional<int> finalCount = {}, std::optional<double> finalValue = {});
    void startWithValue(double value, int passes = 0);  // runs so many, then to the value
    void stop();  // tells of it, also when it has stopped by itself before
    void pause();
    void resume();

    // Where the marker stands, 0 to 100. One that runs goes on, and tells of its stop.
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
    Point start_;  // the marker's place at 0
    Point end_;    // and at 100
    Tween tween_;
    ReentrancyGuard stopGuard_;
};

// For those who listen to bars that they don't own.
struct PowerBarEvent {
    const PowerBar& target;
    PowerBar::Phase phase;
    double value;
};
inline const Notification<PowerBarEvent> kPowerBar{"powerBar"};
