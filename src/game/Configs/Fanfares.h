// Plays fanfares in the key of the music. Some continents and the dig sites have music in another key.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // in the key of the current music
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // in the key of the upcoming music
