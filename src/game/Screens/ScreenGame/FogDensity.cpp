#include "game/Screens/ScreenGame/FogDensity.h"

#include <algorithm>
#include <cmath>

#include "game/Screens/ScreenGame/ContinentCells.h"

namespace {
constexpr double kLiftTime = 500;  // ms
constexpr double kHalfCell = kCellSize / 2;
}  // namespace

FogDensity::FogDensity(const ContinentConfiguration& continent) {
    cells_.assign(static_cast<size_t>(continent.rows()),
                  std::vector<Cell>(static_cast<size_t>(continent.columns())));
    forEachCell(continent.columns(), continent.rows(), [&](CellCoord place) {
        Cell& cell = ::at(cells_, place);
        cell.fog = ::at(continent.explorationLayerState, place) == kBlockStateIdle ? 1 : 0;
        cell.isSea = std::ranges::any_of(continent.backgroundLayers, [&](const GridLayer& layer) {
            return layer.type == kLayerType4 && ::at(layer.map, place) != 0;
        });
    });
}

void FogDensity::lift(CellCoord coord) {
    lifting_.remove_if([](const Tween& each) { return each.isOver(); });
    lifting_.push_back(
        Tween({.extraGoals = {{&::at(cells_, coord).fog, 0}}, .time = kLiftTime, .easing = Easing::outQuad}));
}

const FogDensity::Cell& FogDensity::nearest(CellCoord coord) const {
    const int rows = static_cast<int>(cells_.size()), columns = static_cast<int>(cells_.front().size());
    return ::at(cells_, {std::clamp(coord.col, 1, columns), std::clamp(coord.row, 1, rows)});
}

// Open land is clear up to its borders, but where it meets three hidden cells in a corner, the border is
// round.
double FogDensity::fogAtCorner(CellCoord first, CellCoord last, Sea sea) const {
    double thinnest = 1, sum = 0;
    int count = 0;
    for (CellCoord place = first; place.row <= last.row; ++place.row)
        for (place.col = first.col; place.col <= last.col; ++place.col)
            if (const Cell& cell = nearest(place); !cell.isSea || sea == Sea::kOpen) {
                thinnest = std::min(thinnest, cell.fog);
                sum += cell.fog;
                ++count;
            }
    return count == 0 ? 0 : std::max(thinnest, 2 * sum / count - 1);
}

double FogDensity::densityAt(Point point, Sea sea) const {
    // Counted in half cells: an even number is a border, an odd one the middle of a cell.
    const int col = static_cast<int>(std::floor(point.x / kHalfCell));
    const int row = static_cast<int>(std::floor(point.y / kHalfCell));
    const auto mark = [&](int across, int down) {
        return fogAtCorner({(across + 1) / 2, (down + 1) / 2}, {across / 2 + 1, down / 2 + 1}, sea);
    };
    const double right = point.x / kHalfCell - col, below = point.y / kHalfCell - row;
    const auto along = [&](int down) {
        return mark(col, down) * (1 - right) + (right > 0 ? mark(col + 1, down) * right : 0);
    };
    return along(row) * (1 - below) + (below > 0 ? along(row + 1) * below : 0);
}

std::optional<double> FogDensity::uniformDensity(const Rect& area, Sea sea) const {
    const auto [first, last] = cellsIn(
        {area.x - kHalfCell, area.y - kHalfCell, area.width + kCellSize, area.height + kCellSize}, kCell);
    std::optional<double> fog;
    for (CellCoord place = first; place.row <= last.row; ++place.row)
        for (place.col = first.col; place.col <= last.col; ++place.col) {
            const Cell& cell = nearest(place);
            if (cell.isSea && sea == Sea::kIgnored) continue;
            if (fog.value_or(cell.fog) != cell.fog) return std::nullopt;
            fog = cell.fog;
        }
    return fog.value_or(0);
}
