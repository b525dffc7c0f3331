// Covers the screen with the launch image and a blinking animation for `loadingTime`. Then closes and calls
// `callback`.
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
