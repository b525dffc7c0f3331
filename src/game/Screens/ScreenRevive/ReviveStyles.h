#pragma once

#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/widgets/LoadingBar.h"

namespace ReviveStyles {

inline constexpr auto imageSheet = "assets/ScreenRevive/Revive-sheet.png";

inline const ImageParams DeadDiru{.image = imageSheet, .frame = "revive_diru"};

// The price stands to the left of the coin.
inline const ButtonStyle ReviveNow{
    .look = ButtonStyle::Frames{imageSheet, "bt_revive_notpressed", "bt_revive_pressed"},
    .label = {.font = GeneralStylesheet::kFont,
              .size = 16,
              .color = {GeneralStylesheet::colors::black},
              .offset = {-4, -1}}};

inline const LoadingBar::Params Revive{
    .backgroundImage = ImageParams{.image = imageSheet, .frame = "revivemeter_bg"},
    .foregroundImage = ImageParams{.image = imageSheet, .frame = "revivemeter_frame"},
    .fillImages = {{.image = {.image = GeneralStylesheet::scaledBarImageSheet, .frame = "revivemeter_fill"},
                    .animation = LoadingBar::Animation::kScale,
                    .minScale = {0.00001, 1},
                    .maxScale = {102, 1}}},
    .fillOffset = {-102, 0},
    .fillAnchor = {0, 0.5},
    .mask = "assets/ScreenRevive/revivemeter_mask.png",
    .speed = 0.05};

}  // namespace ReviveStyles
