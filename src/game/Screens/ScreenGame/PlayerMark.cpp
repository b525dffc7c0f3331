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

constexpr double kLowest = -35, kHighest = -45;
constexpr double kBobTime = 1500;  // ms
constexpr double kSpeed = 0.2;     // units a ms
constexpr double kShortestFlight = 500, kLongestFlight = 800;
constexpr double kLean = 11;        // degrees, into the flight
constexpr double kSwings = 2.5;     // until the basket hangs still
constexpr double kSwingTime = 2.4;  // times that of the flight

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

// The shadow is largest when the balloon is lowest.
void PlayerMark::bob() {
    const Easing::Curve halfWay = ZBEasing::phaseFracEasing(ZBEasing::loopEasing(Easing::inOutSine), 0.25);
    image_.y = kHighest;
    shadow_.scaleTo(0.9);
    bobbing_ =
        Tween::to(image_, {.y = kLowest, .time = kBobTime, .easing = halfWay, .loops = Tween::kForever});
    breathing_ = Tween::to(
        shadow_, {.xScale = 1, .yScale = 1, .time = kBobTime, .easing = halfWay, .loops = Tween::kForever});
}

void PlayerMark::flyTo(Point position, Callback<void()> onArrived) {
    const double distance = std::hypot(position.x - x, position.y - y);
    const double time = std::clamp(distance / kSpeed, kShortestFlight, kLongestFlight);
    flight_ = Tween::to(*this, {.x = position.x,
                                .y = position.y,
                                .time = time,
                                .easing = Easing::outBack,
                                .onComplete = std::move(onArrived)});
    const double lean = distance > 0 ? kLean * (position.x - x) / distance : 0;
    sway_ = Tween({.time = kSwingTime * time, .onStep = [this, lean](double done) {
                       const double swing = std::sin(kSwings * 2 * std::numbers::pi * done);
                       image_.rotation = lean * swing * (1 - done) * (1 - done);
                   }});
}
