#include "game/Screens/ScreenGame/FogTint.h"

#include <vector>

#include "game/Screens/ScreenGame/ContinentCells.h"

namespace {

// Returns where to cut the texture into quads: at `from` and `to`, and at all borders and centres of cells
// between them. Between two cuts, the fog changes linearly.
std::vector<double> cutPositions(double from, double to) {
    constexpr double kHalf = kCellSide / 2;
    std::vector<double> result{from};
    for (double line = std::floor(from / kHalf + 1) * kHalf; line < to; line += kHalf) result.push_back(line);
    result.push_back(to);
    return result;
}

}  // namespace

void FogTint::paint(Painter& painter, const Texture& texture, const Rect& uv, const Rect& rect) const {
    if (const auto density = fog.uniformDensity(rect, sea)) {
        const Color color = mix(openColor, foggedColor, *density);
        if (color.a > 0) painter.drawTexture(texture, uv, rect, {}, color);
        return;
    }
    const std::vector<double> xs = cutPositions(rect.x, rect.right()),
                              ys = cutPositions(rect.y, rect.bottom());
    std::vector<Painter::Corner> corners;
    for (const double y : ys)
        for (const double x : xs)
            corners.push_back(
                {{x, y},
                 {uv.x + (x - rect.x) / rect.width * uv.width, uv.y + (y - rect.y) / rect.height * uv.height},
                 mix(openColor, foggedColor, fog.densityAt({x, y}, sea))});
    for (size_t row = 0; row + 1 < ys.size(); ++row)
        for (size_t col = 0; col + 1 < xs.size(); ++col) {
            const Painter::Corner* first = &corners[row * xs.size() + col];
            const Painter::Corner* below = first + xs.size();
            if (first[0].color.a + first[1].color.a + below[0].color.a + below[1].color.a > 0)
                painter.drawQuad(&texture, {first[0], first[1], below[1], below[0]});
        }
}
