#pragma once

#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/widgets/LoadingBar.h"

namespace ReviveStyles {

inline constexpr auto imageSheet = "assets/ScreenRevive/Revive-sheet.png";

inline const ImageParams DeadDiru{.image = imageSheet, .frame = "revive_diru"};

inline const TextStyle Words{GeneralStylesheet::kFont, 16, GeneralStylesheet::colors::cream,
                             GeneralStylesheet::text::kOutline};

// The price stands to the left of the coin.
inline const ButtonStyle ReviveNow = [] {
    ButtonStyle style =
        GeneralStylesheet::button::labelled({imageSheet, "bt_revive_notpressed", "bt_revive_pressed"}, 16);
    style.label.offset = {-4, -1};
    return style;
}();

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
