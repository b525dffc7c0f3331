// How screens start their sounds and music.
#pragma once

#include "zblibrary/audio/ZBAudio.h"

namespace UtilsAudio {

// From its start, in place of any that still plays.
inline int playSingleSound(const SoundInfo& sound) {
    ZBAudio::stopSound(sound);
    return ZBAudio::playSound(sound);
}

// Music that a screen before has left playing goes on; a second time would be heard on top of it.
inline void playMusic(const SoundInfo& music) {
    if (!ZBAudio::soundIsPlaying(music)) ZBAudio::playSound(music);
}

}  // namespace UtilsAudio
