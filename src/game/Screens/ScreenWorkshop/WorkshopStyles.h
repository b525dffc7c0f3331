#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace WorkshopStyles {

using GeneralStylesheet::workShopImageSheet;

inline ButtonStyle tab(const char* frame, const char* pressedFrame) {
    ButtonStyle style = GeneralStylesheet::button::labelled({workShopImageSheet, frame, pressedFrame}, 14);
    style.label.offset = {2, -1};
    return style;
}

inline const ImageParams Background{.image = "assets/ScreenWorkshop/bg_workshop.png", .size = {568, 384}};

// Not a mistake: tabs use the image "tab_pressed" while they aren't pressed. Only the selected tab is raised.
inline const ButtonStyle TabButton = tab("tab_pressed", "tab_notpressed");
inline const ButtonStyle SelectedTabButton = tab("tab_notpressed", "tab_notpressed");

}  // namespace WorkshopStyles
