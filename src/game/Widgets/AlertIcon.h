// The exclamation mark that pulses where something waits for the player.
#pragma once

#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/style/Image.h"

class AlertIcon : public Image {
public:
    struct Params {
        Point position;
        double pulseTime = 200;  // ms to its largest, and as many back
    };
    explicit AlertIcon(const Params& params);  // hidden

    void setShown(bool isShown);

private:
    const double pulseTime_;
    bool isHiding_ = false;
    Tasks<Tween> tweens_;
};
