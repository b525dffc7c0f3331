// Plays fanfares, transposed so that they fit the music of the continent or dig site.
#pragma once

#include "game/Configs/ZBAudioConfig.h"

void playFanfare(const SoundInfo& fanfare);                          // transposed to fit the current music
void playFanfare(const SoundInfo& fanfare, const SoundInfo& music);  // transposed to fit `music`
