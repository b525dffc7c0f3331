#pragma once

#include "zblibrary/audio/ZBAudio.h"

namespace UtilsAudio {

// From its start, in place of any that still plays.
inline int playSingleSound(const SoundInfo& sound) {
    ZBAudio::stopSound(sound);
    return ZBAudio::playSound(sound);
}

}  // namespace UtilsAudio
