#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace LevelSelectionStyles {

inline constexpr auto imageSheet = Sheets::levelSelectionImageSheet;

inline const ImageParams Ocean{.image = GeneralStylesheet::tilesImageSheet, .frame = "tile_ocean"};
inline const ButtonStyle RightArrow{ButtonStyle::Frames{imageSheet, "scroll_arrow", "scroll_arrow"}};

inline const TextStyle BlackText{GeneralStylesheet::kFont, 12, GeneralStylesheet::colors::black, {}};
inline const TextStyle BalloonName{GeneralStylesheet::kFont, 20, GeneralStylesheet::colors::black, {}};

}  // namespace LevelSelectionStyles
