#include "game/Widgets/MeterBar.h"

#include "game/Widgets/GeneralStylesheet.h"

LoadingBar::Params meterBar(const std::string& name, double length, Point position) {
    using namespace GeneralStylesheet;
    constexpr double kFillWidth = 2;  // of the picture
    return {.position = position,
            .backgroundImage = ImageParams{.image = hudImageSheet, .frame = name + "_bg"},
            .foregroundImage = ImageParams{.image = hudImageSheet, .frame = name + "_frame"},
            .fillImages = {{.image = {.image = scaledBarImageSheet, .frame = name + "_fill"},
                            .animation = LoadingBar::Animation::kScale,
                            .minScale = {0.00001, 1},
                            .maxScale = {length / kFillWidth, 1}}},
            .fillOffset = {-length / 2, 0},
            .fillAnchor = {0, 0.5},
            .mask = "assets/ScreenGame/" + name + "_mask.png",
            .speed = 0.05};
}
