#include "game/Screens/ScreenWorkshop/CraftMeter.h"

#include <fmt/format.h>

#include "game/Screens/ScreenWorkshop/ForgeStyles.h"

namespace {
constexpr double kLength = 161;  // width of the full bar
}

CraftMeter::CraftMeter()
    : bar_(add<LoadingBar>(meterBar({.name = "craftmeter",
                                     .sheet = ForgeStyles::imageSheet,
                                     .fillSheet = GeneralStylesheet::scaledBarImageSheet,
                                     .maskFolder = "assets/ScreenWorkshop/",
                                     .length = kLength}))),
      label_(add<StyledText>({.style = ForgeStyles::text::BlueprintCraftTimer,
                              .label = "Loading...",
                              .position = {-kLength / 2, 18},
                              .anchor = {0, 0.5}})) {}

void CraftMeter::update(double percent, double timeLeft) {
    bar_.setValue(percent);
    const int seconds = static_cast<int>(timeLeft);
    label_.setText(fmt::format("{:02}:{:02}:{:02} left", seconds / 3600, seconds / 60 % 60, seconds % 60));
}
