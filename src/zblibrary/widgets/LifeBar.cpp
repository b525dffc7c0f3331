#include "zblibrary/widgets/LifeBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

LifeBar::LifeBar(const Params& params) : barValue_(params.barValue) {
    moveTo(params.position);
    if (params.backgroundImage) add<Image>(*params.backgroundImage);
    for (const LoadingBar::Fill& fill : params.fillImages)
        bars_.push_back(&add<LoadingBar>({.fillImages = {fill},
                                          .mask = params.mask,
                                          .orientation = params.orientation,
                                          .speed = params.speed}));
    if (params.foregroundImage) add<Image>(*params.foregroundImage);
    setValue(params.initialValue);
}

void LifeBar::setValue(double value, bool animated, std::function<void()> onComplete) {
    stop();
    const bool isFilling = value > std::exchange(value_, value);
    if (bars_.empty()) return;
    size_t index = 0;
    double part = 0;
    if (value > 0 && barValue_ > 0) {
        const double full = std::ceil(value / barValue_) - 1;  // bars below the one that shows the rest
        index = static_cast<size_t>(std::min(full, static_cast<double>(bars_.size() - 1)));
        part = std::min(value / barValue_ - static_cast<double>(index), 1.0);
    }
    if (isFilling) {
        for (size_t i = index + 1; i < bars_.size(); ++i) bars_[i]->setPercent(0);
        run(0, index, part, animated, std::move(onComplete));
    } else {
        for (size_t i = 0; i < index; ++i) bars_[i]->setPercent(1);
        run(bars_.size() - 1, index, part, animated, std::move(onComplete));
    }
}

void LifeBar::run(size_t from, size_t to, double part, bool animated, std::function<void()> onComplete) {
    if (from == to) return bars_[to]->setPercent(part, animated, std::move(onComplete));
    const bool isFilling = from < to;
    bars_[from]->setPercent(isFilling ? 1 : 0, animated, [=, this, onComplete = std::move(onComplete)] {
        run(isFilling ? from + 1 : from - 1, to, part, animated, onComplete);
    });
}

void LifeBar::stop() {
    for (LoadingBar* bar : bars_) bar->stop();
}

void LifeBar::pause() {
    for (LoadingBar* bar : bars_) bar->pause();
}

void LifeBar::resume() {
    for (LoadingBar* bar : bars_) bar->resume();
}
