#include "game/Screens/ScreenGame/Fog.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogTint.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"

namespace {

constexpr Color kMist{0.86F, 0.87F, 0.97F, 0.95F};
constexpr double kBankSpacing = 340;   // units between two clouds of mist in a row
constexpr double kBankRowHeight = 57;  // units between two rows
constexpr double kDriftTime = 48;      // seconds in which a cloud drifts by kBankSpacing

// The four cells that meet at the upper left corner of a cell, relative to this cell. In the masks below, bit
// i stands for the i-th of these four cells.
constexpr std::array<CellCoord, 4> kCellsAroundCorner{{{-1, -1}, {0, -1}, {-1, 0}, {0, 0}}};
constexpr unsigned kAllCells = 15, kUpper = 3, kLower = 12, kLeft = 5, kRight = 10;
constexpr unsigned kFallingDiagonal = 9, kRisingDiagonal = 6;

bool has(unsigned cells, unsigned i) { return (cells >> i & 1) != 0; }

// Returns whether the sea cell `i` of `kCellsAroundCorner` counts as fogged. The sea has no fog of its own.
// But where the edge of the fog reaches the shore, it should continue in a straight line over the water.
bool countsAsFogged(unsigned i, unsigned fogged, unsigned sea) {
    const unsigned horizontal = i ^ 1, vertical = i ^ 2, diagonal = i ^ 3;
    if (has(sea, horizontal)) return has(fogged, vertical);
    if (has(sea, vertical)) return has(fogged, horizontal);
    if (has(fogged, horizontal) == has(fogged, vertical)) return has(fogged, vertical);
    return !has(fogged, diagonal);
}

// Returns the mask `fogged` plus the sea cells that count as fogged. If at least three of the four cells are
// sea, or two on a diagonal, returns kAllCells: then no edge is drawn at this corner.
unsigned withSea(unsigned fogged, unsigned sea) {
    if (std::popcount(sea) > 2 || sea == kFallingDiagonal || sea == kRisingDiagonal) return kAllCells;
    unsigned result = fogged;
    for (unsigned i = 0; i < kCellsAroundCorner.size(); ++i)
        if (has(sea, i) && countsAsFogged(i, fogged, sea)) result |= 1U << i;
    return result;
}

}  // namespace

Fog::Fog(const ContinentConfiguration& continent, const FogDensity& density)
    : continent_(continent),
      density_(density),
      sheet_(Sheet::load(ScreenGameStylesheet::fogImageSheet)),
      drifting_({.extraGoals = {{&driftOffset_, kBankSpacing}},
                 .time = kDriftTime * 1000,
                 .loops = Tween::kForever}) {
    for (size_t variant = 0; variant < edgeFrames_.size(); ++variant)
        for (size_t mask = 1; mask < edgeFrames_[variant].size(); ++mask)
            edgeFrames_[variant][mask] = sheet_->frame(fmt::format("fog{}_{:02}", variant, mask));
    for (const size_t mask : {7, 11, 13, 14})
        clearingFrames_[mask] = sheet_->frame(fmt::format("clearing_{:02}", mask));
    for (size_t i = 0; i < bankFrames_.size(); ++i) bankFrames_[i] = sheet_->frame(fmt::format("mist{}", i));
}

void Fog::draw(Painter& painter) const {
    const CellRange visibleRange = visibleCells(*this, continent_, 0);
    paintMist(painter, {(visibleRange.first.col - 1) * kCellSide, (visibleRange.first.row - 1) * kCellSide,
                        (visibleRange.last.col - visibleRange.first.col + 1) * kCellSide,
                        (visibleRange.last.row - visibleRange.first.row + 1) * kCellSide});
    for (CellCoord corner = visibleRange.first; corner.row <= visibleRange.last.row + 1; ++corner.row)
        for (corner.col = visibleRange.first.col; corner.col <= visibleRange.last.col + 1; ++corner.col)
            paintEdge(painter, corner);
}

void Fog::paintMist(Painter& painter, const Rect& visibleRect) const {
    const FogTint mist{.fog = density_,
                       .sea = FogDensity::Sea::kOpen,
                       .openColor = {kMist.r, kMist.g, kMist.b, 0},
                       .foggedColor = kMist};
    const auto last = static_cast<size_t>(visibleRect.bottom() / kBankRowHeight + 1);
    for (auto row = static_cast<size_t>(visibleRect.y / kBankRowHeight); row <= last; ++row) {
        const Sheet::Frame& bank = *bankFrames_[row % bankFrames_.size()];
        const Rect box = bank.rect();
        const double start =
            std::fmod(static_cast<double>(row) * 0.382, 1) * kBankSpacing - driftOffset_ + box.x;
        const double firstOffset = std::floor((visibleRect.x - start) / kBankSpacing) * kBankSpacing;
        for (double bankStart = start + firstOffset; bankStart < visibleRect.right();
             bankStart += kBankSpacing)
            mist.paint(painter, sheet_->texture(), sheet_->uvOf(bank.sourceRect),
                       {bankStart, static_cast<double>(row) * kBankRowHeight + box.y, box.width, box.height});
    }
}

