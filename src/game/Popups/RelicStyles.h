// Styles of the relics tab and of the relic popup.
#pragma once

#include "game/Widgets/GeneralStylesheet.h"
#include "zblibrary/scroll/ScrollList.h"

namespace RelicStyles {

inline constexpr auto imageSheet = "assets/ScreenWorkshop/Relics-sheet.png";

namespace text {

using GeneralStylesheet::kFont;
using GeneralStylesheet::colors::black;

// clang-format off
inline const TextStyle RelicGroupTitle{kFont, 12, black, {}};
inline const TextStyle Reward         {kFont, 13, GeneralStylesheet::colors::white,
                                       GeneralStylesheet::text::kShadowLeft};
inline const TextStyle RelicsCollected{kFont, 17, GeneralStylesheet::colors::white,
                                       GeneralStylesheet::text::kShadowLeft};
// clang-format on

}  // namespace text

inline const ButtonStyle Green =
    GeneralStylesheet::button::labelled({imageSheet, "bt_claim_notpressed", "bt_claim_pressed"}, 14);

inline const TableViewStyle Vertical{.gap = -10, .disableFocus = true, .minBorder = 80, .maxBorder = 280};

}  // namespace RelicStyles
