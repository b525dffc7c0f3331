#pragma once

namespace ScreenGameStylesheet {

inline constexpr auto tilesImageSheet = "assets/ScreenGame/GameTiles-sheet.png";
inline constexpr auto fogImageSheet = "assets/ScreenGame/Fog-sheet.png";
inline constexpr auto waterImage = "assets/Background/BackgroundWater-sheet.png";

}  // namespace ScreenGameStylesheet
