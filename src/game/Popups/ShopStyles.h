// Styles of the shop tab, and of the shop popup and its rows.
#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace ShopStyles {

using GeneralStylesheet::shopImageSheet;

namespace button {

using GeneralStylesheet::button::labelled;

// clang-format off
inline const ButtonStyle Buy          = labelled({shopImageSheet, "bt_get_notpressed", "bt_get_pressed"}, 14);
inline const ButtonStyle BuyPopup     = labelled({shopImageSheet, "bt_buy_popup_notpressed", "bt_buy_popup_pressed"}, 14);
inline const ButtonStyle BuyPopupBlue = labelled({shopImageSheet, "bt_entersite_notpressed", "bt_entersite_pressed"}, 14);
// clang-format on

}  // namespace button

namespace text {

using GeneralStylesheet::kFont;
using GeneralStylesheet::colors::black;

inline const TextStyle Description{kFont, 11, black, {}};
inline const TextStyle Price{kFont, 14, black, {}};
inline const TextStyle IAPPrice{"", 14, black, {}};  // system font, which has all currency symbols
inline const TextStyle ConsumablesHolder{kFont, 14, GeneralStylesheet::colors::white, {}};

}  // namespace text

}  // namespace ShopStyles
