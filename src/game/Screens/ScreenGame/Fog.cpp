#include "game/Screens/ScreenGame/Fog.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogTint.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"

namespace {

constexpr Color kMist{0.86F, 0.87F, 0.97F, 0.95F};
constexpr double kBankWay = 340;   // units from one bank of mist to the next beside it
constexpr double kBankRow = 57;    // and to the next below it
constexpr double kDriftTime = 48;  // seconds in which a bank comes to where the next one was

// The four cells that meet at the upper left corner of a cell, from that cell; a bit for each.
constexpr std::array<CellCoord, 4> kAround{{{-1, -1}, {0, -1}, {-1, 0}, {0, 0}}};
constexpr unsigned kAllCells = 15, kUpper = 3, kLower = 12, kLeft = 5, kRight = 10;
constexpr unsigned kFalling = 9, kRising = 6;  // the cells of a diagonal

bool has(unsigned cells, unsigned i) { return (cells >> i & 1) != 0; }

// A cell of the sea counts as what lets the edge between open and hidden land run straight on over it.
bool countsAsFogged(unsigned i, unsigned fogged, unsigned sea) {
    const unsigned beside = i ^ 1, below = i ^ 2, opposite = i ^ 3;
    if (has(sea, beside)) return has(fogged, below);
    if (has(sea, below)) return has(fogged, beside);
    if (has(fogged, beside) == has(fogged, below)) return has(fogged, below);
    return !has(fogged, opposite);
}

// Between land and sea there is no edge.
unsigned withSea(unsigned fogged, unsigned sea) {
    if (std::popcount(sea) > 2 || sea == kFalling || sea == kRising) return kAllCells;
    unsigned result = fogged;
    for (unsigned i = 0; i < kAround.size(); ++i)
        if (has(sea, i) && countsAsFogged(i, fogged, sea)) result |= 1U << i;
    return result;
}

}  // namespace

Fog::Fog(const ContinentConfiguration& continent, const FogDensity& density)
    : continent_(continent),
      density_(density),
      sheet_(Sheet::load(ScreenGameStylesheet::fogImageSheet)),
      drifting_(
          {.extraGoals = {{&drifted_, kBankWay}}, .time = kDriftTime * 1000, .loops = Tween::kForever}) {
    for (size_t turn = 0; turn < pieces_.size(); ++turn)
        for (size_t mask = 1; mask < pieces_[turn].size(); ++mask)
            pieces_[turn][mask] = sheet_->frame(fmt::format("fog{}_{:02}", turn, mask));
    for (const size_t mask : {7, 11, 13, 14})
        clearings_[mask] = sheet_->frame(fmt::format("clearing_{:02}", mask));
    for (size_t i = 0; i < banks_.size(); ++i) banks_[i] = sheet_->frame(fmt::format("mist{}", i));
}

void Fog::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, 0);
    paintMist(painter, {(seen.first.col - 1) * kCellSize, (seen.first.row - 1) * kCellSize,
                        (seen.last.col - seen.first.col + 1) * kCellSize,
                        (seen.last.row - seen.first.row + 1) * kCellSize});
    for (CellCoord corner = seen.first; corner.row <= seen.last.row + 1; ++corner.row)
        for (corner.col = seen.first.col; corner.col <= seen.last.col + 1; ++corner.col)
            paintEdge(painter, corner);
}

void Fog::paintMist(Painter& painter, const Rect& seen) const {
    const FogTint mist{.fog = density_,
                       .sea = FogDensity::Sea::kOpen,
                       .openColor = {kMist.r, kMist.g, kMist.b, 0},
                       .foggedColor = kMist};
    const auto last = static_cast<size_t>(seen.bottom() / kBankRow + 1);
    for (auto row = static_cast<size_t>(seen.y / kBankRow); row <= last; ++row) {
        const Sheet::Frame& bank = *banks_[row % banks_.size()];
        const Rect box = bank.rect();
        const double start = std::fmod(static_cast<double>(row) * 0.382, 1) * kBankWay - drifted_ + box.x;
        const double before = std::floor((seen.x - start) / kBankWay) * kBankWay;
        for (double bankStart = start + before; bankStart < seen.right(); bankStart += kBankWay)
            mist.paint(painter, sheet_->texture(), sheet_->uvOf(bank.sourceRect),
                       {bankStart, static_cast<double>(row) * kBankRow + box.y, box.width, box.height});
    }
}

