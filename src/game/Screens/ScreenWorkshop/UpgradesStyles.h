#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace UpgradesStyles {

inline constexpr auto imageSheet = "assets/ScreenWorkshop/Upgrades-sheet.png";

inline const TextStyle ListCellTitle{GeneralStylesheet::kFont, 15, GeneralStylesheet::colors::black, {}};
inline const TextStyle ListCellDesc{GeneralStylesheet::kFont, 11, GeneralStylesheet::colors::black, {}};

inline const TextStyle Upgrade{GeneralStylesheet::kFont, 10, GeneralStylesheet::colors::black, {}};

inline const ButtonStyle Buy = [] {
    ButtonStyle style = GeneralStylesheet::button::labelled(
        {imageSheet, "bt_buywdiamonds_notpressed", "bt_buywdiamonds_pressed"}, 15);
    style.label.offset.x = -9;  // left of the diamond in the image
    return style;
}();

}  // namespace UpgradesStyles
