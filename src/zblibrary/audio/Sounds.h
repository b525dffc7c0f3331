// Short notation for SoundInfo constants. `file` is the name of a file in assets/Sounds/, without folder and
// extension.
//
//     inline const SoundInfo kSFXDig = audio::effect("dig", 3);  // dig_var_01.ogg to dig_var_03.ogg
#pragma once

#include "zblibrary/audio/ZBAudio.h"

namespace audio {

SoundInfo music(const char* file);
SoundInfo effect(const char* file, int variants = 0);
SoundInfo loopingEffect(const char* file);

}  // namespace audio
