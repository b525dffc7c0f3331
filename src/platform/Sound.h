// Plays sounds and music on channels, counted from 1. The frame clock decides when a sound ends, so sounds
// also end without an audio device.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"

struct SoundClip;

namespace Sound {

inline constexpr int kChannels = 32;
inline constexpr int kForever = -1;

// Opens the audio device. If there is none, or if `start` is never called, the game runs without sound.
void start();
// For tests: plays into memory instead of an audio device.
void startInMemory();
// After `startInMemory`: returns the next `ms` milliseconds of what is played, as stereo samples at 44100 Hz
// (left, right, left, ...).
std::vector<float> render(double ms);
// Stops all sounds without calling their listeners, and closes the output.
void stop();

enum class Loading {
    kWhole,     // decoded when first played, then kept in memory; for short sounds
    kStreamed,  // decoded while it plays, for music
};

using Clip = std::shared_ptr<SoundClip>;
// Loads a sound file from the resources. If that fails, logs the reason and returns null. To play a sound
// more than once, keep its clip, so that the file isn't loaded again.
Clip load(const std::string& path, Loading loading = Loading::kWhole);

struct Params {
    int channel = 0;      // 0: any free channel that isn't reserved
    int loops = 0;        // repetitions after the first time, or kForever
    double start = 0;     // start position in ms
    double duration = 0;  // longest playing time in ms; 0: no limit
    double volume = 1;    // 0 to 1; `setVolume` can't make the sound louder than this
    double pitch = 1;     // 2 is twice as fast and an octave higher
    double fadeIn = 0;    // ms from volume 0 to 1; a `volume` of 0.5 is reached after half of this time
    // Called when the sound ends. `completed` is false if it was stopped. If the listener uses an object that
    // may be destroyed before that, capture a WeakRef to the object.
    Callback<void(bool completed)> onComplete;
};

// Plays a sound. Returns its channel, or 0 if no channel is available.
//
// If `Params::channel` is set, uses only this channel. It must be free, so it can't have a paused sound
// either. If `channel` is 0, uses any free channel. If there is none, stops a paused sound, because that
// sound may never be resumed.
int play(Clip clip, Params params = {});

// Reserves the first `count` channels: they are used only if `Params::channel` names them.
void reserveChannels(int count);

// If the channel has no sound, these functions do nothing, or return false or 0.
void stop(int channel);
void pause(int channel);
void resume(int channel);
bool isActive(int channel);  // playing or paused
bool isPlaying(int channel);
double positionOf(int channel);  // position in the sound in ms

void setVolume(int channel, double volume);
void fadeOut(int channel, double time);  // fades for `time` ms, then stops; a paused sound stops at once

}  // namespace Sound
