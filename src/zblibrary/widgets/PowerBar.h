// A gauge for a well-timed tap: a marker runs back and forth along a bar, and counts where it is stopped.
#pragma once

#include <functional>

#include "platform/Tween.h"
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

    void start();                                     // runs all its ways
    void startWithValue(double value, int ways = 0);  // runs so many, then to the value
    void stop();
    void pause();
    void resume();

    void setValue(double value);  // 0 to 100
    double getValue() const;

    enum class Phase { kStart, kPause, kResume, kStop };
    std::function<void(Phase)> onEvent;

private:
    void run(int ways, std::function<void()> onArrived);
    void moveMarker(double value, std::function<void()> onArrived);
    void tell(Phase phase) const;
    Point placeOf(double value) const { return start_ + (end_ - start_) * (value / 100); }

    const Params params_;
    Image* marker_;
    Point start_;  // the marker's place at 0
    Point end_;    // and at 100
    Tween moving_;
};
