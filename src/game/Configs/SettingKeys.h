// The names of the game's settings, as the players' files keep them. Their defaults stand in
// SettingsConfig.cpp.
#pragma once

#include <string_view>

inline constexpr std::string_view kSettingFirstPlay = "firstPlay";
inline constexpr std::string_view kSettingLowLifeAlertShown = "kAlreadyShownLowEnergyAlert";
inline constexpr std::string_view kSettingEnergyForAction = "KEnergyForAction";  // cost of a reveal or a hit
inline constexpr std::string_view kSettingReviveTime = "kReviveTime";  // seconds; -1: nobody is dead
inline constexpr std::string_view kSettingDeathTime = "kDeathTime";
inline constexpr std::string_view kSettingNewLevelUnlocked = "kNewLevelUnlocked";  // a continent's number
inline constexpr std::string_view kSettingGameFinished = "kGameFinished";
inline constexpr std::string_view kSettingTutorialState = "kTutorialManagerCurrentState";
inline constexpr std::string_view kSettingTutorialPhases[] = {
    "kTutorialPhase0Completed", "kTutorialPhase1Completed", "kTutorialPhase2Completed",
    "kTutorialPhase3Completed", "kTutorialPhase4Completed", "kTutorialPhase5Completed",
    "kTutorialPhase6Completed"};
