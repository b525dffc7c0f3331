#include "game/Widgets/Pickups.h"

#include <algorithm>
#include <cmath>

#include "game/Configs/Collectibles.h"
#include "game/Configs/ZBAudioConfig.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "platform/Shape.h"
#include "zblibrary/effects/Chance.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kTouchMargin = 4;

constexpr double kFirstScale = 0.3, kLargestScale = 1.2;
constexpr double kRiseTime = 300, kFallTime = 600;  // ms
constexpr double kScatter = 40;                     // from the middle of the cell, either way
constexpr double kWidestFling = 100;                // units that a pickup flies on, outwards
constexpr double kLowestRise = 25, kHighestRise = 50;
constexpr double kGap = 100, kLastStart = 1000;  // ms from one to the next, and for all of them
constexpr double kRestVariation = 1500;

ImageParams imageOf(const PickupItem& item) {
    if (!item.relic.empty()) return {.image = Sheets::relicImageSheet, .frame = item.relic};
    return {.image = Sheets::spritesImageSheet, .frame = std::string(kCollectibles[item.type].imageName)};
}

}  // namespace

Collectible::Collectible(const PickupItem& what) : item(what) {
    const auto& image = add<Image>(imageOf(item));
    auto& touchArea = add<Rectangle>(
        {.size = {image.width() + 2 * kTouchMargin, image.height() + 2 * kTouchMargin}, .fill = Color{}});
    touchArea.visible = false;
    touchArea.takesTouchesUnseen = true;
    visible = false;
}

void Collectible::popUp(double delay, double landingX, double rise, std::function<void()> onLanded) {
    const double way = landingX - x, floor = y;
    scaleTo(kFirstScale);
    upAndDown_ = Tween::to(
        *this,
        {.y = floor - rise,
         .time = kRiseTime,
         .delay = delay,
         .easing = Easing::outQuad,
         .onStart =
             [this] {
                 visible = true;
                 growing_ = Tween::to(
                     *this, {.xScale = kLargestScale,
                             .yScale = kLargestScale,
                             .time = 100,
                             .easing = Easing::inQuad,
                             .onComplete = [this] {
                                 growing_ = Tween::to(
                                     *this,
                                     {.xScale = 1, .yScale = 1, .time = 20, .easing = Easing::outQuad});
                             }});
             },
         .onComplete =
             [this, floor, onLanded = std::move(onLanded)] {
                 upAndDown_ = Tween::to(
                     *this,
                     {.y = floor, .time = kFallTime, .easing = Easing::outBounce, .onComplete = onLanded});
             }});
    // A third of the way while it rises, the rest while it falls and bounces: one even pace.
    across_ = Tween::to(*this, {.x = x + way, .time = kRiseTime + kFallTime, .delay = delay});
}

void Pickups::spawn(const PickupItem& item, int amount, Point position) {
    if (amount <= 0) return;
    std::erase_if(pickups_, [](const auto& pickup) { return !pickup; });
    const double gap = std::min(kGap, kLastStart / amount);
    for (int i = 0; i < amount; ++i) {
        const double aside = randomBetween(-kScatter, kScatter);
        const double fling = std::copysign(randomBetween(0, kWidestFling), aside);
        auto& pickup = params_.layer.add<Collectible>(item);
        pickups_.emplace_back(pickup);
        pickup.moveTo(position + Point{aside, randomBetween(-kScatter, kScatter)});
        pickup.popUp(i * gap, pickup.x + fling, randomBetween(kLowestRise, kHighestRise), [this, &pickup] {
            pickup.onTouch = [this, &pickup](const Touch& touch) {
                if (touch.phase == Touch::Phase::kBegan) Touches::setFocus(touch.id, pickup);
                if (touch.phase == Touch::Phase::kEnded) collect(pickup, true);
                return true;
            };
        });
        pickup.waiting_ = Timer({.duration = params_.restTime + randomBetween(0, kRestVariation),
                                 .onTick = [this, &pickup] { collect(pickup, true); }});
    }
    ZBAudio::playSound(kBGMSpawnItem);
}

void Pickups::collectAll() {
    const auto all = std::exchange(pickups_, {});
    for (auto pickup = all.rbegin(); pickup != all.rend(); ++pickup)
        if (*pickup) collect(**pickup, false);
}

void Pickups::collect(Collectible& pickup, bool animated) {
    if (std::exchange(pickup.isCollected_, true)) return;
    pickup.visible = true;
    for (Tween* tween : {&pickup.across_, &pickup.upAndDown_, &pickup.growing_}) *tween = {};
    onCollected.tell(pickup, animated);
}
