#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace SettingsStyles {

inline constexpr auto imageSheet = "assets/ScreenSettings/Settings-sheet.png";

using Frames = ButtonStyle::Frames;

// While it is pressed, a checkbox shows its next state.
inline const ButtonStyle CheckboxOn{Frames{imageSheet, "checkbox_on", "checkbox_off"}};
inline const ButtonStyle CheckboxOff{Frames{imageSheet, "checkbox_off", "checkbox_on"}};
inline const ButtonStyle Row{Frames{imageSheet, "switch_holder"}};
inline const ButtonStyle Wide =
    GeneralStylesheet::button::labelled({imageSheet, "bt_wide_notpressed", "bt_wide_pressed"}, 18);

}  // namespace SettingsStyles
