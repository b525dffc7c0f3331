#include "zblibrary/widgets/LifeBar.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Checked.h"
#include "platform/Mask.h"

namespace {

constexpr double kTimeWithoutSpeed = 200;  // duration of each animation in ms if `speed` isn't positive
constexpr double kLeastScale = 0.00001;

double sign(double value) { return value > 0 ? 1 : value < 0 ? -1 : 0; }

// Returns the format for the value, such as "%d/20" if the total is 20.
std::string formatOf(const LifeBar::Label& label) {
    const std::string total = formatNumber(label.totalLabelFormat, label.totalValue);
    constexpr char kValue = 1;
    std::string format;
    for (const char character : checkedFormat(label.labelFormat, std::string(1, kValue), total)) {
        if (character == kValue)
            format += label.valueLabelFormat;
        else
            format.append(character == '%' ? 2 : 1, character);
    }
    return format;
}

}  // namespace

LifeBar::LifeBar(Params params) : params_(std::move(params)) {
    moveTo(params_.position);
    if (params_.backgroundImage) add<Image>(*params_.backgroundImage);
    fillGroup_ = &add<Group>();
    fillGroup_->moveTo(params_.fillOffset);
    for (const ImageParams& image : params_.fillImages) {
        Image& fill = fillGroup_->add<Image>(image);
        fill.anchor = params_.fillAnchor;
        fill.xScale *= params_.fillScale.x;
        fill.yScale *= params_.fillScale.y;
        fills_.push_back(&fill);
    }
    if (params_.foregroundImage) add<Image>(*params_.foregroundImage);

    const Size size = fills_.empty() ? Size{} : Size{fills_.back()->width(), fills_.back()->height()};
    const Insets& inset = params_.fillInset;
    empty_ = {inset.left - sign(params_.orientation.x) * size.width,
              inset.top - sign(params_.orientation.y) * size.height};
    full_ = {-inset.right, -inset.bottom};
    if (!params_.mask.empty())
        fillGroup_->mask = Mask::load(params_.mask);
    else if (!fills_.empty() && params_.animation == Animation::kMove && !params_.animate)
        fillGroup_->mask = Mask::rectangle(fills_.back()->toParent().boundsOf(fills_.back()->box()));
    if (const auto& label = params_.label)
        label_ = &add<UpdatableText>({.style = label->style,
                                      .stringFormat = formatOf(*label),
                                      .position = label->offset,
                                      .anchor = label->anchor});
    setValue(params_.initialValue);
}

void LifeBar::setValue(double value, bool animated, Callback<void()> onComplete) {
    tween_ = {};
    ++generation_;
    const double oldValue = std::exchange(value_, value);
    if (label_) updateLabel(value, value - oldValue, animated);
    if (fills_.empty()) return;
    size_t index = 0;
    double fraction = 0;
    if (value > 0 && params_.barValue > 0) {
        // The fills below `index` are full. The fill at `index` shows the rest of the value.
        const double full = std::max(0.0, std::ceil(value / params_.barValue) - 1);
        index = static_cast<size_t>(std::min(full, static_cast<double>(fills_.size() - 1)));
        fraction = std::min(value / params_.barValue - static_cast<double>(index), 1.0);
    }
    if (value > oldValue) {
        for (size_t i = index + 1; i < fills_.size(); ++i) show(i, 0, false, {});
        run(0, index, fraction, animated, std::move(onComplete));
    } else {
        for (size_t i = 0; i < index; ++i) show(i, 1, false, {});
        run(fills_.size() - 1, index, fraction, animated, std::move(onComplete));
    }
}

void LifeBar::updateLabel(double value, double change, bool animated) {
    if (!animated) return label_->setValue(value);
    const Point delta =
        params_.barValue == 0 ? Point{} : (targetFor(1) - targetFor(0)) * (change / params_.barValue);
    const double time =
        params_.speed > 0 ? std::hypot(delta.x, delta.y) / (params_.speed * 1.5) : kTimeWithoutSpeed;
    label_->setValue(value, {.time = time});
}

void LifeBar::run(size_t from, size_t to, double fraction, bool animated, Callback<void()> onComplete) {
    if (from == to) return show(to, fraction, animated, std::move(onComplete));
    const bool isFilling = from < to;
    show(from, isFilling ? 1 : 0, animated, [=, this, onComplete = std::move(onComplete)] {
        run(isFilling ? from + 1 : from - 1, to, fraction, animated, onComplete);
    });
}

Point LifeBar::targetFor(double fraction) const {
    const Animation animation = params_.animation;
    if (animation == Animation::kMove || animation == Animation::kMoveMask)
        return empty_ + (full_ - empty_) * fraction;
    const Point& fullScale = animation == Animation::kScaleMask ? params_.maskScale : params_.fillScale;
    const auto scaled = [&](double full, double direction) {
        const double scale = std::abs(direction) >= 0.01 ? full * fraction : full;
        return scale == 0 ? kLeastScale : scale;
    };
    return {scaled(fullScale.x, params_.orientation.x), scaled(fullScale.y, params_.orientation.y)};
}

void LifeBar::show(size_t index, double fraction, bool animated, Callback<void()> onArrived) {
    if (params_.animate)
        return params_.animate(*this, index, fraction, animated,
                               [self = WeakRef<LifeBar>(this), generation = generation_, onArrived] {
                                   if (self && self->generation_ == generation) onArrived();
                               });
    const Animation animation = params_.animation;
    const bool moves = animation == Animation::kMove || animation == Animation::kMoveMask;
    const bool isMask = animation == Animation::kMoveMask || animation == Animation::kScaleMask;
    Mask* fillMask = fillGroup_->mask.get();
    if (isMask && !fillMask) {  // nothing to animate: without a mask, the whole fill is visible
        onArrived();
        return;
    }

    Image& fill = *fills_[index];
    double* horizontal = isMask ? &fillMask->x : &fill.x;
    double* vertical = isMask ? &fillMask->y : &fill.y;
    const Point target = targetFor(fraction);
    if (!moves) {
        horizontal = isMask ? &fillMask->xScale : &fill.xScale;
        vertical = isMask ? &fillMask->yScale : &fill.yScale;
    }
    if (!animated) {
        *horizontal = target.x;
        *vertical = target.y;
        onArrived();
        return;
    }
    const double distance = std::hypot(target.x - *horizontal, target.y - *vertical);
    tween_ = Tween::to(*this, {.extraGoals = {{horizontal, target.x}, {vertical, target.y}},
                               .time = params_.speed > 0 ? distance / params_.speed : kTimeWithoutSpeed,
                               .easing = params_.transition,
                               .completesOnCancelAll = true,
                               .onComplete = std::move(onArrived)});
}

void LifeBar::stop() {
    tween_ = {};
    ++generation_;
    if (label_) label_->stop();
}

void LifeBar::pause() {
    tween_.pause();
    if (label_) label_->pause();
}

void LifeBar::resume() {
    tween_.resume();
    if (label_) label_->resume();
}
