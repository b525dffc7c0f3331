// Covers everything with the launch image and some blinking lamps for a while, then goes and calls back.
#pragma once

#include "zblibrary/life/ZBContent.h"

class ZBContentLoading : public ZBContent {
public:
    struct Params {
        double loadingTime = 5000;  // ms
        std::function<void()> callback;
    };
    ZBContentLoading(ZBContentStack& stack, Params params);

private:
    void animateIn(std::function<void()> onDone) override;
    void animateOut(std::function<void()> onDone) override { onDone(); }
    void onOpened() override;

    Params params_;
};
