#include "game/Configs/SettingsConfig.h"

#include "game/Configs/SettingKeys.h"

Json settingsDefaults() {
    Json defaults = {
        {kSettingFirstPlay, true},
        {kSettingLowLifeAlertShown, false},
        {kSettingEnergyForAction, 0},
        {kSettingReviveTime, -1},
        {kSettingDeathTime, -1},
        {kSettingGameFinished, false},
        {kSettingTutorialState, "kTutorialManagerStep1"},
    };
    for (auto phase : kSettingTutorialPhases) defaults[phase] = false;
    return defaults;
}
