// A pulsing exclamation mark, shown where something waits for the player.
#pragma once

#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/style/Image.h"

class AlertIcon : public Image {
public:
    struct Params {
        Point position;
        double pulseTime = 200;  // ms to grow to the largest size; shrinking takes the same time
    };
    explicit AlertIcon(const Params& params);  // hidden until `setShown(true)`

    void setShown(bool isShown);

private:
    const double pulseTime_;
    bool isHiding_ = false;
    Tasks<Tween> tweens_;
};
