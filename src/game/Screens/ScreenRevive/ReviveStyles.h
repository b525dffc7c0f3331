#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace ReviveStyles {

inline constexpr auto imageSheet = "assets/ScreenRevive/Revive-sheet.png";

inline const ImageParams DeadDiru{.image = imageSheet, .frame = "revive_diru"};

// The label is the price, to the left of the coin in the image.
inline const ButtonStyle ReviveNow{
    .look = ButtonStyle::Frames{imageSheet, "bt_revive_notpressed", "bt_revive_pressed"},
    .label = {.font = GeneralStylesheet::kFont,
              .size = 16,
              .color = {GeneralStylesheet::colors::black},
              .offset = {-4, -1}}};

inline const LoadingBar::Params Revive = meterBar({.name = "revivemeter",
                                                   .sheet = imageSheet,
                                                   .fillSheet = GeneralStylesheet::scaledBarImageSheet,
                                                   .maskFolder = "assets/ScreenRevive/",
                                                   .length = 204});

}  // namespace ReviveStyles
