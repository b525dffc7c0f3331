// Styles of the equip tab, and of all popups that derive from `InfoPopup`.
#pragma once

#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/scroll/ScrollList.h"

namespace EquipStyles {

inline constexpr auto imageSheet = "assets/ScreenWorkshop/Equip-sheet.png";

inline const ImageParams Header{.image = imageSheet, .frame = "equipinfo_header"};
inline const ImageParams Divider{.image = imageSheet, .frame = "equipinfo_divider"};

namespace text {

using GeneralStylesheet::kFont;
using GeneralStylesheet::colors::black;
using GeneralStylesheet::text::kShadowLeft;

// clang-format off
inline const TextStyle Type       {kFont, 11, black, {}};
inline const TextStyle PickStat   {kFont, 14, colorFromBytes(132, 205, 255), kShadowLeft};
inline const TextStyle AttackStat {kFont, 14, colorFromBytes(255, 140, 130), kShadowLeft};
inline const TextStyle DefenseStat{kFont, 14, colorFromBytes(255, 214, 102), kShadowLeft};
inline const TextStyle Title      {kFont, 14, black, {}};
inline const TextStyle BigTitle   {kFont, 22, black, {}};
inline const TextStyle Description{kFont, 11, black, {}};
inline const TextStyle Green      {kFont, 12, colorFromBytes(1, 119, 4), {}};
// clang-format on

}  // namespace text

namespace button {

using GeneralStylesheet::button::labelled;

inline const ButtonStyle Back{
    ButtonStyle::Frames{imageSheet, "bt_closesmall_notpressed", "bt_closesmall_pressed"}};
inline const ButtonStyle Blue = labelled({imageSheet, "bt_entersite_notpressed", "bt_entersite_pressed"}, 14);

}  // namespace button

inline const TableViewStyle Horizontal{.orientation = TableViewStyle::Orientation::kHorizontal,
                                       .disableFocus = true,
                                       .minBorder = 50,
                                       .maxBorder = 445};

}  // namespace EquipStyles