void Fog::paintEdge(Painter& painter, CellCoord corner) const {
    CornerCells cells{corner};
    unsigned lifting = 0;
    double left = 0;  // of the fog that is lifting
    for (unsigned i = 0; i < kAround.size(); ++i) {
        const CellCoord cell = corner + kAround[i];
        const double fog = density_.densityOfCell(cell);
        if (density_.isSea(cell)) {
            cells.sea |= 1U << i;
        } else if (fog == 1) {
            cells.fogged |= 1U << i;
        } else if (fog > 0) {
            lifting |= 1U << i;
            left = std::max(left, fog);
        }
    }
    paintEdge(painter, cells, 1 - left);
    cells.fogged |= lifting;
    if (lifting) paintEdge(painter, cells, left);
}

void Fog::paintEdge(Painter& painter, const CornerCells& cells, double density) const {
    const unsigned fogged = withSea(cells.fogged, cells.sea);
    if (fogged == 0 || fogged == kAllCells) return;
    const bool goesRoundOpenCell = std::popcount(fogged) == 3 && cells.sea == 0;
    const double clearing =
        goesRoundOpenCell ? clearingRound(cells.corner + kAround[std::countr_one(fogged)]) : 0;
    const auto turn = static_cast<size_t>((cells.corner.col & 1) + 2 * (cells.corner.row & 1));
    const CornerCells shown{cells.corner, fogged, cells.sea};
    if (clearing < 1) paintPiece(painter, *pieces_[turn][fogged], shown, density * (1 - clearing));
    if (clearing > 0) paintPiece(painter, *clearings_[fogged], shown, density * clearing);
}

// An edge that has reached a shore fades over the water.
void Fog::paintPiece(Painter& painter, const Sheet::Frame& piece, const CornerCells& cells,
                     double density) const {
    constexpr double kEnd = 8, kFade = kCellSize / 2 - kEnd;
    const auto endsAt = [&](unsigned side) {
        return (cells.sea & side) != 0 && (cells.fogged & side) != 0 && (cells.fogged & side) != side;
    };
    const bool above = endsAt(kUpper), below = endsAt(kLower), before = endsAt(kLeft), after = endsAt(kRight);
    const Rect box = piece.rect();
    const double left = before ? std::max(box.x, kEnd) : box.x, top = above ? std::max(box.y, kEnd) : box.y;
    const double right = after ? std::min(box.right(), -kEnd) : box.right();
    const double bottom = below ? std::min(box.bottom(), -kEnd) : box.bottom();
    if (left >= right || top >= bottom) return;

    const Rect part = sheet_->uvOf(piece.sourceRect);
    const Point middle{(cells.corner.col - 1) * kCellSize, (cells.corner.row - 1) * kCellSize};
    const auto corner = [&](Point spot) {
        double opacity = density;
        if (before || after) opacity *= (std::abs(spot.x) - kEnd) / kFade;
        if (above || below) opacity *= (std::abs(spot.y) - kEnd) / kFade;
        return Painter::Corner{middle + spot,
                               {part.x + (spot.x - box.x) / box.width * part.width,
                                part.y + (spot.y - box.y) / box.height * part.height},
                               {.a = static_cast<float>(opacity)}};
    };
    painter.drawQuad(&sheet_->texture(), {corner({left, top}), corner({right, top}), corner({right, bottom}),
                                          corner({left, bottom})});
}

// The house and a site get more room while they are alone in the fog: else its edge would look out from
// behind them. From 0 to 1.
double Fog::clearingRound(CellCoord coord) const {
    if (!continent_.contains(coord) || at(continent_.explorationLayer.map, coord) == 0) return 0;
    double fog = 1;
    for (int row = -1; row <= 1; ++row)
        for (int col = -1; col <= 1; ++col)
            if (row != 0 || col != 0)
                fog = std::min(fog, density_.densityOfCell(coord + CellCoord{col, row}));
    return fog;
}
