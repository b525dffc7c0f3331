#include "zblibrary/widgets/LoadingBar.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "platform/Mask.h"
#include "platform/Screen.h"

LoadingBar::LoadingBar(Params params) : params_(std::move(params)) {
    const Rect& screen = Screen::geometry().visible;
    moveTo(params_.position.value_or(Point{screen.center().x, screen.y}));
    if (params_.backgroundImage) add<Image>(*params_.backgroundImage);
    Group& masked = add<Group>();
    if (!params_.mask.empty()) masked.mask = Mask::load(params_.mask);
    Group& fills = masked.add<Group>();
    fills.moveTo(params_.fillOffset);
    for (const Fill& fill : params_.fillImages) addFill(fills, fill);
    if (params_.foregroundImage) add<Image>(*params_.foregroundImage);
    setValue(params_.initialValue);
}

void LoadingBar::addFill(Group& fills, const Fill& fill) {
    Node& image = fills.insert(fill.newImage ? fill.newImage() : std::make_unique<Image>(fill.image));
    image.anchor = params_.fillAnchor;
    const Size size{image.width(), image.height()};
    const Insets& insets = fill.insets;
    FillTransform empty{{-insets.left, -insets.top}, fill.maxScale};
    FillTransform full{{insets.right, insets.bottom}, fill.maxScale};
    const auto applyOrientation = [&](double Point::*axis, double length) {
        const double direction = params_.orientation.*axis;
        if (direction == 0) return;
        empty.position.*axis -= std::copysign(length, direction);
        (direction > 0 ? empty : full).scale.*axis = fill.minScale.*axis;
    };
    applyOrientation(&Point::x, size.width);
    applyOrientation(&Point::y, size.height);
    pieces_.push_back({&image, empty, full, fill.animation, fill.animate, fill.speed * params_.speed, {}});
}

void LoadingBar::setValue(double value, bool animated, Callback<void()> onComplete) {
    const double range = params_.maxValue - params_.minValue;
    if (range == 0) {
        value_ = 0;
        return setPercent(0, false, std::move(onComplete));
    }
    value_ = value;
    setPercent(std::max(0.0, (value - params_.minValue) / range), animated, std::move(onComplete));
}

void LoadingBar::setPercent(double fraction, bool animated, Callback<void()> onComplete) {
    percent_ = fraction;
    if (pieces_.empty()) return completionGuard_.runOrDefer(std::move(onComplete));
    std::vector<Tween> oldTweens;
    for (Piece& piece : pieces_) oldTweens.push_back(std::exchange(piece.tween, {}));
    const auto onArrived = [self = WeakRef<LoadingBar>(this),
                            remaining = std::make_shared<size_t>(pieces_.size()),
                            onComplete = std::move(onComplete)] {
        if (--*remaining == 0 && self) self->completionGuard_.runOrDefer(onComplete);
    };
    for (Piece& piece : pieces_) show(piece, fraction, animated, onArrived);
    // Cancel the old tweens last, because this calls the `onComplete` of the previous `setValue`. If that
    // callback sets a newer value, `fraction` must not replace it.
    for (Tween& tween : oldTweens) tween.cancel();
}

void LoadingBar::show(Piece& piece, double fraction, bool animated, Callback<void()> onArrived) {
    if (piece.animate) return piece.animate(*this, *piece.image, fraction, animated, std::move(onArrived));
    const auto between = [fraction](Point from, Point to) { return from + (to - from) * fraction; };
    const Point position = between(piece.empty.position, piece.full.position);
    const Point scale = between(piece.empty.scale, piece.full.scale);
    const bool moves = piece.animation == Animation::kMove;
    Node& image = *piece.image;
    if (!animated) {
        if (moves) {
            image.moveTo(position);
        } else {
            image.xScale = scale.x;
            image.yScale = scale.y;
        }
        return onArrived();
    }

    const Rect natural = image.box();
    const Point delta =
        moves ? position - image.position()
              : Point{natural.width * (scale.x - image.xScale), natural.height * (scale.y - image.yScale)};
    Tween::Params tweenParams{.time = piece.speed > 0 ? std::hypot(delta.x, delta.y) / piece.speed : 0,
                              .easing = params_.transition,
                              .completesOnCancelAll = true,
                              .onStop = std::move(onArrived)};
    (moves ? tweenParams.x : tweenParams.xScale) = moves ? position.x : scale.x;
    (moves ? tweenParams.y : tweenParams.yScale) = moves ? position.y : scale.y;
    piece.tween = Tween::to(image, std::move(tweenParams));
}

void LoadingBar::stop() {
    for (Piece& piece : pieces_) piece.tween = {};
}

void LoadingBar::pause() {
    for (Piece& piece : pieces_) piece.tween.pause();
}

void LoadingBar::resume() {
    for (Piece& piece : pieces_) piece.tween.resume();
}
