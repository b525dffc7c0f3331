#include "game/Screens/ScreenGame2/DigSiteTheme.h"

#include <algorithm>
#include <random>
#include <string>

#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr unsigned kCellsPerDecoration = 3;  // on average
constexpr int kMaxOffsetX = 10;              // units from the middle of the cell
constexpr double kOffsetY = 12;              // units below the middle, in the gap between two blocks

constexpr std::string_view kRuinDecorations[] = {"floor_shards", "floor_carving"};

constexpr DigSiteTheme kThemes[] = {
    {"Grass", {}, {"floor_sprout", "floor_mushrooms", "floor_pebbles", "floor_roots", "floor_moss"}},
    {"Desert",
     {1, 0.9f, 0.73f, 1},
     {"floor_drytuft", "floor_bones", "floor_pebbles", "floor_roots", "floor_rubble"}},
    {"Snow",
     {0.76f, 0.93f, 1, 1},
     {"floor_ice", "floor_snow", "floor_pebbles", "floor_bones", "floor_rubble"}},
    {"Lava",
     {1, 0.74f, 0.68f, 1},
     {"floor_embers", "floor_cinders", "floor_bones", "floor_rubble", "floor_pebbles"}},
    {"Magic",
     {0.94f, 0.8f, 1, 1},
     {"floor_starflowers", "floor_crystals", "floor_mushrooms", "floor_rubble", "floor_pebbles"},
     Color{1, 1, 1, 1}},  // white floor: a violet one would be hard to see between violet walls and fog
    {"",                  // for all other site types
     {},
     {"floor_mushrooms", "floor_pebbles", "floor_rubble", "floor_roots", "floor_pebbles"}},
};

}  // namespace

const DigSiteTheme& themeOf(const GridConfiguration& site) {
    return *std::ranges::find_if(
        kThemes, [&](const DigSiteTheme& theme) { return site.digSiteType.ends_with(theme.siteTypeSuffix); });
}

void addFloorDecorations(Group& floor, const GridConfiguration& site) {
    std::seed_seq seed(site.digSiteName.begin(), site.digSiteName.end());
    Random random(seed);
    const auto& decorations = themeOf(site).decorations;
    forEachCell(site.columns(), site.rows(), [&](CellCoord coord) {
        if (random() % kCellsPerDecoration != 0) return;
        const unsigned index = random() % decorations.size();
        const std::string_view frame =
            site.isMine() || random() % 2 ? decorations[index] : kRuinDecorations[index % 2];
        const double offsetX = static_cast<int>(random() % (2 * kMaxOffsetX + 1)) - kMaxOffsetX;
        floor.add<Image>({.image = ScreenGame2Stylesheet::floorImageSheet, .frame = std::string(frame)})
            .moveTo(cellCenter(coord, site.blockSize) + Point{offsetX, kOffsetY});
    });
}
