#include "game/Screens/ScreenGame/UnderFog.h"

#include <vector>

#include "game/Screens/ScreenGame/ContinentCells.h"

namespace {

// The two ends, and the borders and middles of cells between them.
std::vector<double> cuts(double from, double to) {
    constexpr double kHalf = kCellSize / 2;
    std::vector<double> result{from};
    for (double line = std::floor(from / kHalf + 1) * kHalf; line < to; line += kHalf) result.push_back(line);
    result.push_back(to);
    return result;
}

}  // namespace

void UnderFog::paint(Painter& painter, const Texture& texture, const Rect& part, const Rect& place) const {
    if (const auto thickness = fog.evenlyOver(place, sea)) {
        const Color color = mix(open, hidden, *thickness);
        if (color.a > 0) painter.picture(texture, part, place, {}, color);
        return;
    }
    const std::vector<double> across = cuts(place.x, place.right()), down = cuts(place.y, place.bottom());
    std::vector<Painter::Corner> corners;
    for (const double y : down)
        for (const double x : across)
            corners.push_back({{x, y},
                               {part.x + (x - place.x) / place.width * part.width,
                                part.y + (y - place.y) / place.height * part.height},
                               mix(open, hidden, fog.at({x, y}, sea))});
    for (size_t row = 0; row + 1 < down.size(); ++row)
        for (size_t col = 0; col + 1 < across.size(); ++col) {
            const Painter::Corner* first = &corners[row * across.size() + col];
            const Painter::Corner* below = first + across.size();
            if (first[0].color.a + first[1].color.a + below[0].color.a + below[1].color.a > 0)
                painter.quad(&texture, {first[0], first[1], below[1], below[0]});
        }
}
