#include "zblibrary/widgets/MeterBar.h"

LoadingBar::Params meterBar(const MeterBarParams& bar) {
    constexpr double kFillWidth = 2;  // width of the image NAME_fill, in units
    return {.position = bar.position,
            .backgroundImage = ImageParams{.image = bar.sheet, .frame = bar.name + "_bg"},
            .foregroundImage = ImageParams{.image = bar.sheet, .frame = bar.name + "_frame"},
            .fillImages = {{.image = {.image = bar.fillSheet, .frame = bar.name + "_fill"},
                            .animation = LoadingBar::Animation::kScale,
                            .minScale = {0.00001, 1},
                            .maxScale = {bar.length / kFillWidth, 1}}},
            .fillOffset = {-bar.length / 2, 0},
            .fillAnchor = {0, 0.5},
            .mask = bar.maskFolder + bar.name + "_mask.png",
            .speed = 0.05};
}
