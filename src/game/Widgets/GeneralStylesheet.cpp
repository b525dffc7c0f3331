#include "game/Widgets/GeneralStylesheet.h"

#include "platform/Sheet.h"

void GeneralStylesheet::preloadSheets() {
    static std::vector<std::shared_ptr<const Sheet>> sheets;
    if (!sheets.empty()) return;
    for (const char* image : {generalImageSheet, tilesImageSheet}) {
        sheets.push_back(Sheet::load(image));
        sheets.back()->texture().preload();
    }
}

namespace GeneralStylesheet::border {

BorderStyle framed(const std::string& prefix, double inset, Fit edges) {
    const auto piece = [&](const char* name, Fit fit, Insets insets) {
        return BorderPieceStyle{
            .image = {.image = tilesImageSheet, .frame = prefix + name}, .fit = fit, .insets = insets};
    };
    const Insets across{.left = inset, .right = inset};
    const Insets down{.top = inset, .bottom = inset};
    return {.topBorder = piece("_border_top", edges, across),
            .bottomBorder = piece("_border_bottom", edges, across),
            .leftBorder = piece("_border_left", edges, down),
            .rightBorder = piece("_border_right", edges, down),
            .topLeftCorner = piece("_corner_topleft", Fit::kNatural, {}),
            .topRightCorner = piece("_corner_topright", Fit::kNatural, {}),
            .bottomRightCorner = piece("_corner_botright", Fit::kNatural, {}),
            .bottomLeftCorner = piece("_corner_botleft", Fit::kNatural, {})};
}

}  // namespace GeneralStylesheet::border