void Fog::paintEdge(Painter& painter, CellCoord corner) const {
    CornerCells cells{corner};
    unsigned lifting = 0;
    double remainingFog = 0;  // highest density of the cells whose fog is lifting
    for (unsigned i = 0; i < kCellsAroundCorner.size(); ++i) {
        const CellCoord cell = corner + kCellsAroundCorner[i];
        const double fog = density_.densityOfCell(cell);
        if (density_.isSea(cell)) {
            cells.sea |= 1U << i;
        } else if (fog == 1) {
            cells.fogged |= 1U << i;
        } else if (fog > 0) {
            lifting |= 1U << i;
            remainingFog = std::max(remainingFog, fog);
        }
    }
    paintEdge(painter, cells, 1 - remainingFog);
    cells.fogged |= lifting;
    if (lifting) paintEdge(painter, cells, remainingFog);
}

void Fog::paintEdge(Painter& painter, const CornerCells& cells, double density) const {
    const unsigned fogged = withSea(cells.fogged, cells.sea);
    if (fogged == 0 || fogged == kAllCells) return;
    const bool surroundsOpenCell = std::popcount(fogged) == 3 && cells.sea == 0;
    const double clearing =
        surroundsOpenCell ? clearingAround(cells.corner + kCellsAroundCorner[std::countr_one(fogged)]) : 0;
    const auto variant = static_cast<size_t>((cells.corner.col & 1) + 2 * (cells.corner.row & 1));
    const CornerCells edgeCells{cells.corner, fogged, cells.sea};
    if (clearing < 1) paintPiece(painter, *edgeFrames_[variant][fogged], edgeCells, density * (1 - clearing));
    if (clearing > 0) paintPiece(painter, *clearingFrames_[fogged], edgeCells, density * clearing);
}

// Draws one image of the fog's edge. Where the edge crosses a shore, it fades out over the water.
void Fog::paintPiece(Painter& painter, const Sheet::Frame& piece, const CornerCells& cells,
                     double density) const {
    constexpr double kFadeEnd = 8, kFadeWidth = kCellSide / 2 - kFadeEnd;
    const auto reachesShoreAt = [&](unsigned side) {
        return (cells.sea & side) != 0 && (cells.fogged & side) != 0 && (cells.fogged & side) != side;
    };
    const bool fadesTop = reachesShoreAt(kUpper), fadesBottom = reachesShoreAt(kLower),
               fadesLeft = reachesShoreAt(kLeft), fadesRight = reachesShoreAt(kRight);
    const Rect box = piece.rect();
    const double left = fadesLeft ? std::max(box.x, kFadeEnd) : box.x,
                 top = fadesTop ? std::max(box.y, kFadeEnd) : box.y;
    const double right = fadesRight ? std::min(box.right(), -kFadeEnd) : box.right();
    const double bottom = fadesBottom ? std::min(box.bottom(), -kFadeEnd) : box.bottom();
    if (left >= right || top >= bottom) return;

    const Rect uv = sheet_->uvOf(piece.sourceRect);
    const Point cornerPosition{(cells.corner.col - 1) * kCellSide, (cells.corner.row - 1) * kCellSide};
    const auto vertexAt = [&](Point offset) {
        double opacity = density;
        if (fadesLeft || fadesRight) opacity *= (std::abs(offset.x) - kFadeEnd) / kFadeWidth;
        if (fadesTop || fadesBottom) opacity *= (std::abs(offset.y) - kFadeEnd) / kFadeWidth;
        return Painter::Corner{cornerPosition + offset,
                               {uv.x + (offset.x - box.x) / box.width * uv.width,
                                uv.y + (offset.y - box.y) / box.height * uv.height},
                               {.a = static_cast<float>(opacity)}};
    };
    painter.drawQuad(&sheet_->texture(), {vertexAt({left, top}), vertexAt({right, top}),
                                          vertexAt({right, bottom}), vertexAt({left, bottom})});
}

// Returns the opacity of the wider edge (`clearingFrames_`) around a cell. It is above 0 only if the cell
// contains the house or a site, and all neighbouring cells have fog.
double Fog::clearingAround(CellCoord coord) const {
    if (!continent_.contains(coord) || at(continent_.explorationLayer.map, coord) == 0) return 0;
    double fog = 1;
    for (int row = -1; row <= 1; ++row)
        for (int col = -1; col <= 1; ++col)
            if (row != 0 || col != 0)
                fog = std::min(fog, density_.densityOfCell(coord + CellCoord{col, row}));
    return fog;
}
