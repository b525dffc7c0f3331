// Ready-made movements. They belong to whoever starts them; one under a name takes the place of the one
// before.
#pragma once

#include <optional>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Tween.h"
#include "zblibrary/motion/Tasks.h"

namespace UtilsTransitions {

using Tweens = Tasks<Tween>;

// To a size beyond its own, and back.
struct Pop {
    double timeIn = 300;  // ms
    double timeOut = 300;
    double xScaleMax = 1.2;
    double yScaleMax = 1.2;
    double xScale = 1;  // -1 for what looks the other way; the largest is then -1.2
    double yScale = 1;
    Callback<void()> onComplete;
};
void pop(Tweens& owner, Node& node, std::string_view name, Pop pop);

// `loops` as in Tween: 0 is one pass, and every other pass runs back.
struct ScaleLoop {
    double time = 0;
    double xScale = 1;
    double yScale = 1;
    int loops = 0;
    Callback<void()> onComplete;
};
void scaleLoop(Tweens& owner, Node& node, std::string_view name, ScaleLoop loop);

struct FadeLoop {
    double time = 0;
    std::optional<double> initialAlpha;  // left out: from the alpha that it has
    double finalAlpha = 1;
    int loops = 0;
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

// Each pass turns on from the same angle.
struct RotationLoop {
    double time = 0;
    double rotation = 360;
    int loops = 0;
    Callback<void()> onComplete;
};
void rotationLoop(Tweens& owner, Node& node, std::string_view name, RotationLoop loop);

// To random places around `rest`, and back there at last.
struct ShakeLoop {
    Point rest;
    double speed = 1;      // units a millisecond
    double intensity = 1;  // units away from rest, at most, across and down
    int loops = 0;         // moves, or Tween::kForever
    Callback<void()> onComplete;
};
void shakeLoop(Tweens& owner, Node& node, std::string_view name, ShakeLoop shake);

// For ever, gently, there and back in `time` ms each way.
Tween::Params swaying(Tween::Params params, double time);

// Milliseconds; 0 for a speed that isn't above 0.
double getTransitionTimeForSpeed(const Node& node, double speed, Point target);
// Of a fade, in spite of its name: `speed` is alpha a millisecond.
double getTransitionTimeForScaleSpeed(const Node& node, double speed, double alpha);

}  // namespace UtilsTransitions
