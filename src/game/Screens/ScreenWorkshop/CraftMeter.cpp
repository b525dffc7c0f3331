#include "game/Screens/ScreenWorkshop/CraftMeter.h"

#include <fmt/format.h>

#include "game/Screens/ScreenWorkshop/ForgeStyles.h"

namespace {

constexpr double kLength = 161;   // of the full bar
constexpr double kFillWidth = 2;  // of its picture

LoadingBar::Params craftBar() {
    return {.backgroundImage = ImageParams{.image = ForgeStyles::imageSheet, .frame = "craftmeter_bg"},
            .foregroundImage = ImageParams{.image = ForgeStyles::imageSheet, .frame = "craftmeter_frame"},
            .fillImages = {{.image = {.image = GeneralStylesheet::scaledBarImageSheet,
                                      .frame = "craftmeter_fill"},
                            .animation = LoadingBar::Animation::kScale,
                            .minScale = {0.00001, 1},
                            .maxScale = {kLength / kFillWidth, 1}}},
            .fillOffset = {-kLength / 2, 0},
            .fillAnchor = {0, 0.5},
            .mask = "assets/ScreenWorkshop/craftmeter_mask.png"};
}

}  // namespace

CraftMeter::CraftMeter()
    : bar_(add<LoadingBar>(craftBar())),
      label_(add<StyledText>({.style = ForgeStyles::text::BlueprintCraftTimer,
                              .label = "Loading...",
                              .position = {-kLength / 2, 18},
                              .anchor = {0, 0.5}})) {}

void CraftMeter::update(double percent, double timeLeft) {
    bar_.setValue(percent);
    const int seconds = static_cast<int>(timeLeft);
    label_.setText(fmt::format("{:02}:{:02}:{:02} left", seconds / 3600, seconds / 60 % 60, seconds % 60));
}
