#include "game/Screens/ScreenGame2/CellView.h"

#include <fmt/format.h>

#include <cmath>

#include "game/Screens/ScreenGame2/EnemyView.h"
#include "game/Screens/ScreenGame2/RelicSparkle.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr double kFadeTime = 500;  // ms in which the fog of a cell changes
// Each covered cell has a cloud of random size. Neighbouring clouds overlap.
constexpr double kMinFogScale = 1.2, kMaxFogScale = 1.45;
constexpr double kMaxFogOffset = 5;
// Factors for the clouds of cells that are surrounded by covered cells.
constexpr double kDeepFogScaleFactor = 1.3, kDeepFogOffsetFactor = 2.4;
constexpr double kLockAppearTime = 200;
constexpr double kLockAlpha = 0.3;
constexpr double kBounceDepth = 3;
constexpr double kBounceTime = 50;
constexpr double kHeavyCracksHealth = 0.5;  // show heavy cracks at this fraction of the hit points or less
constexpr double kLightCracksHealth = 0.9;
constexpr Color kBlastTint{1, 0, 0, 1};
constexpr Color kBlastSilhouetteTint{0.5f, 0, 0, 1};
constexpr Color kSilhouetteTint{0.3f, 0.3f, 0.3f, 1};  // for an enemy that isn't fully visible yet

ImageParams frame(std::string_view name) {
    return {.image = ScreenGame2Stylesheet::blockImageSheet, .frame = std::string(name)};
}

// Returns a brightness that changes gradually from cell to cell, so that the fog shows no squares.
float fogBrightness(CellCoord coord) {
    const double col = coord.col, row = coord.row;
    return static_cast<float>(0.87 + 0.13 * std::sin(0.55 * col + 1.3 * std::sin(0.7 * row)) *
                                         std::sin(0.6 * row + 0.2 * col));
}

double fogAlpha(const ExplorationCell& cell) {
    if (cell.fog == FogState::kCovered) return 1;
    if (cell.isLocked()) return 0.5;
    return cell.isEnemy() || cell.fog == FogState::kRevealed ? 0 : 0.5;
}

Tween dip(Node& node) {
    node.y = kBlockOffsetY;
    return Tween::to(node, {.y = kBlockOffsetY + kBounceDepth,
                            .time = kBounceTime,
                            .easing = Easing::outQuart,
                            .loops = 1,
                            .bounce = true});
}

}  // namespace

CellView::CellView(const ExplorationCell& cell, Point position, const Layers& layers, Color wallTint)
    : cell_(cell), layers_(layers) {
    moveTo(position);
    name = fmt::format("{},{}", cell.coord.col, cell.coord.row);
    if (cell.isEnemy()) {
        block_ = enemy_ = &layers.enemies.add<EnemyView>(*cell.block, position);
    } else if (cell.block) {
        block_ = &add<Image>(frame(cell.block->imageName));
        block_->y = kBlockOffsetY;
        const BlockType type = cell.state.blockType;
        if (type == kBlock2TypeWallMine || type == kBlock2TypeWallRuin) tint_ = wallTint;
    }
    if (block_) block_->visible = false;
    fog_ = &layers.fog.add<Image>(frame("fog"));
    fogOffset_ = {randomBetween(-kMaxFogOffset, kMaxFogOffset), randomBetween(-kMaxFogOffset, kMaxFogOffset)};
    fogScale_ = randomBetween(kMinFogScale, kMaxFogScale);
    if (randomBetween(0, 1) < 0.5) fog_->xScale = -1;
    const float brightness = fogBrightness(cell.coord);
    fog_->tint = {brightness, brightness, brightness, 1};
    if (cell.state.currentHP) showCracks();
}

void CellView::updateFog(bool isInDeepFog, bool animated) {
    const bool isSeen = cell_.fog != FogState::kCovered;
    if (block_) block_->visible = isSeen;
    if (cracks_) cracks_->visible = isSeen;
    setInBlastArea(false);

    // When the cell becomes visible, its cloud fades and shrinks to the size of the cell.
    const double size = isSeen ? 1 : isInDeepFog ? kDeepFogScaleFactor * fogScale_ : fogScale_;
    const Point center = position() + fogOffset_ * (isSeen ? 0 : isInDeepFog ? kDeepFogOffsetFactor : 1);
    fading_ = Tween::to(*fog_, {.x = center.x,
                                .y = center.y,
                                .xScale = std::copysign(size, fog_->xScale),
                                .yScale = size,
                                .alpha = fogAlpha(cell_),
                                .time = animated ? kFadeTime : 0,
                                .easing = Easing::outSine});

    const bool isLocked = cell_.isLocked() && isSeen;
    if (isLocked && !lock_) {
        lock_ = &layers_.locks.add<Image>(frame("blocked"));
        lock_->moveTo(position());
        lock_->alpha = kLockAlpha;
        if (animated)
            Tween::from(*lock_, {.xScale = 0.001, .yScale = 0.001, .time = kLockAppearTime}).detach();
    } else if (!isLocked && lock_) {
        std::exchange(lock_, nullptr)->remove();
    }
}

void CellView::showCracks() {
    if (enemy_ || cell_.healthFraction() > kLightCracksHealth) return;
    const std::string_view frameName = cell_.healthFraction() <= kHeavyCracksHealth ? "damage2" : "damage1";
    if (frameName == crackName_) return;
    crackName_ = frameName;
    if (cracks_) cracks_->remove();
    cracks_ = &insert(std::make_unique<Image>(frame(frameName)), 1);  // in front of the block
    cracks_->y = kBlockOffsetY;
    cracks_->visible = block_->visible;
}

void CellView::sparkle() {
    sparkle_ = &layers_.sparkles.add<RelicSparkle>();
    sparkle_->moveTo(position());
}

void CellView::setInBlastArea(bool isInBlastArea) {
    if (!block_) return;
    const bool isSilhouette = enemy_ && cell_.fog != FogState::kRevealed;
    block_->tint = isInBlastArea ? (isSilhouette ? kBlastSilhouetteTint : kBlastTint)
                                 : (isSilhouette ? kSilhouetteTint : tint_);
}

void CellView::bounce() {
    bouncing_ = dip(*block_);
    if (cracks_) crackBouncing_ = dip(*cracks_);
}

void CellView::removeBlock() {
    clear();
    if (enemy_) enemy_->playDeath();
    if (sparkle_) std::exchange(sparkle_, nullptr)->remove();
    block_ = enemy_ = nullptr;
    cracks_ = nullptr;
}
