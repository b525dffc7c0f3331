#include "zblibrary/widgets/UpdatableText.h"

#include <fmt/printf.h>

#include <cmath>
#include <cstdint>
#include <utility>

UpdatableText::UpdatableText(const Params& params)
    : StyledText({.style = params.style,
                  .position = params.position,
                  .anchor = params.anchor,
                  .width = params.width,
                  .height = params.height,
                  .align = params.align}),
      stringFormat_(params.stringFormat) {
    show(params.value);
}

std::string UpdatableText::getLabel(double value) const {
    return fmt::sprintf(stringFormat_, static_cast<std::int64_t>(value));
}

void UpdatableText::show(double value) {
    value_ = value;
    setText(getLabel(value));
}

void UpdatableText::setValue(double value, Count count) {
    counting_ = {};
    if (value == value_) return;
    const double steps = count.tick >= 1 && count.time > 0 ? count.time / count.tick : 1;
    if (steps <= 1) {
        show(value);
        if (count.onComplete) count.onComplete();
        return;
    }
    const double from = value_;
    const double later = std::ceil(steps) - 1;  // steps after the first
    const auto showStep = [=, this](double done) {
        constexpr double kRounding = 1e-9;
        const double step = 1 + std::floor(done * later + kRounding);
        show(from + (value - from) * std::min(step / steps, 1.0));
    };
    showStep(0);
    counting_ = Tween({.time = later * count.tick,
                       .onStep = showStep,
                       .onComplete = [this, value, onComplete = std::move(count.onComplete)] {
                           show(value);
                           if (onComplete) onComplete();
                       }});
}
