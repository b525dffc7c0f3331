// Image sheets that several parts of the game use. A sheet that only one screen uses is named in the folder
// of this screen.
#pragma once

namespace Sheets {

inline constexpr auto generalImageSheet = "assets/General/General-sheet.png";
inline constexpr auto tilesImageSheet = "assets/General/Tiles-sheet.png";
inline constexpr auto relicImageSheet = "assets/General/Relics-sheet.png";
inline constexpr auto toolsImageSheet = "assets/General/Tools-sheet.png";
inline constexpr auto dialogueImageSheet = "assets/General/Dialogue-sheet.png";
inline constexpr auto blueprintImageSheet = "assets/General/BlueprintPopup-sheet.png";
inline constexpr auto balloonImageSheet = "assets/General/Balloon-sheet.png";
inline constexpr auto mineImageSheet = "assets/Background/BackgroundMine-sheet.png";
inline constexpr auto levelSelectionImageSheet = "assets/ScreenLevelSelection/LevelSelection-sheet.png";
inline constexpr auto hudImageSheet = "assets/ScreenGame/Game-sheet.png";
inline constexpr auto scaledBarImageSheet = "assets/ScreenGame/ScaledBar-sheet.png";
inline constexpr auto spritesImageSheet = "assets/ScreenGame2/Game2Sprite-sheet.png";
inline constexpr auto rewardImageSheet = "assets/ScreenGame2/Reward-sheet.png";
inline constexpr auto shopImageSheet = "assets/ScreenWorkshop/Shop-sheet.png";
inline constexpr auto workShopImageSheet = "assets/ScreenWorkshop/Workshop-sheet.png";

}  // namespace Sheets
