#include "game/Screens/ScreenGame/FogCover.h"

#include <algorithm>

#include "game/Screens/ScreenGame/ContinentCells.h"

namespace {

constexpr double kLiftTime = 500;  // ms

// Where in a cell a place lies along one axis: near the border with the cell before (-1) or after it (1).
struct Nearness {
    int side = 0;
    double part = 0;  // 1: on the border
};

Nearness nearness(double inCell) {
    if (inCell < FogCover::kEdge) return {-1, 1 - inCell / FogCover::kEdge};
    if (inCell > kCellSize - FogCover::kEdge) return {1, 1 - (kCellSize - inCell) / FogCover::kEdge};
    return {};
}

}  // namespace

FogCover::FogCover(const ContinentConfiguration& continent) {
    cells_.assign(static_cast<size_t>(continent.rows()),
                  std::vector<Cell>(static_cast<size_t>(continent.columns())));
    for (Place place{.row = 1}; place.row <= continent.rows(); ++place.row)
        for (place.col = 1; place.col <= continent.columns(); ++place.col) {
            Cell& cell = ::at(cells_, place);
            cell.fog = ::at(continent.explorationLayerState, place) == kBlockStateIdle ? 1 : 0;
            cell.isSea = std::ranges::any_of(continent.backgroundLayers, [&](const GridLayer& layer) {
                return layer.type == kLayerType4 && ::at(layer.map, place) != 0;
            });
        }
}

void FogCover::lift(Place place) {
    lifting_.remove_if([](const Tween& each) { return each.isOver(); });
    lifting_.push_back(
        Tween({.also = {{&::at(cells_, place).fog, 0}}, .time = kLiftTime, .easing = Easing::outQuad}));
}

const FogCover::Cell& FogCover::cellAt(Place place) const {
    const int rows = static_cast<int>(cells_.size()), columns = static_cast<int>(cells_.front().size());
    return ::at(cells_, {std::clamp(place.col, 1, columns), std::clamp(place.row, 1, rows)});
}

bool FogCover::isEven(Place place) const {
    const double fog = over(place);
    for (int down = -1; down <= 1; ++down)
        for (int across = -1; across <= 1; ++across) {
            const Cell& cell = cellAt(place + Place{across, down});
            if (!cell.isSea && cell.fog != fog) return false;
        }
    return true;
}

// Of the land that meets on a side or corner of a cell.
double FogCover::thinnest(Place place, int across, int down) const {
    double fog = 1;
    for (const Place& each : {place, Place{place.col + across, place.row}, Place{place.col, place.row + down},
                              Place{place.col + across, place.row + down}}) {
        const Cell& cell = cellAt(each);
        if (!cell.isSea) fog = std::min(fog, cell.fog);
    }
    return fog;
}

double FogCover::at(Point point) const {
    const Place place = ::cellAt(point);
    if (isSea(place)) return thinnest(place, 0, 1);  // what stands out over it stands on the shore below
    const Nearness across = nearness(point.x - (place.col - 1) * kCellSize);
    const Nearness down = nearness(point.y - (place.row - 1) * kCellSize);
    const auto mixed = [&](int rowSide) {
        return thinnest(place, 0, rowSide) * (1 - across.part) +
               thinnest(place, across.side, rowSide) * across.part;
    };
    return mixed(0) * (1 - down.part) + mixed(down.side) * down.part;
}
