// Fanfares sound over music, and not every land has the same key.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // over what plays
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // over what is about to begin
