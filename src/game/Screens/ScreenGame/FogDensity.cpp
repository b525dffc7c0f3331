#include "game/Screens/ScreenGame/FogDensity.h"

#include <algorithm>
#include <cmath>

#include "game/Screens/ScreenGame/ContinentCells.h"

namespace {
constexpr double kLiftTime = 500;  // ms until the fog of a revealed cell is gone
constexpr double kHalfCell = kCellSide / 2;
}  // namespace

FogDensity::FogDensity(const ContinentConfiguration& continent) {
    cells_.assign(static_cast<size_t>(continent.rows()),
                  std::vector<Cell>(static_cast<size_t>(continent.columns())));
    forEachCell(continent.columns(), continent.rows(), [&](CellCoord coord) {
        Cell& cell = ::at(cells_, coord);
        cell.fog = ::at(continent.explorationLayerState, coord) == kBlockStateIdle ? 1 : 0;
        cell.isSea = std::ranges::any_of(continent.backgroundLayers, [&](const GridLayer& layer) {
            return layer.type == kLayerType4 && ::at(layer.map, coord) != 0;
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

// Returns the density in the middle of one cell, between two neighbouring cells, or at the corner of four
// cells. `first` is the upper left of these cells, `last` the lower right one. If at least half of the land
// there has no fog, the density is 0.
double FogDensity::fogAtCorner(CellCoord first, CellCoord last, Sea sea) const {
    double minFog = 1, sum = 0;
    int count = 0;
    for (CellCoord coord = first; coord.row <= last.row; ++coord.row)
        for (coord.col = first.col; coord.col <= last.col; ++coord.col)
            if (const Cell& cell = nearest(coord); !cell.isSea || sea == Sea::kOpen) {
                minFog = std::min(minFog, cell.fog);
                sum += cell.fog;
                ++count;
            }
    return count == 0 ? 0 : std::max(minFog, 2 * sum / count - 1);
}

double FogDensity::densityAt(Point point, Sea sea) const {
    // Coordinates in half cells: even numbers are borders of cells, odd numbers are centres.
    const int col = static_cast<int>(std::floor(point.x / kHalfCell));
    const int row = static_cast<int>(std::floor(point.y / kHalfCell));
    const auto fogAtHalfCell = [&](int halfCol, int halfRow) {
        return fogAtCorner({(halfCol + 1) / 2, (halfRow + 1) / 2}, {halfCol / 2 + 1, halfRow / 2 + 1}, sea);
    };
    const double xFraction = point.x / kHalfCell - col, yFraction = point.y / kHalfCell - row;
    const auto interpolateRow = [&](int halfRow) {
        return fogAtHalfCell(col, halfRow) * (1 - xFraction) +
               (xFraction > 0 ? fogAtHalfCell(col + 1, halfRow) * xFraction : 0);
    };
    return interpolateRow(row) * (1 - yFraction) + (yFraction > 0 ? interpolateRow(row + 1) * yFraction : 0);
}

std::optional<double> FogDensity::uniformDensity(const Rect& area, Sea sea) const {
    const auto [first, last] = cellsIn(
        {area.x - kHalfCell, area.y - kHalfCell, area.width + kCellSide, area.height + kCellSide}, kCellSize);
    std::optional<double> fog;
    for (CellCoord coord = first; coord.row <= last.row; ++coord.row)
        for (coord.col = first.col; coord.col <= last.col; ++coord.col) {
            const Cell& cell = nearest(coord);
            if (cell.isSea && sea == Sea::kIgnored) continue;
            if (fog.value_or(cell.fog) != cell.fog) return std::nullopt;
            fog = cell.fog;
        }
    return fog.value_or(0);
}
