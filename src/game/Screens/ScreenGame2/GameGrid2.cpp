#include "game/Screens/ScreenGame2/GameGrid2.h"

#include <array>
#include <cmath>
#include <utility>

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/DBInfoManager.h"
#include "game/Screens/ScreenGame2/CellView.h"
#include "game/Screens/ScreenGame2/DigSiteTheme.h"
#include "game/Screens/ScreenGame2/EnemyView.h"
#include "game/Screens/ScreenGame2/HitEffects.h"
#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "game/Widgets/FloatingTexts.h"
#include "platform/Shape.h"

namespace {

using namespace ScreenGame2Stylesheet;

constexpr double kMinZoom = 0.75;
constexpr double kFrontFaceHeight = 30;     // how far a block reaches into the row below
constexpr double kEnemyHeadHeight = 20;     // how far an enemy reaches into the row above
constexpr double kAutoCollectDelay = 2500;  // ms; shortest time until pickups are collected automatically
constexpr double kBadgeOffsetY = 20;        // from the middle of an enemy's cell down to its badges
constexpr Point kPickHitOffset{-10, -8};    // from the middle of a block to the spark of a hit
constexpr double kHintTime = 5000;
constexpr double kRingScale = 20, kMarkHeight = 15;
constexpr double kShakeTime = 220;
// Smoke at the head, chest and feet of a giant enemy.
constexpr std::array<Point, 3> kGiantCloudOffsets{{{2, -44}, {-20, -12}, {18, 14}}};
constexpr double kCloudInterval = 80;
constexpr double kBreakShake = 1.5, kCriticalShake = 4;  // units by which the map shakes

GridSize sizeOf(const GridConfiguration& site) {
    return {.columns = site.columns(), .rows = site.rows(), .blockSize = site.blockSize};
}

const char* floorOf(const GridConfiguration& site) {
    return site.isMine() ? Sheets::mineImageSheet : "assets/Background/BackgroundRuin-sheet.png";
}

}  // namespace

GameGrid2::GameGrid2(Params params)
    : CellMap(sizeOf(params.site.configuration()), kMinZoom, 1),
      site_(params.site),
      field_(&map().add<Grid<CellView>>(sizeOf(site_.configuration()))),
      top_(&addLayers()),
      pickups_({.layer = *top_, .autoCollectDelay = kAutoCollectDelay}) {
    for (const ExplorationCell& cell : site_.cells()) {
        updateFog(cell.coord, false);
        if (cell.fog == FogState::kRevealed) reveal(cell, false);
    }

    pick_ = &top_->add<SkeletonFigure>({.json = "assets/General/pick.json"});
    weapon_ = &top_->add<SkeletonFigure>({.json = "assets/General/weapon.json"});
    for (SkeletonFigure* figure : {pick_, weapon_}) {
        figure->start();
        figure->visible = false;
    }
    const Player hero = DBInfoManager::getPlayer();
    pick_->setAttachment("pcik", "tools/" + hero.pick.imageName);
    weapon_->setAttachment("weapon", "tools/" + hero.weapon.imageName);
    weapon_->onComplete = [onStrikeOver = std::move(params.onAttackFinished)](int) { onStrikeOver(); };
    enemyHit_ = &top_->add<Image>({.image = spritesImageSheet, .frame = "enemyhit"});
    enemyHit_->visible = false;

    subscriptions_.push_back(site_.onFogOrLockChanged.add([this](auto& cell) {
        updateFog(cell.coord, true);
        forEachNeighbour(cell.coord, [this](CellCoord next) {
            if (isCovered(next)) updateFog(next, true);
        });
    }));
    subscriptions_.push_back(site_.onRevealed.add([this](auto& cell) { reveal(cell, true); }));
    subscriptions_.push_back(site_.onHit.add([this](auto& cell, auto& hit) { showHit(cell, hit); }));
    subscriptions_.push_back(
        site_.onDestroyed.add([this](auto& destruction) { showDestruction(destruction); }));
}

