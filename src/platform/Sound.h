// Everything that can be heard. A sound plays on a channel, counted from 1. It ends on the frame clock when
// its length has passed, also where there is no device to hear it on.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"

struct SoundClip;

namespace Sound {

inline constexpr int kChannels = 32;
inline constexpr int kForever = -1;

// Opens the loudspeakers; without any the game goes on in silence, as it does when this is never called.
void start();
// Opens a stretch of memory instead, for tests. `render` answers what is heard in the next `ms`: samples of
// the left and the right side in turn, 44100 a second.
void startInMemory();
std::vector<float> render(double ms);
// Ends every sound without telling anybody, and closes the output.
void stop();

enum class Loading {
    kWhole,     // decoded once and kept, from when it is first played; for short sounds
    kStreamed,  // decoded while it plays, for music
};

// Null after a line on the console that says why. Whoever plays it again keeps it.
using Clip = std::shared_ptr<SoundClip>;
Clip load(const std::string& path, Loading loading = Loading::kWhole);

struct Params {
    int channel = 0;      // 0: any that is not reserved
    int loops = 0;        // times after the first, or kForever
    double start = 0;     // ms into the sound
    double duration = 0;  // ms after which it ends at the latest; 0 for its own length
    double volume = 1;    // 0 to 1; it never gets louder than that
    double pitch = 1;     // 2 is twice as fast and an octave higher
    double fadeIn = 0;    // ms
    // False when it was stopped. The sound knows of no owner: hold what may be gone by then with a Ref.
    Callback<void(bool completed)> onComplete;
};

// Returns the channel; 0 when the one that was asked for is taken, be it by a paused sound, or when none is
// free. Where any would do and there is no other room, a paused sound gives way: nobody may ever resume it.
int play(Clip clip, Params params = {});

// The first channels go only to those who name them.
void reserveChannels(int count);

// What is asked of a channel that plays nothing has no effect.
void stop(int channel);
void pause(int channel);
void resume(int channel);
bool isActive(int channel);  // playing or paused
bool isPlaying(int channel);
double placeOf(int channel);  // ms into the sound

void setVolume(int channel, double volume);
void fadeOut(int channel, double time);  // stops it at the end

}  // namespace Sound
