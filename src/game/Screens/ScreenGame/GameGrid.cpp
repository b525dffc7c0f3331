#include "game/Screens/ScreenGame/GameGrid.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/Fog.h"
#include "game/Screens/ScreenGame/Ripple.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "game/Screens/ScreenGame/SiteView.h"
#include "game/Screens/ScreenGame/Terrain.h"
#include "game/World/BlockTiles.h"
#include "game/World/MapDocument.h"
#include "platform/Errors.h"
#include "platform/Shape.h"
#include "zblibrary/core/Random.h"
#include "zblibrary/motion/UtilsTransitions.h"

namespace {

constexpr double kMinZoom = 0.5, kFirstZoom = 0.9;
constexpr double kSeaDriftTime = 10000;  // ms in which the sea drifts by one cell
constexpr double kMaxPanDistance = 160;  // units; `panTo` first jumps this close to the cell, then scrolls
constexpr double kLightTime = 1000;      // ms for which a light rotates behind a found site
constexpr double kLightRotation = 60;    // degrees in kLightTime
constexpr double kLightScale = 1.7;      // so that the light's rays are visible around the site
constexpr int kPuffs = 9;

GridSize sizeOf(const ContinentConfiguration& continent) {
    return {.columns = continent.columns(), .rows = continent.rows(), .blockSize = kCellSize};
}

}  // namespace

GameGrid::GameGrid(const ContinentVisit& visit)
    : CellMap(sizeOf(visit.continent()), kMinZoom, kFirstZoom),
      visit_(visit),
      fog_(visit.continent()),
      field_(&map().add<Grid<SiteView>>(sizeOf(visit.continent()))) {
    const auto tiles = readResource("assets/ContinentLevels/TileCatalogue.json",
                                    [](const Json& catalogue) { return BlockTiles(catalogue); });
    addSea();
    field_->add<Terrain>(visit.continent(), tiles, fog_);
    field_->add<Fog>(visit.continent(), fog_);
    sites_ = &field_->add<Group>();
    addSites(tiles);
    top_ = &field_->add<Group>();
}

void GameGrid::addSea() {
    auto& sea =
        field_->add<Rectangle>({.size = field_->size.total(),
                                .fill = Tiles{.image = ScreenGameStylesheet::waterImage, .size = kCellSize}});
    sea.anchor = {0, 0};
    drifting_ = Tween::to(sea, {.extraGoals = {{&sea.tilesOffset.x, -1}, {&sea.tilesOffset.y, -1}},
                                .time = kSeaDriftTime,
                                .loops = Tween::kForever});
}

void GameGrid::addSites(const BlockTiles& tiles) {
    field_->loopMatrix([&](SiteView*& view, CellCoord coord) {
        const int code = visit_.codeAt(coord);
        if (code == 0) return;
        const std::string icon = code == kHouseCode ? "kHouse" : visit_.siteAt(coord).type;
        if (!tiles.getIcon(icon))
            return Errors::warn(fmt::format("The tile catalogue has no icon for {}", icon));
        view = &sites_->add<SiteView>(tiles, icon, field_->positionForCoordinates(coord));
        view->show(visit_.stateAt(coord), false);
    });
}

void GameGrid::panTo(CellCoord coord) {
    const Point target = field_->positionForCoordinates(coord);
    const Point center = field_->box().center();
    const double distance = std::hypot(center.x - target.x, center.y - target.y);
    jumpTo(distance > 0 ? target + (center - target) * (std::min(kMaxPanDistance, distance) / distance)
                        : target);
    focusCoordinates(coord);
}

void GameGrid::revealBlock(CellCoord coord) {
    fog_.lift(coord);
    blowFogAway(coord);
    if (SiteView* site = field_->blockAt(coord)) {
        site->show(visit_.stateAt(coord), true);
        addRevealedWarning(coord);
    }
}

// Shows a rotating light behind a site that was just found.
void GameGrid::addRevealedWarning(CellCoord coord) {
    auto& light =
        sites_->insert(std::make_unique<Image>(ImageParams{.image = ScreenGameStylesheet::tilesImageSheet,
                                                           .frame = "fossildiscovered_spinlight"}),
                       0);
    light.moveTo(field_->positionForCoordinates(coord));
    light.scaleTo(kLightScale);
    light.blend = Blend::kAdditive;
    const auto fade = [this, &light] {
        UtilsTransitions::scaleAndFade(
            tweens_, light, "",
            {.time = 250, .xScale = 1.1 * kLightScale, .yScale = 1.1 * kLightScale, .onComplete = [&light] {
                 light.remove();
             }});
    };
    UtilsTransitions::rotationLoop(tweens_, light, "",
                                   {.time = kLightTime, .rotation = kLightRotation, .onComplete = fade});
}

void GameGrid::blowFogAway(CellCoord coord) {
    for (int i = 0; i < kPuffs; ++i) {
        const double angle = (i + randomBetween(0, 0.7)) * 2 * std::numbers::pi / kPuffs;
        const Point direction{std::cos(angle), std::sin(angle)};
        auto& puff = sites_->add<Image>(
            {.image = ScreenGameStylesheet::fogImageSheet, .frame = fmt::format("puff{}", i % 3)});
        puff.moveTo(field_->positionForCoordinates(coord) + direction * randomBetween(5, 12));
        puff.scaleTo(randomBetween(0.3, 0.6));
        const double distance = randomBetween(22, 40);
        const double time = randomBetween(600, 950);
        Tween::to(puff, {.x = puff.x + direction.x * distance,
                         .y = puff.y + direction.y * distance * 0.6 - randomBetween(8, 20),
                         .xScale = randomBetween(1, 1.4),
                         .yScale = randomBetween(0.9, 1.2),
                         .time = time,
                         .easing = Easing::outQuad})
            .detach();
        Tween::to(
            puff,
            {.alpha = 0, .time = time, .easing = Easing::inQuad, .onComplete = [&puff] { puff.remove(); }})
            .detach();
    }
}

void GameGrid::showRipple(CellCoord coord, int siteDistance) {
    auto& ripple = top_->add<Ripple>(siteDistance);
    ripple.moveTo(field_->positionForCoordinates(coord));
    ripple.xScale /= map().xScale;  // same size at every zoom
    ripple.yScale /= map().xScale;
}
