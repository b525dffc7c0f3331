#include "game/Screens/ScreenGame/Fog.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/FogCover.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "platform/Painter.h"

namespace {

constexpr Color kMist{0.86F, 0.87F, 0.97F, 0.42F};
constexpr double kMistSize = 340;      // units until it repeats
constexpr double kDriftTime = 240000;  // ms until it lies as before
constexpr Point kDrift{5, 1};          // pictures in that time

// The four cells that meet at the upper left corner of a cell, from that cell; a bit for each.
constexpr std::array<Place, 4> kAround{{{-1, -1}, {0, -1}, {-1, 0}, {0, 0}}};
constexpr unsigned kAllCells = 15, kUpper = 3, kLower = 12, kLeft = 5, kRight = 10;

bool has(unsigned cells, unsigned i) { return (cells >> i & 1) != 0; }

// The sea counts as what lets the edge between open and hidden land run straight on over it. Between land and
// sea there is no edge.
unsigned withSea(unsigned fogged, unsigned sea) {
    if (std::popcount(sea) > 2 || sea == 6 || sea == 9) return kAllCells;
    unsigned result = fogged;
    for (unsigned i = 0; i < kAround.size(); ++i) {
        if (!has(sea, i)) continue;
        const unsigned beside = i ^ 1, below = i ^ 2, opposite = i ^ 3;
        const bool isFogged = has(sea, beside)                            ? has(fogged, below)
                              : has(sea, below)                           ? has(fogged, beside)
                              : has(fogged, beside) == has(fogged, below) ? has(fogged, below)
                                                                          : !has(fogged, opposite);
        if (isFogged) result |= 1U << i;
    }
    return result;
}

}  // namespace

Fog::Fog(const ContinentConfiguration& continent, const FogCover& cover)
    : continent_(continent),
      cover_(cover),
      sheet_(Sheet::load(ScreenGameStylesheet::fogImageSheet)),
      mist_(Texture::load(ScreenGameStylesheet::mistImage, Texture::Edge::kRepeat)),
      drifting_({.also = {{&drifted_.x, kDrift.x}, {&drifted_.y, kDrift.y}},
                 .time = kDriftTime,
                 .loops = Tween::kForever}) {
    for (size_t turn = 0; turn < pieces_.size(); ++turn)
        for (size_t mask = 1; mask < pieces_[turn].size(); ++mask)
            pieces_[turn][mask] = sheet_->frame(fmt::format("fog{}_{:02}", turn, mask));
    for (const size_t mask : {7, 11, 13, 14})
        clearings_[mask] = sheet_->frame(fmt::format("clearing_{:02}", mask));
}

void Fog::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, 0);
    for (Place place = seen.first; place.row <= seen.last.row; ++place.row)
        for (place.col = seen.first.col; place.col <= seen.last.col; ++place.col) paintMist(painter, place);
    for (Place corner = seen.first; corner.row <= seen.last.row + 1; ++corner.row)
        for (corner.col = seen.first.col; corner.col <= seen.last.col + 1; ++corner.col)
            paintEdge(painter, corner);
}

// Thins out from the middle of a cell towards the sea and open land.
void Fog::paintMist(Painter& painter, Place place) const {
    if (cover_.over(place) == 0) return;
    std::array<std::array<double, 3>, 3> thickness;
    for (int row = 0; row < 3; ++row)
        for (int col = 0; col < 3; ++col) {
            const Place next{place.col + col - 1, place.row + row - 1};
            thickness[static_cast<size_t>(row)][static_cast<size_t>(col)] =
                std::min({cover_.over(place), cover_.over({next.col, place.row}),
                          cover_.over({place.col, next.row}), cover_.over(next)});
        }
    const bool isEven = std::ranges::all_of(
        thickness, [&](const auto& row) { return std::ranges::count(row, thickness[1][1]) == 3; });
    const size_t step = isEven ? 2 : 1;
    const Point start{(place.col - 1) * kCellSize, (place.row - 1) * kCellSize};
    const auto corner = [&](size_t col, size_t row) {
        const Point at = start + Point{static_cast<double>(col), static_cast<double>(row)} * (kCellSize / 2);
        Color color = kMist;
        color.a *= static_cast<float>(thickness[row][col]);
        return Painter::Corner{at, at * (1 / kMistSize) + drifted_, color};
    };
    for (size_t row = 0; row < 2; row += step)
        for (size_t col = 0; col < 2; col += step)
            painter.quad(mist_.get(), {corner(col, row), corner(col + step, row),
                                       corner(col + step, row + step), corner(col, row + step)});
}

