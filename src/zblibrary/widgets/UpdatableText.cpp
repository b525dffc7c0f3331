#include "zblibrary/widgets/UpdatableText.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>
#include <string_view>
#include <utility>

#include "platform/Checked.h"

namespace {

// Returns the type character of the placeholder, such as 'd' for "%02d"; 0 if the format has no placeholder.
char conversionOf(std::string_view format) {
    size_t index = format.find('%');
    while (index != std::string_view::npos && format.substr(index, 2) == "%%")
        index = format.find('%', index + 2);
    if (index == std::string_view::npos) return 0;
    const size_t conversionIndex = format.find_first_not_of("0123456789.+-# *", index + 1);
    return conversionIndex == std::string_view::npos ? '\0' : format[conversionIndex];
}

}  // namespace

std::string formatNumber(const std::string& format, double value) {
    if (!std::isfinite(value)) value = 0;  // for example after a division by 0
    const char conversion = conversionOf(format);
    if (conversion == 's') return checkedFormat(format, fmt::format("{}", value));
    if (std::string_view("aAeEfFgG").find(conversion) != std::string_view::npos)
        return checkedFormat(format, value);
    return checkedFormat(format, static_cast<std::int64_t>(value));
}

UpdatableText::UpdatableText(const Params& params)
    : StyledText({.style = params.style,
                  .position = params.position,
                  .anchor = params.anchor,
                  .width = params.width,
                  .height = params.height,
                  .align = params.align,
                  .maxWidth = params.maxWidth}),
      stringFormat_(params.stringFormat) {
    show(params.value);
}

void UpdatableText::show(double value) {
    value_ = value;
    setText(getLabel(value));
}

void UpdatableText::setValue(double value, Count count) {
    tween_ = {};
    if (value == value_) return;
    const double steps = count.tick >= 1 && count.time > 0 ? count.time / count.tick : 1;
    if (steps <= 1) {
        show(value);
        count.onComplete();
        return;
    }
    const double from = value_;
    const double remainingSteps = std::ceil(steps) - 1;  // the first step is shown immediately
    const auto showStep = [=, this](double fraction) {
        constexpr double kRounding = 1e-9;
        const double step = 1 + std::floor(fraction * remainingSteps + kRounding);
        show(from + (value - from) * std::min(step / steps, 1.0));
    };
    showStep(0);
    tween_ = Tween::to(*this, {.time = remainingSteps * count.tick,
                               .completesOnCancelAll = true,
                               .onStep = showStep,
                               .onComplete = [this, value, onComplete = std::move(count.onComplete)] {
                                   show(value);
                                   onComplete();
                               }});
}
