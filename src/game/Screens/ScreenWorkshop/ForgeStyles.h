#pragma once

#include "game/Configs/Collectibles.h"
#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/scroll/ScrollList.h"

namespace ForgeStyles {

inline constexpr auto imageSheet = "assets/ScreenWorkshop/Forge-sheet.png";

inline constexpr Color red = colorFromBytes(212, 0, 0);

namespace button {

using GeneralStylesheet::button::labelled;

inline const ButtonStyle Craft = labelled({imageSheet, "bt_crafting_notpressed", "bt_crafting_pressed"}, 17);
inline const ButtonStyle Disabled = labelled({imageSheet, "bt_crafting_off", "bt_crafting_off"}, 14);
inline const ButtonStyle Diamond = [] {
    ButtonStyle style = labelled({imageSheet, "bt_fincrafting_notpressed", "bt_fincrafting_pressed"}, 17);
    style.label.offset.x = -12;  // left of the diamond in the image
    return style;
}();

}  // namespace button

namespace text {

using GeneralStylesheet::kFont;
using GeneralStylesheet::colors::black;

// clang-format off
inline const TextStyle MaterialName             {kFont, 12, black, {}};
inline const TextStyle MaterialQuantity         {kFont, 15, black, {}};
inline const TextStyle BlueprintTitle           {kFont, 15, black, {}};
inline const TextStyle BlueprintDescription     {kFont, 13, black, {}};
inline const TextStyle BlueprintDescriptionLocked{kFont, 13, red, {}};
inline const TextStyle BlueprintDescriptionReady{kFont, 15, colorFromBytes(1, 119, 4), {}};
inline const TextStyle BlueprintCraftTimer      {kFont, 15, black, {}};
// clang-format on

}  // namespace text

inline const TableViewStyle Vertical{.disableFocus = true, .minBorder = 80, .maxBorder = 295};

}  // namespace ForgeStyles
