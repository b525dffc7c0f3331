#pragma once

#include "game/Widgets/GeneralStylesheet.h"

namespace ScreenGame2Stylesheet {

using Sheets::rewardImageSheet;
using Sheets::spritesImageSheet;
inline constexpr auto blockImageSheet = "assets/ScreenGame2/GameTile2-sheet.png";
inline constexpr auto floorImageSheet = "assets/ScreenGame2/Floor-sheet.png";

namespace text {

using namespace GeneralStylesheet;

// clang-format off
inline const TextStyle EnemyLifeHolderLabel  {kFont, 20, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle EnemyAttackHolderLabel{kFont, 20, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle EnemyDamageText       {kDamageFont, 20, colors::blood, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle DamageBonusText       {kDamageFont, 12, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle ConsumableAmountLabel {kFont, 11, colors::black, {}};
inline const TextStyle LevelUpPopupTitle     {kFont, 16, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle LevelUpPopupLevel     {kFont, 30, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle LevelUpReward         {kFont, 16, colors::white, GeneralStylesheet::text::kShadowLeft};
inline const TextStyle LevelUpRewardAmount   {kFont, 20, colors::black, {}};
// clang-format on

}  // namespace text

}  // namespace ScreenGame2Stylesheet
