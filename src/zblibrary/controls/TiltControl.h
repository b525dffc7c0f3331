// Converts the tilt of the device to a point within `bounds`. Has the same functions as TouchControl.
#pragma once

#include <vector>

#include "platform/Accelerometer.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "zblibrary/core/ZBNotification.h"

struct TiltControlEvent {
    Point position;
    Point gravity;  // tilt, multiplied by the sensitivity, and limited to `gravityMin` and `gravityMax`
    Point instant;  // acceleration without gravity, multiplied by the sensitivity
    Point total;    // sum of all `instant` values so far
};
inline const Notification<TiltControlEvent> kAccelerometerControl{"accelerometerControl"};

class TiltControl {
public:
    using Orientation = Accelerometer::Orientation;
    struct Params {
        Optional<Rect> bounds;     // default: the visible screen
        Point acceleration{1, 1};  // sensitivity: all readings of the sensor are multiplied by it
        Point gravityMin{-0.5, -0.5};
        Point gravityMax{0.5, 0.5};
        Point gravityScale{2, 2};  // `position` is at the edge of `bounds` if `gravity` * `gravityScale` is 1
        double frequency = 10;     // readings per second
        std::vector<Orientation> supportedOrientations{Orientation::kPortrait,
                                                       Orientation::kPortraitUpsideDown};
    };
    explicit TiltControl(Params params);

    void activate();
    void deactivate();
    void initialize() { position_ = params_.bounds->center(); }
    void calibrate();  // uses the last reading as the neutral tilt

    Point position() const { return position_; }

private:
    void setOrientation(Orientation orientation);
    void handle(const Accelerometer::Reading& reading);

    Params params_;
    Point position_;
    bool areAxesSwapped_ = false;
    double sign_ = 1;
    Accelerometer::Reading lastReading_{};  // x and y are already swapped if `areAxesSwapped_` is set
    Accelerometer::Reading offset_{};       // added to every reading; set by `calibrate`
    Point total_;
    Subscription readingSubscription_, orientationSubscription_;
};
