#include "game/Screens/ScreenGame2/Game2.h"

#include "game/Configs/ZBAudioConfig.h"
#include "game/Player/LifeManager.h"
#include "game/Player/ReviveManager.h"
#include "game/Screens/ScreenGame2/CellView.h"
#include "game/Widgets/ScreenRequests.h"
#include "game/World/ContinentLevelsManager.h"
#include "platform/Screen.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/screens/ZBTouchLocker.h"
#include "zblibrary/scroll/Drag.h"

namespace {

// Delays in ms after the animation of the hero's attack has ended.
constexpr double kCounterstrikeDelay = 200;
constexpr double kDamageDelay = kCounterstrikeDelay + 250;
constexpr double kUnlockDelay = kCounterstrikeDelay + 400;

constexpr double kFlashFadeTime = 250;
constexpr Color kDamageFlash{1, 0, 0, 0.2f};
constexpr Color kHintFlash{40 / 255.0f, 0, 1, 1};

constexpr double kBombShake = 9;  // units by which the map shakes

}  // namespace

Game2::Game2(Group& owner)
    : owner_(owner),
      visit_(ContinentLevelsManager::getCurrentDigSite(), randomEngine()),
      grid_(add<GameGrid2>({.site = visit_.grid(), .onAttackFinished = [this] { scheduleCounterstrike(); }})),
      taps_({.map = grid_, .field = grid_.field(), .onTapOrHold = [this](Point position) {
                 performAction(grid_.touchedCell(position));
             }}) {
    grid_.field().onTouch = [this](const Touch& touch) {
        return bomb_ ? handleTouchWithBomb(touch) : taps_.handle(touch);
    };
    const GridConfiguration& site = visit_.grid().configuration();
    grid_.jumpTo(site.focusCell.value_or(CellCoord{site.columns() / 2, site.rows() / 2}));

    const Rect& screen = Screen::geometry().visible;
    overlay_ = &add<Rectangle>({.size = {screen.width, screen.height}, .fill = Color{}});
    overlay_->moveTo(screen.center());
    overlay_->blend = Blend::kAdditive;
    overlay_->visible = false;

    subscriptions_.push_back(visit_.grid().onHit.add([this](const ExplorationCell& cell, const Hit& hit) {
        if (!cell.isEnemy() || hit.isBomb) return;
        lock();
        survivingEnemy_.reset();
        if (hit.outcome == Hit::Outcome::kDamaged) survivingEnemy_ = cell.coord;
    }));
    subscriptions_.push_back(visit_.grid().onDestroyed.add([](const Destruction& destruction) {
        if (!destruction.foundObject) return;
        using enum CollectionObject::Type;
        if (destruction.foundObject->type == kRelic) playOnceInAFrame(kSFXRelicFound);
        if (destruction.foundObject->type == kBlueprint) playOnceInAFrame(kSFXBluePrintFound);
    }));
    subscriptions_.push_back(
        ZBNotification::listen(kDeactivateMultitouchNotification, [this] { taps_.releaseAll(); }));
}

bool Game2::performAction(CellCoord coord) {
    if (isLocked_) return false;
    visit_.performAction(coord);
    return true;
}

void Game2::lock() {
    isLocked_ = true;
    ZBTouchLocker::lockGlobalTouch(owner_);
    grid_.disableMapControl();
}

void Game2::unlock() {
    isLocked_ = false;
    ZBTouchLocker::unlockTouch(owner_);
    grid_.enableMapControl();
}

void Game2::scheduleCounterstrike() {
    if (!survivingEnemy_) return unlock();
    timers_.start({.duration = kCounterstrikeDelay, .onTick = [this] { counterstrike(*survivingEnemy_); }});
}

void Game2::counterstrike(CellCoord enemy) {
    const DigVisit::Counterstrike strike = visit_.rollCounterstrike(enemy);
    grid_.showPlayerDamageEffect(enemy);
    if (strike.isCritical) ZBAudio::playSound(kSFXPlayerTakeCritical);
    ZBAudio::playSound(kSFXPlayerTakeDamage);
    timers_.start({.duration = kDamageDelay - kCounterstrikeDelay, .onTick = [this, strike] {
                       flash(kDamageFlash, 150);
                       grid_.shake(strike.isCritical ? 7 : 4);
                       LifeManager::removeLife(strike.damage, strike.isCritical);
                   }});
    // If the hero has died, touches stay blocked until the screen changes.
    timers_.start({.duration = kUnlockDelay - kCounterstrikeDelay, .onTick = [this] {
                       if (ReviveManager::isHeroAlive()) unlock();
                   }});
}

void Game2::flash(const Color& color, double time) {
    overlay_->setFill(color);
    overlay_->toFront();
    overlay_->visible = true;
    overlay_->alpha = 1;
    flashing_ =
        Tween::to(*overlay_, {.alpha = 0, .time = kFlashFadeTime, .delay = time, .onComplete = [this] {
                                  overlay_->visible = false;
                              }});
}

void Game2::showBombCursor() {
    if (bomb_) return;
    taps_.releaseAll();
    bomb_ =
        &grid_.field().add<Bomb>({.cellSize = grid_.field().size.blockSize,
                                  .onDrag =
                                      [this](const Touch& touch) {
                                          setBombPosition(grid_.field().coordinatesForTouch(touch.position));
                                      },
                                  .onTap = [this] { explodeBomb(); }});
    setBombPosition(grid_.field().coordinatesForTouch(Screen::geometry().visible.center()));
}

void Game2::hideBombCursor() {
    if (!bomb_) return;
    tintBlastArea(false);
    std::exchange(bomb_, nullptr)->remove();
}

void Game2::setBombPosition(CellCoord coord) {
    tintBlastArea(false);
    bombCell_ = coord;
    bomb_->moveTo(grid_.field().positionForCoordinates(coord));
    if (!visit_.grid().canPlaceBomb(coord)) return bomb_->deactivate();
    bomb_->activate();
    tintBlastArea(true);
}

void Game2::tintBlastArea(bool isInBlastArea) {
    for (CellCoord coord : visit_.grid().blastArea(bombCell_)) {
        const ExplorationCell& cell = *visit_.grid().getExplorationBlock(coord);
        if (cell.isDestructible() && cell.state.blockType != kBlock2TypeChest)
            grid_.field().blockAt(coord)->setInBlastArea(isInBlastArea);
    }
}

bool Game2::handleTouchWithBomb(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) bomb_->cancelTap();
    if (touch.phase == Touch::Phase::kMoved) return touch.distance() <= Drag::kMoveSensitivity;
    if (touch.phase == Touch::Phase::kEnded)
        setBombPosition(grid_.field().coordinatesForTouch(touch.position));
    return touch.phase != Touch::Phase::kCancelled;
}

void Game2::explodeBomb() {
    tintBlastArea(false);
    std::exchange(bomb_, nullptr)->explode();
    grid_.shake(kBombShake);
    visit_.explodeBomb(bombCell_);
}

void Game2::useHint() {
    if (!visit_.useHint()) return;
    flash(kHintFlash, 250);
    grid_.showAllCollectionObjectsLocation();
}
