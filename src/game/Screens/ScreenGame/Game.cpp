#include "game/Screens/ScreenGame/Game.h"

#include "game/Configs/Fanfares.h"
#include "game/Player/EnergyManager.h"
#include "game/Player/ExperienceManager.h"
#include "game/Popups/PopupDialogue.h"
#include "game/Screens/ScreenGame/DigSiteInfo.h"
#include "game/Screens/ScreenGame/PlayerMark.h"
#include "game/Widgets/ScreenRequests.h"
#include "platform/Scene.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/core/Random.h"

namespace {

constexpr double kAutoCollectDelay = 4500;  // ms; shortest time until pickups are collected automatically
constexpr double kTipAboveCell = 12;        // from the middle of a site's cell to the tip of its bubble
constexpr Size kInfoSize{110, 84};
constexpr double kHudHeight = 50;
constexpr double kPlatesWidth = 70;

void sendHit(std::string_view action, const DigSiteSummary& site) {
    ZBAnalytics::sendEventHit("InGame", action, site.analyticsName, ExperienceManager::getCurrentLevel());
}

}  // namespace

Game::Game()
    : visit_(randomEngine()),
      grid_(add<GameGrid>(visit_)),
      pickups_({.layer = grid_.topGroup(), .autoCollectDelay = kAutoCollectDelay}),
      playerMark_(&grid_.field().add<PlayerMark>(grid_.field().positionForCoordinates(visit_.balloonCell()))),
      taps_({.map = grid_, .field = grid_.field(), .onTapOrHold = [this](Point position) {
                 performAction(grid_.field().coordinatesForTouch(position));
             }}) {
    grid_.panTo(visit_.balloonCell());
    grid_.field().onTouch = [this](const Touch& touch) {
        if (touch.phase == Touch::Phase::kBegan && !locked_) closeDigSiteInfo();
        return taps_.handle(touch, !locked_);
    };
    deactivation_ = ZBNotification::listen(kDeactivateMultitouchNotification, [this] { taps_.releaseAll(); });
}

void Game::lock() {
    locked_ = true;
    grid_.disableMapControl();
}

void Game::unlock() {
    locked_ = false;
    grid_.enableMapControl();
}

void Game::teardown() {
    taps_.releaseAll();
    grid_.stopFocusMove(true);
    pickups_.collectAll();
}

bool Game::performAction(CellCoord coord) {
    if (locked_) return false;
    switch (visit_.actionAt(coord)) {
        case ContinentVisit::Action::kVisit: selectBlockAction(coord); return true;
        case ContinentVisit::Action::kReveal: revealBlockAction(coord); return true;
        case ContinentVisit::Action::kOfferEnergy:
            ZBNotification::announce(kEnergyOfferNotification);
            return true;
        default: return false;
    }
}

void Game::selectBlockAction(CellCoord coord) {
    closeDigSiteInfo();  // still open if this touch began before the bubble opened
    if (visit_.balloonCell() == coord) return onBalloonArrived(coord);
    lock();
    ZBAudio::playSound(kSFXBalloonMove);
    playerMark_->flyTo(grid_.field().positionForCoordinates(coord),
                       [this, coord] { onBalloonArrived(coord); });
}

void Game::onBalloonArrived(CellCoord coord) {
    visit_.moveBalloon(coord);
    if (Scenes::overlay()) return unlock();  // the player has opened the settings during the flight
    if (visit_.codeAt(coord) == kHouseCode) {
        ZBAudio::playSound(kSFXButtonIn);
        ZBNotification::announce(kGoToWorkshopNotification, {});
        return;  // don't unlock the map, because the screen is changing
    }
    const DigSiteSummary& site = visit_.siteAt(coord);
    if (!site.isStoneMan()) return showDigSite(coord);
    ZBNotification::announce(kShowDialoguePopupNotification, site.dialogue);
    unlock();
    sendHit("moai dialogue", site);
}

void Game::showDigSite(CellCoord coord) {
    ZBAudio::playSound(kSFXButtonIn);
    const Point tip = grid_.field().positionForCoordinates(coord) - Point{0, kTipAboveCell};
    const double scale = grid_.map().xScale;
    const auto enter = [this, coord] {
        ZBAudio::playSound(kSFXButtonIn);
        ContinentLevelsManager::setCurrentDigSite(visit_.codeAt(coord));
        ZBNotification::announce(kGoToDigSiteNotification);
        sendHit("entered digsite", visit_.siteAt(coord));
    };
    auto& info = grid_.field().add<DigSiteInfo>({.site = visit_.siteAt(coord),
                                                 .position = tip,
                                                 .scale = 1 / scale,  // same size at every zoom
                                                 .onEnter = enter,
                                                 .onOpened = [this] { unlock(); }});
    digSiteInfo_ = info;

    // Scroll if the bubble is partly hidden, so that the player can reach its button.
    const Rect& screen = Screen::geometry().visible;
    const Point onScreen = grid_.field().localToContent(tip);
    const double halfWidth = kInfoSize.width / 2;
    if (onScreen.y - kInfoSize.height < screen.y + kHudHeight ||
        onScreen.x - halfWidth < screen.x + kPlatesWidth || onScreen.x + halfWidth > screen.right() ||
        onScreen.y > screen.bottom())
        grid_.focusCoordinates(coord);
}

void Game::closeDigSiteInfo() {
    if (digSiteInfo_) digSiteInfo_->finish();
    digSiteInfo_ = {};
}

void Game::revealBlockAction(CellCoord coord) {
    const bool isSite = visit_.codeAt(coord) != 0;
    if (isSite) {
        grid_.focusCoordinates(coord);
        playFanfare(kSFXDigSiteRevealed);
    }
    lock();
    ZBAudio::playSound(kSFXBalloonMove);
    // A site is revealed at once, any other cell only when the balloon arrives.
    playerMark_->flyTo(grid_.field().positionForCoordinates(coord), [this, coord, isSite] {
        if (!isSite) reveal(coord);
    });
    if (isSite) reveal(coord);
}

void Game::reveal(CellCoord coord) {
    const RevealResult found = visit_.reveal(coord);
    grid_.revealBlock(coord);
    for (const Drop& drop : found.drops)
        pickups_.spawn({.type = drop.type}, drop.amount, grid_.field().positionForCoordinates(coord));
    if (found.siteDistance) grid_.showRipple(coord, *found.siteDistance);
    if (found.site != 0 && !found.isStoneMan) ZBNotification::announce(kGameNotification);
    unlock();
    ZBNotification::announce(kTileRevealedNotification, coord);
    if (found.site != 0) sendHit("found digsite", visit_.siteAt(coord));
}
