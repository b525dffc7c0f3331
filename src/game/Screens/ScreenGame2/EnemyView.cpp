#include "game/Screens/ScreenGame2/EnemyView.h"

#include <fmt/format.h>

#include "game/Screens/ScreenGame2/CellView.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "platform/Sheet.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/motion/ZBEasing.h"
#include "zblibrary/style/Image.h"

namespace {

using namespace ScreenGame2Stylesheet;

constexpr double kFeetAboveFloor = 30;
constexpr double kBreathTime = 800;  // ms for one breath
constexpr double kThin = 0.97, kWide = 1.02;
constexpr double kJumpHeight = 25;
constexpr double kJumpTime = 50, kFallTime = 300;
constexpr double kStrikeTime = 400;
constexpr double kDeathDelay = 70;
constexpr double kBadgeDistance = 20;
constexpr double kCountTime = 100;
constexpr Color kRed{1, 0, 0, 1};

constexpr auto kIdle = "kSequenceIdle";
constexpr auto kAttack = "kSequenceAttack";

Sprite::Params figureOf(const BlockInfo& enemy) {
    const auto sheet = Sheet::load(blockImageSheet);
    const auto makeSequence = [&](const char* sequence, const char* frame) {
        return Sprite::Sequence{.name = sequence,
                                .frames = sheet->numbersOf({fmt::format("{}_{}", enemy.imageName, frame)})};
    };
    return {.image = blockImageSheet,
            .sequences = {makeSequence(kIdle, "idle"), makeSequence(kAttack, "attack")}};
}

}  // namespace

EnemyView::EnemyView(const BlockInfo& enemy, Point position)
    : groundY_(position.y + kBlockOffsetY), figure_(add<Sprite>(figureOf(enemy))) {
    moveTo({position.x, groundY_});
    figure_.anchor = {0.5, 1};
    figure_.y = figure_.height() / 2 - kFeetAboveFloor;
    figure_.xScale = kThin;
    figure_.yScale = kWide;
    // Start at a random phase, so that the enemies of a cave don't breathe in sync.
    const auto breathEasing = ZBEasing::zigZagEasings(Easing::inOutSine, Easing::outCubic);
    breathing_ = Tween::to(figure_, {.xScale = kWide,
                                     .yScale = kThin,
                                     .time = kBreathTime,
                                     .easing = ZBEasing::phaseFracEasing(breathEasing, randomBetween(0, 1)),
                                     .loops = Tween::kForever});
}

void EnemyView::playHurt() {
    figure_.tint = kRed;
    jumping_ = Tween::to(
        *this,
        {.y = groundY_ - kJumpHeight, .time = kJumpTime, .easing = Easing::outCubic, .onComplete = [this] {
             landing_ = Tween::to(
                 *this, {.y = groundY_, .time = kFallTime, .easing = Easing::outBounce, .onComplete = [this] {
                             figure_.tint = {};
                         }});
         }});
}

void EnemyView::playAttack() {
    figure_.setSequence(kAttack);
    attackTimer_ = Timer({.duration = kStrikeTime, .onTick = [this] { figure_.setSequence(kIdle); }});
}

void EnemyView::playDeath() {
    figure_.tint = kRed;
    breathing_ = Tween::to(figure_, {.xScale = 1.25,
                                     .yScale = 0.55,
                                     .alpha = 0,
                                     .time = kFallTime / 2,
                                     .delay = kDeathDelay,
                                     .easing = Easing::inQuad,
                                     .onComplete = [this] { remove(); }});
}

EnemyBadges::EnemyBadges(int life, int attack)
    : life_(addBadge("enemy_health", {-kBadgeDistance, 0}, text::EnemyLifeHolderLabel, life)) {
    addBadge("enemy_attack", {kBadgeDistance, 0}, text::EnemyAttackHolderLabel, attack);
}

UpdatableText& EnemyBadges::addBadge(const std::string& image, Point position, const TextStyle& style,
                                     int value) {
    add<Image>({.image = spritesImageSheet, .frame = image}).moveTo(position);
    return add<UpdatableText>(
        {.style = style, .value = static_cast<double>(value), .position = position + Point{0, -1}});
}

void EnemyBadges::setLife(int life) { life_.setValue(life, {.time = kCountTime}); }
