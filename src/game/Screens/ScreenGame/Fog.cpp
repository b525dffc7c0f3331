#include "game/Screens/ScreenGame/Fog.h"

#include <fmt/format.h>

#include <cmath>

#include "game/Screens/ScreenGame/ContinentCells.h"
#include "game/Screens/ScreenGame/ScreenGameStylesheet.h"
#include "platform/Painter.h"

namespace {

constexpr double kLiftTime = 500;  // ms
constexpr double kDensity = 0.9;   // in the midst of a piece

// The four cells that meet at the upper left corner of a cell, from that cell.
constexpr std::array<Place, 4> kAround{{{-1, -1}, {0, -1}, {-1, 0}, {0, 0}}};
constexpr unsigned kAllCells = 15;

// Always the same number for the same corner, so that the hearts stay where they are.
unsigned scatter(Place corner) {
    const auto mixed =
        static_cast<unsigned>(corner.col) * 73856093U ^ static_cast<unsigned>(corner.row) * 19349663U;
    return (mixed ^ mixed >> 13) * 1274126177U >> 8;
}

// Hearts lie together in long banks, with lighter fog between them.
bool isDeep(Place corner) {
    return std::sin(corner.col * 0.55 + 1.4 * std::sin(corner.row * 0.45)) + std::sin(corner.row * 0.8 + 1) >
           0.1;
}

}  // namespace

Fog::Fog(const ContinentConfiguration& continent)
    : continent_(continent), sheet_(Sheet::load(ScreenGameStylesheet::fogImageSheet)) {
    for (size_t turn = 0; turn < pieces_.size(); ++turn)
        for (size_t mask = 1; mask < pieces_[turn].size(); ++mask)
            pieces_[turn][mask] = sheet_->frame(fmt::format("fog{}_{:02}", turn, mask));
    for (size_t i = 0; i < hearts_.size(); ++i) hearts_[i] = sheet_->frame(fmt::format("heart{}", i));
}

void Fog::lift(Place place) {
    lifting_.remove_if([](const Lifting& each) { return each.tween.isOver(); });
    Lifting& lifting = lifting_.emplace_back(place);
    lifting.tween = Tween({.time = kLiftTime, .easing = Easing::outQuad, .onStep = [&lifting](double done) {
                               lifting.part = done;
                           }});
}

// Beyond the map it goes on as at its edge.
bool Fog::isFogged(Place place) const {
    place.col = std::clamp(place.col, 1, continent_.columns());
    place.row = std::clamp(place.row, 1, continent_.rows());
    return at(continent_.explorationLayerState, place) == kBlockStateIdle;
}

Fog::Around Fog::around(Place corner) const {
    Around result;
    for (unsigned i = 0; i < kAround.size(); ++i) {
        const Place cell{corner.col + kAround[i].col, corner.row + kAround[i].row};
        if (isFogged(cell)) result.fogged |= 1U << i;
        for (const Lifting& lifting : lifting_) {
            if (lifting.place != cell || lifting.part >= 1) continue;
            result.lifting |= 1U << i;
            result.left = std::max(result.left, 1 - lifting.part);
        }
    }
    return result;
}

void Fog::draw(Painter& painter) const {
    const CellRange seen = visibleCells(*this, continent_, 1);
    const auto forCorners = [&](auto&& action) {
        for (Place corner = seen.first; corner.row <= seen.last.row + 1; ++corner.row)
            for (corner.col = seen.first.col; corner.col <= seen.last.col + 1; ++corner.col)
                action(corner, Point{(corner.col - 1) * kCellSize, (corner.row - 1) * kCellSize},
                       around(corner));
    };
    forCorners([&](Place corner, Point place, const Around& cells) {
        const auto& pieces = pieces_[static_cast<size_t>((corner.col & 1) + 2 * (corner.row & 1))];
        // Where there was fog and still is, the two pieces together are as dense as either.
        const double density = (1 - (1 - kDensity) / (1 - kDensity * cells.left)) / kDensity;
        paint(painter, pieces[cells.fogged], place, density);
        if (cells.lifting) paint(painter, pieces[cells.fogged | cells.lifting], place, cells.left);
    });
    // Off the grid, and only in the midst of the fog.
    forCorners([&](Place corner, Point place, const Around& cells) {
        const unsigned number = scatter(corner);
        if ((cells.fogged | cells.lifting) != kAllCells || !isDeep(corner)) return;
        const Point aside{number / 8 % 24 - 12.0, number / 256 % 20 - 10.0};
        paint(painter, hearts_[number / 2 % hearts_.size()], place + aside, cells.lifting ? cells.left : 1);
    });
}

void Fog::paint(Painter& painter, const Sheet::Frame* frame, Point place, double density) const {
    if (!frame || density <= 0) return;
    painter.picture(sheet_->texture(), sheet_->partOf(frame->packed), frame->place(),
                    {.tx = place.x, .ty = place.y}, {.a = static_cast<float>(density)});
}
