// Names of the game's settings in saved data. Their default values are in SettingsConfig.cpp.
#pragma once

#include <string_view>

inline constexpr std::string_view kSettingFirstPlay = "firstPlay";
inline constexpr std::string_view kSettingLowLifeAlertShown = "kAlreadyShownLowEnergyAlert";
// The energy that it costs to reveal a cell, or to hit a block or an enemy.
inline constexpr std::string_view kSettingEnergyForAction = "KEnergyForAction";
// Wall clock times in seconds; -1 if the hero is alive.
inline constexpr std::string_view kSettingReviveTime = "kReviveTime";  // when the dead hero will revive
inline constexpr std::string_view kSettingDeathTime = "kDeathTime";
// The number of the last unlocked continent. The setting is removed when the player visits this continent.
inline constexpr std::string_view kSettingNewLevelUnlocked = "kNewLevelUnlocked";
inline constexpr std::string_view kSettingGameFinished = "kGameFinished";
inline constexpr std::string_view kSettingTutorialState = "kTutorialManagerCurrentState";
inline constexpr std::string_view kSettingTutorialPhases[] = {
    "kTutorialPhase0Completed", "kTutorialPhase1Completed", "kTutorialPhase2Completed",
    "kTutorialPhase3Completed", "kTutorialPhase4Completed", "kTutorialPhase5Completed",
    "kTutorialPhase6Completed"};
