#include "game/Screens/ScreenGame2/FloorGrowth.h"

#include <array>
#include <random>
#include <string>
#include <string_view>

#include "game/Screens/ScreenGame2/ScreenGame2Stylesheet.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/style/Image.h"

namespace {

constexpr unsigned kEvery = 3;  // cells that get something, one in so many
constexpr int kMostAside = 10;  // units from the middle of the cell
constexpr double kDown = 12;    // where the floor shows also between two rows of blocks

constexpr std::array<std::string_view, 2> kRemains{"floor_shards", "floor_carving"};  // in a ruin

using Growth = std::array<std::string_view, 5>;

const Growth& growthOf(const GridConfiguration& site) {
    struct Land {
        std::string_view ending;  // of the site's type
        Growth growth;
    };
    static constexpr std::array<Land, 5> kLands{{
        {"Grass", {"floor_sprout", "floor_mushrooms", "floor_pebbles", "floor_roots", "floor_moss"}},
        {"Desert", {"floor_drytuft", "floor_bones", "floor_pebbles", "floor_roots", "floor_rubble"}},
        {"Snow", {"floor_ice", "floor_snow", "floor_pebbles", "floor_bones", "floor_rubble"}},
        {"Lava", {"floor_embers", "floor_cinders", "floor_bones", "floor_rubble", "floor_pebbles"}},
        {"Magic",
         {"floor_starflowers", "floor_crystals", "floor_mushrooms", "floor_rubble", "floor_pebbles"}},
    }};
    static constexpr Growth kPlain{"floor_mushrooms", "floor_pebbles", "floor_rubble", "floor_roots",
                                   "floor_pebbles"};
    for (const Land& land : kLands)
        if (site.digSiteType.ends_with(land.ending)) return land.growth;
    return kPlain;
}

}  // namespace

void strewFloor(Group& floor, const GridConfiguration& site) {
    std::seed_seq seed(site.digSiteName.begin(), site.digSiteName.end());
    Random random(seed);
    const Growth& growth = growthOf(site);
    for (Place place{.row = 1}; place.row <= site.rows(); ++place.row)
        for (place.col = 1; place.col <= site.columns(); ++place.col) {
            if (random() % kEvery != 0) continue;
            const unsigned kind = random() % growth.size();
            const std::string_view what = site.isMine() || random() % 2 ? growth[kind] : kRemains[kind % 2];
            const double aside = static_cast<int>(random() % (2 * kMostAside + 1)) - kMostAside;
            floor.add<Image>({.image = ScreenGame2Stylesheet::floorImageSheet, .frame = std::string(what)})
                .moveTo(middleOf(place, site.blockSize) + Point{aside, kDown});
        }
}