Group& GameGrid2::addLayers() {
    const GridConfiguration& site = site_.configuration();
    const DigSiteTheme& theme = themeOf(site);
    auto& floor =
        field_->add<Rectangle>({.size = field_->size.total(), .fill = Tiles{.image = floorOf(site)}});
    floor.anchor = {0, 0};
    floor.tint = theme.floorTint.value_or(theme.wallTint);
    addFloorDecorations(field_->add<Group>(), site);
    auto& blocks = field_->add<Group>();
    const CellView::Layers layers{field_->add<Group>(), field_->add<Group>(), field_->add<Group>(),
                                  field_->add<Group>()};
    field_->loopMatrix([&](CellView*& view, CellCoord coord) {
        view = &blocks.add<CellView>(*site_.getExplorationBlock(coord), field_->positionForCoordinates(coord),
                                     layers, theme.wallTint);
    });
    return field_->add<Group>();
}

bool GameGrid2::isCovered(CellCoord coord) const {
    const ExplorationCell* cell = site_.getExplorationBlock(coord);
    return cell && cell->fog == FogState::kCovered;
}

void GameGrid2::updateFog(CellCoord coord, bool animated) {
    bool isInDeepFog = true;
    forEachNeighbour(coord, [&](CellCoord next) {
        isInDeepFog = isInDeepFog && (isCovered(next) || !site_.getExplorationBlock(next));
    });
    field_->blockAt(coord)->updateFog(isInDeepFog, animated);
}

void GameGrid2::reveal(const ExplorationCell& cell, bool animated) {
    if (cell.hiddenObject && cell.hiddenObject->type == CollectionObject::Type::kRelic)
        field_->blockAt(cell.coord)->sparkle();
    if (!cell.isEnemy()) return;
    auto& badges = top_->insert(std::make_unique<EnemyBadges>(cell.hitPoints(), cell.block->attackPower), 0);
    badges.moveTo(field_->positionForCoordinates(cell.coord) + Point{0, kBadgeOffsetY});
    badges_[cell.coord] = &badges;
    if (animated) playOnceInAFrame(kSFXEnemyRevealed);
}

// The front face of a block reaches into the row below, and the head of an enemy into the row above.
CellCoord GameGrid2::touchedCell(Point inContent) const {
    const auto cellAtOffset = [&](double offsetY) {
        const CellView* view = field_->getBlockForTouch(inContent + Point{0, offsetY * map().yScale});
        return view ? &view->cell() : nullptr;
    };
    const ExplorationCell* cell = cellAtOffset(0);
    const ExplorationCell* below = cellAtOffset(kEnemyHeadHeight);
    if (below && below->isEnemy() && below->fog == FogState::kRevealed) return below->coord;
    const ExplorationCell* above = cellAtOffset(-kFrontFaceHeight);
    if (cell && !cell->block && above && above->block && !above->isEnemy()) return above->coord;
    return field_->coordinatesForTouch(inContent);
}

void GameGrid2::showHit(const ExplorationCell& cell, const Hit& hit) {
    if (cell.isEnemy()) return showEnemyHit(cell, hit);
    const Point position = field_->positionForCoordinates(cell.coord) + Point{0, kBlockOffsetY};
    if (hit.outcome == Hit::Outcome::kDestroyed) {
        HitEffects::burst(*top_, position, cell.block->material);
        playOnceInAFrame(cell.state.blockType == kBlock2TypeChest ? kSFXChestDestroyed : kSFXHardRock);
        shake(kBreakShake);
    } else {
        CellView& view = *field_->blockAt(cell.coord);
        view.showCracks();
        view.bounce();
        HitEffects::crumble(*top_, position);
        playOnceInAFrame(kSFXSoftRock);
    }
    if (hit.isBomb) return;
    HitEffects::spark(*top_, position + kPickHitOffset);
    ZBAudio::playSound(kSFXPickHit);
    swing(*pick_, "strike", cell.coord);
}

void GameGrid2::showEnemyHit(const ExplorationCell& cell, const Hit& hit) {
    const Point position = field_->positionForCoordinates(cell.coord);
    if (!hit.isBomb) ZBAudio::playSound(kSFXWeaponHit);
    if (hit.outcome == Hit::Outcome::kDestroyed) {
        playOnceInAFrame(kSFXEnemyDie);
        showEnemyDeath(cell, position);
        HitEffects::spark(*top_, position);
    } else {
        playOnceInAFrame(*cell.block->hurtSound);
        field_->blockAt(cell.coord)->enemy()->playHurt();
        if (const auto badges = badges_.find(cell.coord); badges != badges_.end())
            badges->second->setLife(cell.hitPoints());
        HitEffects::showDamageNumber(*top_, position, hit.attack);
    }
    if (hit.isBomb) return;
    swing(*weapon_, "attack", cell.coord);
    if (hit.bonus > 0)
        FloatingTexts::shrinkIn(*top_, position + Point{0, 60}, text::DamageBonusText, "WEAPON BONUS!", 1500);
    if (!hit.isCritical) return;
    FloatingTexts::shrinkIn(*top_, position, GeneralStylesheet::text::DamageCriticalText, "CRITICAL!", 1000);
    shake(kCriticalShake);
}

