#include "game/Widgets/Pickups.h"

#include <algorithm>
#include <cmath>

#include "game/Configs/Collectibles.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Shape.h"
#include "platform/TouchArea.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/style/Image.h"
#include "zblibrary/widgets/StyledText.h"

namespace {

constexpr double kTouchMargin = 4;
constexpr double kMaxTouchSize = 44;  // units; larger pickups can only be tapped near their center

constexpr double kFirstScale = 0.3, kLargestScale = 1.2;
constexpr double kRiseTime = 300, kFallTime = 600;  // ms
constexpr double kScatter = 40;             // largest random offset from the center of the cell, in units
constexpr double kMaxFlightDistance = 100;  // largest distance of the jump to the left or right, in units
constexpr double kMinRise = 25, kMaxRise = 50;
// In ms. The pickups of a `spawn` call start one after the other, with `kStartInterval` between them. If
// there are many, the interval is shorter, so that the last one starts before `kMaxStartDelay` has passed.
constexpr double kStartInterval = 100, kMaxStartDelay = 1000;
constexpr double kCollectDelayVariation = 1500;

constexpr double kRelicSize = 58;  // length of the longer side, in units
constexpr double kRaySize = 0.85, kRayTurnTime = 9000;
constexpr Color kRayColor{1, 0.9f, 0.6f, 1};
constexpr Point kSparks[] = {{-23, -17}, {25, -6}, {-10, 24}};
constexpr double kSparkTime = 450;
constexpr double kNameY = 44;
constexpr Color kNamePlateColor{0.1f, 0.04f, 0.1f, 0.65f};

ImageParams imageOf(const PickupItem& item) {
    if (!item.relicFrame.empty()) return {.image = Sheets::relicImageSheet, .frame = item.relicFrame};
    return {.image = Sheets::spritesImageSheet, .frame = std::string(kCollectibles[item.type].imageName)};
}

}  // namespace

Collectible::Collectible(const PickupItem& pickupItem) : item(pickupItem) {
    auto& image = add<Image>(imageOf(item));
    if (!item.relicFrame.empty()) {
        image.scaleTo(kRelicSize / std::max(image.width(), image.height()));
        addLight();
        addName();
    }
    const double width = std::min(image.width() + 2 * kTouchMargin, kMaxTouchSize);
    const double height = std::min(image.height() + 2 * kTouchMargin, kMaxTouchSize);
    touchArea_ = {-width / 2, -height / 2, width, height};
    add<TouchArea>(touchArea_);
    visible = false;
}

// Adds rotating rays behind a relic, and sparks in front of it.
void Collectible::addLight() {
    auto& rays =
        insert(std::make_unique<Image>(ImageParams{.image = Sheets::rewardImageSheet, .frame = "rays"}), 0);
    rays.tint = kRayColor;
    rays.scaleTo(kRaySize);
    Tween::to(rays, {.rotation = 360, .time = kRayTurnTime, .loops = Tween::kForever}).detach();
    for (size_t i = 0; i < std::size(kSparks); ++i) {
        auto& spark = add<Image>({.image = Sheets::spritesImageSheet, .frame = "artifact_spark"});
        spark.moveTo(kSparks[i]);
        spark.scaleTo(0.001);
        Tween::to(spark, {.xScale = 1.2,
                          .yScale = 1.2,
                          .time = kSparkTime,
                          .delay = static_cast<double>(i) * kSparkTime * 2 / std::size(kSparks),
                          .easing = Easing::inOutSine,
                          .loops = Tween::kForever,
                          .bounce = true})
            .detach();
    }
}

void Collectible::addName() {
    auto& words = add<StyledText>(
        {.style = GeneralStylesheet::text::RelicName, .label = item.relicName, .position = {0, kNameY}});
    auto& plate =
        insert(std::make_unique<Rectangle>(Rectangle::Params{
                   .size = {words.box().width + 16, 20}, .cornerRadius = 10, .fill = kNamePlateColor}),
               1);
    plate.moveTo({0, kNameY});
}

void Collectible::launch(double delay, double landingX, double rise, Callback<void()> onLanded) {
    const double deltaX = landingX - x, floorY = y;
    scaleTo(kFirstScale);
    verticalTween_ = Tween::to(
        *this,
        {.y = floorY - rise,
         .time = kRiseTime,
         .delay = delay,
         .easing = Easing::outQuad,
         .onStart =
             [this] {
                 visible = true;
                 scaleTween_ = Tween::to(
                     *this, {.xScale = kLargestScale,
                             .yScale = kLargestScale,
                             .time = 100,
                             .easing = Easing::inQuad,
                             .onComplete = [this] {
                                 scaleTween_ = Tween::to(
                                     *this,
                                     {.xScale = 1, .yScale = 1, .time = 20, .easing = Easing::outQuad});
                             }});
             },
         .onComplete =
             [this, floorY, onLanded = std::move(onLanded)] {
                 verticalTween_ = Tween::to(
                     *this,
                     {.y = floorY, .time = kFallTime, .easing = Easing::outBounce, .onComplete = onLanded});
             }});
    // The horizontal speed is constant while the pickup rises, falls and bounces.
    horizontalTween_ = Tween::to(*this, {.x = x + deltaX, .time = kRiseTime + kFallTime, .delay = delay});
}

void Pickups::spawn(const PickupItem& item, int amount, Point position) {
    if (amount <= 0) return;
    std::erase_if(pickups_, [](const auto& pickup) { return !pickup; });
    const double interval = std::min(kStartInterval, kMaxStartDelay / amount);
    for (int i = 0; i < amount; ++i) {
        const double offsetX = randomBetween(-kScatter, kScatter);
        const double flightX = std::copysign(randomBetween(0, kMaxFlightDistance), offsetX);
        auto& pickup = params_.layer.add<Collectible>(item);
        pickups_.emplace_back(pickup);
        pickup.moveTo(position + Point{offsetX, randomBetween(-kScatter, kScatter)});
        const double rise = randomBetween(kMinRise, kMaxRise);
        pickup.launch(i * interval, pickup.x + flightX, rise, [this, &pickup] {
            pickup.onTouch = [this, &pickup](const Touch& touch) {
                if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, pickup);
                if (touch.phase == Touch::Phase::kEnded) collect(pickup, true);
                return true;
            };
        });
        pickup.autoCollectTimer_ =
            Timer({.duration = params_.autoCollectDelay + randomBetween(0, kCollectDelayVariation),
                   .onTick = [this, &pickup] { collect(pickup, true); }});
    }
    playOnceInAFrame(kBGMSpawnItem);
}

void Pickups::collectAll() {
    const auto all = std::exchange(pickups_, {});
    for (auto pickup = all.rbegin(); pickup != all.rend(); ++pickup)
        if (*pickup) collect(**pickup, false);
}

void Pickups::collect(Collectible& pickup, bool animated) {
    if (std::exchange(pickup.isCollected_, true)) return;
    pickup.visible = true;
    for (Tween* tween : {&pickup.horizontalTween_, &pickup.verticalTween_, &pickup.scaleTween_}) *tween = {};
    onCollected.emit(pickup, animated);
}