void Fog::paintEdge(Painter& painter, Place corner) const {
    unsigned fogged = 0, lifting = 0, sea = 0;
    double left = 0;  // of the fog that is lifting
    for (unsigned i = 0; i < kAround.size(); ++i) {
        const Place cell = corner + kAround[i];
        const double fog = cover_.over(cell);
        if (cover_.isSea(cell)) {
            sea |= 1U << i;
        } else if (fog == 1) {
            fogged |= 1U << i;
        } else if (fog > 0) {
            lifting |= 1U << i;
            left = std::max(left, fog);
        }
    }
    paintEdge(painter, corner, fogged, sea, 1 - left);
    if (lifting) paintEdge(painter, corner, fogged | lifting, sea, left);
}

void Fog::paintEdge(Painter& painter, Place corner, unsigned fogged, unsigned sea, double density) const {
    fogged = withSea(fogged, sea);
    if (fogged == 0 || fogged == kAllCells) return;
    const bool hasCorner = std::popcount(fogged) == 3 && sea == 0;
    const double clearing =
        hasCorner ? clearingRound(corner + kAround[static_cast<size_t>(std::countr_one(fogged))]) : 0;
    const auto paint = [&](const Sheet::Frame& frame, double shown) {
        // A border that has reached a shore ends half a cell farther on.
        const auto endsAt = [&](unsigned side) {
            return (sea & side) != 0 && (fogged & side) != 0 && (fogged & side) != side;
        };
        const bool up = endsAt(kUpper), down = endsAt(kLower), back = endsAt(kLeft), on = endsAt(kRight);
        const Point from{back ? 0.5 : 0, up ? 0.5 : 0}, to{on ? 0.5 : 1, down ? 0.5 : 1};
        const Rect part = sheet_->partOf(frame.packed);
        const Point start{(corner.col - 1.5) * kCellSize, (corner.row - 1.5) * kCellSize};
        const auto at = [&](double across, double along) {
            double opacity = shown;
            if (up) opacity *= 2 * along - 1;
            if (down) opacity *= 1 - 2 * along;
            if (back) opacity *= 2 * across - 1;
            if (on) opacity *= 1 - 2 * across;
            return Painter::Corner{start + Point{across, along} * kCellSize,
                                   {part.x + across * part.width, part.y + along * part.height},
                                   {.a = static_cast<float>(opacity)}};
        };
        painter.quad(&sheet_->texture(),
                     {at(from.x, from.y), at(to.x, from.y), at(to.x, to.y), at(from.x, to.y)});
    };
    const auto turn = static_cast<size_t>((corner.col & 1) + 2 * (corner.row & 1));
    if (clearing < 1) paint(*pieces_[turn][fogged], density * (1 - clearing));
    if (clearing > 0) paint(*clearings_[fogged], density * clearing);
}

// The house and a site get more room while they are alone in the fog: else its edge would look out from
// behind them. From 0 to 1.
double Fog::clearingRound(Place place) const {
    if (!continent_.contains(place) || at(continent_.explorationLayer.map, place) == 0) return 0;
    double fog = 1;
    for (int row = -1; row <= 1; ++row)
        for (int col = -1; col <= 1; ++col)
            if (row != 0 || col != 0) fog = std::min(fog, cover_.over(place + Place{col, row}));
    return fog;
}
