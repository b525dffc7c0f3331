// Several bars in one place, filled one after the other: a life that is worth more than one full bar.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "zblibrary/widgets/LoadingBar.h"

class LifeBar : public Group {
public:
    struct Params {
        std::optional<ImageParams> backgroundImage;
        std::optional<ImageParams> foregroundImage;
        std::vector<LoadingBar::Fill> fillImages;  // one for each bar, the lowest first
        std::string mask;
        double barValue = 0;  // that fills one of them; 0 leaves all empty
        double initialValue = 0;
        Point orientation{1, 0};  // in which the fill grows; only the signs count
        double speed = 1;         // units a millisecond
        Point position;
    };
    explicit LifeBar(const Params& params);

    // `onComplete` comes when the last bar has arrived, unless another value comes first.
    void setValue(double value, bool animated = false, std::function<void()> onComplete = {});
    double value() const { return value_; }

    void stop();
    void pause();
    void resume();

private:
    // Brings the bars from one to the other, one after the other; the last one to `part`.
    void run(size_t from, size_t to, double part, bool animated, std::function<void()> onComplete);

    std::vector<LoadingBar*> bars_;
    double barValue_;
    double value_ = 0;
};
