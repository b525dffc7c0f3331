#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace HomeStyles {

inline constexpr auto imageSheet = "assets/ScreenHome/ScreenHome-sheet.png";

inline const ImageParams Background{.image = "assets/ScreenHome/bg_home.png", .size = {568, 384}};
inline const ImageParams Title{.image = imageSheet, .frame = "game_title"};

// The text "Touch anywhere to start." is white. Its shadows form a dark outline, as in the title.
inline const TextStyle Start = [] {
    TextStyle style = GeneralStylesheet::text::WhiteText;
    constexpr Color kOutlineColor = colorFromBytes(58, 27, 42);
    style.shadows.clear();
    for (const Point direction :
         {Point{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {0.7, 0.7}, {-0.7, 0.7}, {0.7, -0.7}, {-0.7, -0.7}})
        style.shadows.push_back({.offset = direction * 1.6, .color = kOutlineColor});
    style.shadows.push_back({.offset = {0, 2.8}, .color = kOutlineColor});
    return style;
}();

namespace button {

using Frames = ButtonStyle::Frames;

inline const ButtonStyle MoreGames{Frames{imageSheet, "bt_moregames_notpressed", "bt_moregames_pressed"}};
inline const ButtonStyle Facebook{Frames{imageSheet, "bt_facebook_notpressed", "bt_facebook_pressed"}};
inline const ButtonStyle Settings{Frames{imageSheet, "bt_options_notpressed", "bt_options_pressed"}};
inline const ButtonStyle Tutorial{Frames{imageSheet, "bt_help_notpressed", "bt_help_pressed"}};

}  // namespace button

}  // namespace HomeStyles
