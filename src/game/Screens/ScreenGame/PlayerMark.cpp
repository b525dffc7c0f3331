#include "game/Screens/ScreenGame/PlayerMark.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "game/Configs/Sheets.h"
#include "game/Configs/UpgradableConfig.h"
#include "platform/Picture.h"
#include "zblibrary/economy/ZBUpgradables.h"
#include "zblibrary/motion/ZBEasing.h"

namespace {

constexpr double kLowestY = -35, kHighestY = -45;
constexpr double kBobTime = 1500;  // ms in which the balloon sinks and rises once
constexpr double kSpeed = 0.2;     // units per ms
constexpr double kMinFlightTime = 500, kMaxFlightTime = 800;
constexpr double kLean = 11;              // degrees; the balloon first leans towards its destination
constexpr double kSwings = 2.5;           // number of swings until the balloon hangs still
constexpr double kSwingTimeFactor = 2.4;  // duration of the swinging, as a multiple of the flight time

}  // namespace

PlayerMark::PlayerMark(Point ground)
    : shadow_(add<Picture>({.image = Sheets::balloonImageSheet, .frame = "balloon_shadow"})),
      image_(add<Picture>({.image = Sheets::balloonImageSheet,
                           .frame = ZBUpgradable(balloonUpgradable()).getLevelInfo()->imageName})) {
    moveTo(ground);
    shadow_.y = 5;
    shadow_.alpha = 0.3;
    bob();
}

void PlayerMark::bob() {
    const Easing::Curve bobEasing = ZBEasing::phaseFracEasing(ZBEasing::loopEasing(Easing::inOutSine), 0.25);
    image_.y = kHighestY;
    shadow_.scaleTo(0.9);
    bobTween_ =
        Tween::to(image_, {.y = kLowestY, .time = kBobTime, .easing = bobEasing, .loops = Tween::kForever});
    shadowTween_ = Tween::to(
        shadow_, {.xScale = 1, .yScale = 1, .time = kBobTime, .easing = bobEasing, .loops = Tween::kForever});
}

void PlayerMark::flyTo(Point position, Callback<void()> onArrived) {
    const double distance = std::hypot(position.x - x, position.y - y);
    const double time = std::clamp(distance / kSpeed, kMinFlightTime, kMaxFlightTime);
    flight_ = Tween::to(*this, {.x = position.x,
                                .y = position.y,
                                .time = time,
                                .easing = Easing::outBack,
                                .onComplete = std::move(onArrived)});
    const double lean = distance > 0 ? kLean * (position.x - x) / distance : 0;
    sway_ = Tween({.time = kSwingTimeFactor * time, .onStep = [this, lean](double progress) {
                       const double swing = std::sin(kSwings * 2 * std::numbers::pi * progress);
                       image_.rotation = lean * swing * (1 - progress) * (1 - progress);
                   }});
}
