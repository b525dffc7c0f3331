// Ready-made animations of nodes. `owner` is the list that stores the running tweens. A new animation
// replaces the one with the same name in this list.
#pragma once

#include <optional>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

namespace UtilsTransitions {

using Tweens = Tasks<Tween>;

// Enlarges a node, then changes it to its final scale.
struct Pop {
    double timeIn = 300;  // ms
    double timeOut = 300;
    double xScaleMax = 1.2;
    double yScaleMax = 1.2;
    double xScale = 1;  // final scale; to pop a mirrored node, set it to -1 and xScaleMax to -1.2
    double yScale = 1;
    Callback<void()> onComplete;
};
void pop(Tweens& owner, Node& node, std::string_view name, Pop pop);

// Scales a node to the given scale, then back to its old scale, and so on.
struct ScaleLoop {
    double time = 0;
    double xScale = 1;
    double yScale = 1;
    int loops = 0;  // 0: scales the node once; 1: once and back; Tween::kForever: endless
    Callback<void()> onComplete;
};
void scaleLoop(Tweens& owner, Node& node, std::string_view name, ScaleLoop loop);

// Fades a node to `finalAlpha`, then back, and so on.
struct FadeLoop {
    double time = 0;
    std::optional<double> initialAlpha;  // default: current alpha
    double finalAlpha = 1;
    int loops = 0;  // 0: fades once; 1: once and back; Tween::kForever: endless
    Callback<void()> onComplete;
};
void fadeLoop(Tweens& owner, Node& node, std::string_view name, FadeLoop loop);

struct FadeInAndOut {
    double timeIn = 0;
    double alphaIn = 1;
    double timeOut = 0;
    double alphaOut = 0;
    Callback<void()> onComplete;
};
void fadeInAndOut(Tweens& owner, Node& node, std::string_view name, FadeInAndOut fade);

struct ScaleAndFade {
    double time = 0;
    double xScale = 1;
    double yScale = 1;
    double alpha = 0;
    Callback<void()> onComplete;
};
void scaleAndFade(Tweens& owner, Node& node, std::string_view name, ScaleAndFade change);

// Rotates a node to `rotation` degrees. Each repetition starts at the original angle again.
struct RotationLoop {
    double time = 0;
    double rotation = 360;
    int loops = 0;
    Callback<void()> onComplete;
};
void rotationLoop(Tweens& owner, Node& node, std::string_view name, RotationLoop loop);

// Moves a node to random positions around `rest`, and finally to `rest`.
struct ShakeLoop {
    Point rest;
    double speed = 1;      // units per ms
    double intensity = 1;  // maximum distance from `rest` in x and in y
    int loops = 0;         // number of moves, or Tween::kForever
    Callback<void()> onComplete;
};
void shakeLoop(Tweens& owner, Node& node, std::string_view name, ShakeLoop shake);

// Returns `params` as an endless, smooth animation back and forth. Each direction takes `time` ms.
Tween::Params swaying(Tween::Params params, double time);

// Returns the time in ms that the node needs to reach `target`, or 0 if `speed` isn't positive. `speed` is in
// units per ms.
double getTransitionTimeForSpeed(const Node& node, double speed, Point target);
// Despite its name, returns the time of a fade. `speed` is the change of alpha per ms.
double getTransitionTimeForScaleSpeed(const Node& node, double speed, double alpha);

}  // namespace UtilsTransitions
