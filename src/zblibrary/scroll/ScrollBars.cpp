#include "zblibrary/scroll/ScrollBars.h"

#include <algorithm>
#include <utility>

#include "platform/Shape.h"

namespace {

constexpr double kFadeInTime = 150;  // ms
constexpr double kFadeOutDelay = 500;
constexpr double kFadeOutTime = 500;

double along(Point p, bool isAtSide) { return isAtSide ? p.y : p.x; }

}  // namespace

ScrollBars::ScrollBars(Params params) : params_(std::move(params)) {
    for (const bool isAtSide : {false, true}) addBar(bars_[isAtSide], isAtSide);
}

void ScrollBars::addBar(Bar& bar, bool isAtSide) {
    const Style& style = params_.style;
    const Rect& borders = params_.borders;
    bar.rect = isAtSide ? Rect{borders.right() + style.width / 2 + style.offset.x, borders.y, style.width,
                               borders.height}
                        : Rect{borders.x, borders.bottom() + style.width / 2 + style.offset.y, borders.width,
                               style.width};
    if (const auto& background = isAtSide ? style.sideBar : style.bottomBar) {
        const Size size = getImageSize(background->image);
        const Point corner = isAtSide ? Point{borders.right() + size.width / 2, borders.y}
                                      : Point{borders.x, borders.bottom() + size.height / 2};
        bar.rect = {corner.x + background->offset.x, corner.y + background->offset.y, size.width,
                    size.height};
        bar.background = &add<Image>(background->image);
    } else if (style.barColor) {
        bar.background = &add<Rectangle>({.size = {bar.rect.width, bar.rect.height},
                                          .cornerRadius = style.width / 2,
                                          .fill = *style.barColor});
    }
    if (bar.background) bar.background->moveTo(bar.rect.center());

    bar.slider = &add<Group>();
    bar.slider->onTouch = [this, &bar, isAtSide](const Touch& touch) { return handle(bar, isAtSide, touch); };
    if (style.arrow.image.empty()) return;
    auto& arrow = bar.slider->add<Image>(style.arrow);
    if (!isAtSide) arrow.rotation += 90;
}

void ScrollBars::update(const Rect& map) {
    const Rect& borders = params_.borders;
    const Point offset = borders.center() - map.center();
    const bool hasMoved = bars_[0].sliderShape;  // false in the first update, when the bars are new
    setSlider(bars_[0], false, borders.width / map.width, offset.x / map.width);
    setSlider(bars_[1], true, borders.height / map.height, offset.y / map.height);
    if (hasMoved) fadeInThenOut();
}

void ScrollBars::setSlider(Bar& bar, bool isAtSide, double visibleFraction, double offsetFraction) {
    const double barLength = isAtSide ? bar.rect.height : bar.rect.width;
    bar.visibleFraction = std::min(visibleFraction, 1.0);
    bar.slider->moveTo(bar.rect.center() + (isAtSide ? Point{0, offsetFraction * barLength}
                                                     : Point{offsetFraction * barLength, 0}));
    if (bar.sliderLength == bar.visibleFraction * barLength) return;
    bar.sliderLength = bar.visibleFraction * barLength;
    const double width = params_.style.width;
    if (bar.sliderShape) bar.sliderShape->remove();
    bar.sliderShape = &bar.slider->insert(
        std::make_unique<Rectangle>(Rectangle::Params{
            .size = isAtSide ? Size{width, bar.sliderLength} : Size{bar.sliderLength, width},
            .cornerRadius = width / 2,
            .fill = params_.style.sliderColor}),
        0);
}

bool ScrollBars::handle(Bar& bar, bool isAtSide, const Touch& touch) {
    if (!params_.isControlled()) return false;
    const double fingerPosition = along(touch.position, isAtSide);
    if (touch.phase == Touch::Phase::kBegan) {
        Touches::setFocus(touch.id, *bar.slider);
        bar.touchId = touch.id;
    } else if (touch.id != bar.touchId) {
        return false;
    } else if (touch.phase == Touch::Phase::kMoved) {
        const double distance = (bar.fingerPosition - fingerPosition) / bar.visibleFraction;
        params_.onDrag(isAtSide ? Point{0, distance} : Point{distance, 0});
    }
    bar.fingerPosition = fingerPosition;
    if (touch.isOver()) bar.touchId = 0;
    return true;
}

void ScrollBars::hide() {
    for (const Bar& bar : bars_) {
        if (bar.background) bar.background->visible = false;
        bar.slider->visible = false;
    }
}

void ScrollBars::show() {
    for (const Bar& bar : bars_) {
        if (bar.background && params_.style.showRestoresBackgrounds) bar.background->visible = true;
        bar.slider->visible = true;
    }
}

void ScrollBars::fadeInThenOut() {
    if (!params_.style.fade) return;
    if (std::exchange(isFadedOut_, false))
        fading_ = Tween::to(*this, {.alpha = 1, .time = kFadeInTime, .completesOnCancelAll = true});
    fadeOutTimer_ = ServiceTimer(
        {.duration = kFadeOutDelay, .onTick = [this] {
             isFadedOut_ = true;
             fading_ = Tween::to(*this, {.alpha = 0, .time = kFadeOutTime, .completesOnCancelAll = true});
         }});
}
