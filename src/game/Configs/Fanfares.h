// Plays fanfares in a musical key that fits the background music of the continent or dig site.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // in a key that fits the current music
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // in a key that fits `music`
