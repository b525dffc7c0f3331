// The device's tilt as a point between bounds. TouchControl has the same face.
#pragma once

#include <vector>

#include "platform/Accelerometer.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "zblibrary/core/ZBNotification.h"

struct TiltControlEvent {
    Point position;
    Point gravity;  // scaled and within its bounds
    Point instant;  // scaled
    Point total;    // of all instants so far
};
inline const Notification<TiltControlEvent> kAccelerometerControl{"accelerometerControl"};

class TiltControl {
public:
    using Orientation = Accelerometer::Orientation;
    struct Params {
        Optional<Rect> bounds;     // left out: the visible screen
        Point acceleration{1, 1};  // factors of the sensor's values
        Point gravityMin{-0.5, -0.5};
        Point gravityMax{0.5, 0.5};
        Point gravityScale{2, 2};  // halves of the bounds that one unit of gravity spans
        double frequency = 10;     // readings a second
        std::vector<Orientation> supportedOrientations{Orientation::kPortrait,
                                                       Orientation::kPortraitUpsideDown};
    };
    explicit TiltControl(Params params);

    void activate();
    void deactivate();
    void initialize() { position_ = params_.bounds->center(); }
    void calibrate();  // the last reading becomes the neutral tilt

    Point position() const { return position_; }

private:
    void setOrientation(Orientation orientation);
    void handle(const Accelerometer::Reading& reading);

    Params params_;
    Point position_;
    bool areAxesSwapped_ = false;
    double sign_ = 1;
    Accelerometer::Reading lastReading_{};  // its axes are the control's
    Accelerometer::Reading offset_{};       // added to every reading
    Point total_;
    Subscription readingSubscription_, orientationSubscription_;
};
