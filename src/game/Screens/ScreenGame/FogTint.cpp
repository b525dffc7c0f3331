#include "game/Screens/ScreenGame/FogTint.h"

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

void FogTint::paint(Painter& painter, const Texture& texture, const Rect& uv, const Rect& rect) const {
    if (const auto thickness = fog.uniformDensity(rect, sea)) {
        const Color color = mix(openColor, foggedColor, *thickness);
        if (color.a > 0) painter.drawTexture(texture, uv, rect, {}, color);
        return;
    }
    const std::vector<double> across = cuts(rect.x, rect.right()), down = cuts(rect.y, rect.bottom());
    std::vector<Painter::Corner> corners;
    for (const double y : down)
        for (const double x : across)
            corners.push_back(
                {{x, y},
                 {uv.x + (x - rect.x) / rect.width * uv.width, uv.y + (y - rect.y) / rect.height * uv.height},
                 mix(openColor, foggedColor, fog.densityAt({x, y}, sea))});
    for (size_t row = 0; row + 1 < down.size(); ++row)
        for (size_t col = 0; col + 1 < across.size(); ++col) {
            const Painter::Corner* first = &corners[row * across.size() + col];
            const Painter::Corner* below = first + across.size();
            if (first[0].color.a + first[1].color.a + below[0].color.a + below[1].color.a > 0)
                painter.drawQuad(&texture, {first[0], first[1], below[1], below[0]});
        }
}