void GameGrid2::showEnemyDeath(const ExplorationCell& enemy, Point position) {
    if (!enemy.block->isGiant) return HitEffects::puff(*top_, position);
    for (size_t i = 0; i < kGiantCloudOffsets.size(); ++i)
        cloudTimers_.start(
            {.duration = static_cast<double>(i) * kCloudInterval,
             .onTick = [this, position, i] { HitEffects::puff(*top_, position + kGiantCloudOffsets[i]); }});
}

void GameGrid2::showDestruction(const Destruction& destruction) {
    field_->blockAt(destruction.coord)->removeBlock();
    updateFog(destruction.coord, true);
    if (const auto badges = badges_.find(destruction.coord); badges != badges_.end()) {
        badges->second->remove();
        badges_.erase(badges);
    }
    spawnCollectibles(destruction);
}

void GameGrid2::spawnCollectibles(const Destruction& destruction) {
    const Point position = field_->positionForCoordinates(destruction.coord);
    for (const Drop& drop : destruction.drops) pickups_.spawn({.type = drop.type}, drop.amount, position);

    if (!destruction.foundObject || destruction.foundObject->type == CollectionObject::Type::kChest) return;
    const int number = std::stoi(destruction.foundObject->contentName);
    if (destruction.foundObject->type == CollectionObject::Type::kBlueprint)
        pickups_.spawn({.type = kCollectibleTypeBluePrint, .blueprintId = number}, 1, position);
    else if (const auto relic = DBInfoManager::getRelicById(number))
        pickups_.spawn({.relicFrame = relic->imageName, .relicName = relic->name}, 1, position);
}

void GameGrid2::swing(SkeletonFigure& figure, const char* animation, CellCoord coord) {
    figure.moveTo(field_->positionForCoordinates(coord));
    figure.toFront();
    figure.visible = true;
    figure.setAnimationByName(animation);
}

void GameGrid2::showPlayerDamageEffect(CellCoord enemy) {
    const ExplorationCell* cell = site_.getExplorationBlock(enemy);
    ZBAudio::playSound(*cell->block->attackSound);
    field_->blockAt(enemy)->enemy()->playAttack();
    enemyHit_->moveTo(field_->positionForCoordinates(enemy));
    enemyHit_->toFront();
    enemyHit_->visible = true;
    enemyHit_->alpha = 1;
    enemyHit_->scaleTo(0.5);
    flashing_ = Tween::to(*enemyHit_, {.xScale = 2, .yScale = 2, .time = 100, .onComplete = [this] {
                                           flashing_ = Tween::to(*enemyHit_, {.alpha = 0, .time = 100});
                                       }});
}

void GameGrid2::showAllCollectionObjectsLocation() {
    const auto mark = [this](const char* frame, Point position) -> Image& {
        auto& image = top_->add<Image>({.image = spritesImageSheet, .frame = frame});
        image.moveTo(position);
        Tween::to(image, {.alpha = 0, .time = kHintTime, .onComplete = [&image] { image.remove(); }})
            .detach();
        return image;
    };
    for (const ExplorationCell& cell : site_.cells()) {
        if (!cell.hiddenObject || cell.hiddenObject->type == CollectionObject::Type::kChest) continue;
        const Point itemPosition =
            field_->positionForCoordinates(cell.coord) + Point{0, kBlockOffsetY - kMarkHeight};
        Image& ring = mark("eye_effect", itemPosition);
        ring.blend = Blend::kAdditive;
        ring.scaleTo(kRingScale);
        mark("eye_effect_center", itemPosition);
    }
}

void GameGrid2::shake(double strength) {
    const auto sway = [this, strength](double progress) {
        const double amplitude = strength * (1 - progress);
        field_->moveTo({amplitude * std::sin(progress * 25), amplitude * std::cos(progress * 31)});
    };
    shaking_ = Tween({.time = kShakeTime, .onStep = sway});
}
