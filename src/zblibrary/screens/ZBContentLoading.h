// Covers everything with the launch image and some blinking lamps for a while, then goes and calls back.
#pragma once

#include "platform/Callback.h"
#include "zblibrary/screens/ZBContent.h"

class ZBContentLoading : public ZBContent {
public:
    struct Params {
        double loadingTime = 5000;  // ms
        Callback<void()> callback;
    };
    ZBContentLoading(ZBContentStack& stack, Params params);

private:
    void animateIn(Callback<void()> onDone) override;
    void animateOut(Callback<void()> onDone) override { onDone(); }
    void onOpened() override;

    Params params_;
};
