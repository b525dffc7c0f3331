#include "zblibrary/widgets/UpdatableText.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdint>
#include <string_view>
#include <utility>

#include "platform/Checked.h"

namespace {

// The letter that says how the value is shown; 0 when it isn't shown at all.
char conversionOf(std::string_view format) {
    size_t place = format.find('%');
    while (place != std::string_view::npos && format.substr(place, 2) == "%%")
        place = format.find('%', place + 2);
    if (place == std::string_view::npos) return 0;
    const size_t letter = format.find_first_not_of("0123456789.+-# *", place + 1);
    return letter == std::string_view::npos ? '\0' : format[letter];
}

}  // namespace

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

std::string UpdatableText::getLabel(double value) const {
    if (!std::isfinite(value)) value = 0;  // a share of nothing
    const char conversion = conversionOf(stringFormat_);
    if (conversion == 's') return checkedFormat(stringFormat_, fmt::format("{}", value));
    if (std::string_view("aAeEfFgG").find(conversion) != std::string_view::npos)
        return checkedFormat(stringFormat_, value);
    return checkedFormat(stringFormat_, static_cast<std::int64_t>(value));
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
        count.onComplete();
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
    counting_ = Tween::to(*this, {.time = later * count.tick,
                                  .completesOnCancelAll = true,
                                  .onStep = showStep,
                                  .onComplete = [this, value, onComplete = std::move(count.onComplete)] {
                                      show(value);
                                      onComplete();
                                  }});
}
