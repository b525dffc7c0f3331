// Plays fanfares in the key of the music, because continents and dig sites use different keys.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // fits the music that is playing
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // fits the music that starts next
