// Sparkles at random intervals over a block that hides a relic.
#pragma once

#include "platform/Timer.h"
#include "platform/Tween.h"
#include "zblibrary/style/Image.h"

class RelicSparkle : public Image {
public:
    RelicSparkle();

private:
    void scheduleTwinkle();
    void twinkle();

    Timer delayTimer_;
    Tween twinkling_;
};
