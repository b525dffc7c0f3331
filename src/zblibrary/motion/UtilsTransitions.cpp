#include "zblibrary/motion/UtilsTransitions.h"

#include <cmath>
#include <string>
#include <utility>

#include "zblibrary/core/Random.h"

namespace UtilsTransitions {

namespace {

// Runs `first`, then `second` under the same name. If `first` is cancelled, `second` doesn't start.
void chain(Tweens& owner, Node& node, std::string_view name, Tween::Params first, Tween::Params second) {
    first.onComplete = [&owner, &node, name = std::string(name), second = std::move(second)] {
        owner.start(name, Tween::to(node, second));
    };
    owner.start(name, Tween::to(node, std::move(first)));
}

}  // namespace

void pop(Tweens& owner, Node& node, std::string_view name, Pop pop) {
    chain(owner, node, name,
          {.xScale = pop.xScaleMax, .yScale = pop.yScaleMax, .time = pop.timeIn, .easing = Easing::inQuad},
          {.xScale = pop.xScale,
           .yScale = pop.yScale,
           .time = pop.timeOut,
           .easing = Easing::outQuad,
           .onComplete = std::move(pop.onComplete)});
}

void scaleLoop(Tweens& owner, Node& node, std::string_view name, ScaleLoop loop) {
    owner.start(name, Tween::to(node, {.xScale = loop.xScale,
                                       .yScale = loop.yScale,
                                       .time = loop.time,
                                       .loops = loop.loops,
                                       .bounce = true,
                                       .onComplete = std::move(loop.onComplete)}));
}

void fadeLoop(Tweens& owner, Node& node, std::string_view name, FadeLoop loop) {
    node.alpha = loop.initialAlpha.value_or(node.alpha);
    owner.start(name, Tween::to(node, {.alpha = loop.finalAlpha,
                                       .time = loop.time,
                                       .loops = loop.loops,
                                       .bounce = true,
                                       .onComplete = std::move(loop.onComplete)}));
}

void fadeInAndOut(Tweens& owner, Node& node, std::string_view name, FadeInAndOut fade) {
    chain(owner, node, name, {.alpha = fade.alphaIn, .time = fade.timeIn},
          {.alpha = fade.alphaOut, .time = fade.timeOut, .onComplete = std::move(fade.onComplete)});
}

void scaleAndFade(Tweens& owner, Node& node, std::string_view name, ScaleAndFade change) {
    owner.start(name, Tween::to(node, {.xScale = change.xScale,
                                       .yScale = change.yScale,
                                       .alpha = change.alpha,
                                       .time = change.time,
                                       .onComplete = std::move(change.onComplete)}));
}

void rotationLoop(Tweens& owner, Node& node, std::string_view name, RotationLoop loop) {
    owner.start(name, Tween::to(node, {.rotation = loop.rotation,
                                       .time = loop.time,
                                       .loops = loop.loops,
                                       .onComplete = std::move(loop.onComplete)}));
}

void shakeLoop(Tweens& owner, Node& node, std::string_view name, ShakeLoop shake) {
    if (shake.loops == 0) {
        node.moveTo(shake.rest);
        shake.onComplete();
        return;
    }
    const auto randomOffset = [&] { return randomBetween(-shake.intensity, shake.intensity); };
    const Point target = shake.rest + Point{randomOffset(), randomOffset()};
    const double time = getTransitionTimeForSpeed(node, shake.speed, target);
    if (shake.loops > 0) --shake.loops;
    owner.start(
        name,
        Tween::to(node, {.x = target.x,
                         .y = target.y,
                         .time = time,
                         .onComplete = [&owner, &node, name = std::string(name), shake = std::move(shake)] {
                             shakeLoop(owner, node, name, shake);
                         }}));
}

Tween::Params swaying(Tween::Params params, double time) {
    params.time = time;
    params.easing = Easing::inOutQuad;
    params.loops = Tween::kForever;
    params.bounce = true;
    return params;
}

double getTransitionTimeForSpeed(const Node& node, double speed, Point target) {
    return speed > 0 ? std::hypot(target.x - node.x, target.y - node.y) / speed : 0;
}

double getTransitionTimeForScaleSpeed(const Node& node, double speed, double alpha) {
    return speed > 0 ? std::abs(alpha - node.alpha) / speed : 0;
}

}  // namespace UtilsTransitions
