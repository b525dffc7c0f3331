// Plays fanfares in the musical key of the background music, which differs between continents and dig sites.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // fits the current music
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // fits `music`, which starts next
