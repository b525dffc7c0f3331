// Plays music and effects, which the player can turn off separately.
//
//     inline const SoundInfo kBGMTitle{.file = "assets/Sounds/wind.ogg", .isBackground = true, .loops = -1};
//     inline const SoundGroup kTitleSounds{&kBGMTitle, &kSFXButton};
//
//     ZBAudio::playSound(kBGMTitle);
#pragma once

#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Sound.h"
#include "platform/WeakRef.h"

// Lets ZBAudio detect that a SoundInfo was destroyed. A copied or assigned SoundInfo counts as a new sound.
class SoundLifetime : public Referable {
public:
    SoundLifetime() = default;
    SoundLifetime(const SoundLifetime&) : Referable() {}
    SoundLifetime& operator=(const SoundLifetime&) {
        clearWeakRefs();
        return *this;
    }
};

// A sound, usually a constant. Always pass the same object to ZBAudio: a copy counts as another sound. If the
// object is destroyed, its playback continues.
struct SoundInfo {
    std::string file;           // path in the resources
    bool isBackground = false;  // music: decoded while it plays, and turned off by the music setting
    int loops = 0;              // repetitions after the first time, or Sound::kForever
    double duration = 0;        // maximum playing time in ms; 0: no limit
    std::vector<int> channels;  // tried in this order; empty: any free channel
    double fadein = 0;          // ms
    double fadeout = 0;         // ms; used by `stopSound`

    // If there are variants, `playSound` plays a random one instead of `file`, but not the same one twice in
    // a row. Only endless music keeps its variant. After `stopSound`, all variants are possible again.
    std::vector<SoundInfo> variants;
    bool sequentialLoop = false;  // plays the variants in order, not randomly

    mutable SoundLifetime lifetime{};  // used by the service; don't set it
};

// If a SoundInfo in the group has variants, they all belong to the group, too.
using SoundGroup = std::vector<const SoundInfo*>;

namespace ZBAudio {

// Turns music and effects on or off, as in the player's settings. On iOS, both start turned off if another
// program is playing audio. The player can then turn them on.
void start();
void stop();

struct PlayParams {
    double volume = 1;  // 0 to 1
    double pitch = 1;
    // Called when the sound has ended (`completed` is true) or was stopped. Never called if the sound doesn't
    // start. If the callback uses an object that may be destroyed earlier, capture a WeakRef to it.
    Callback<void(bool completed)> onComplete;
};

// Returns the channel, or 0 if the sound is turned off, muted or can't be played. Each call starts another
// playback, even if the sound is already playing: ten calls in the same frame are very loud.
int playSound(const SoundInfo& sound, PlayParams params = {});
// Sounds are identified by their address, so temporaries aren't allowed.
int playSound(const SoundInfo&&, PlayParams = {}) = delete;

// If the music is already playing or paused, for example from the previous screen, it continues. Otherwise,
// it is started.
void playMusic(const SoundInfo& music);
void playMusic(const SoundInfo&&) = delete;

// Stops the sound if it is playing, and starts it from the beginning.
int playSingleSound(const SoundInfo& sound);
int playSingleSound(const SoundInfo&&) = delete;

// Load sounds before they are needed. Otherwise, the first `playSound` loads them, which logs a warning and
// may delay a frame.
void loadSound(const SoundInfo& sound);
void loadSoundGroup(const SoundGroup& group);
bool soundIsLoaded(const SoundInfo& sound);
bool soundIsPlaying(const SoundInfo& sound);  // also true if it is paused, but not while it fades out

// The functions from here to `resumeAllChannels` may be called even after `stop`, for example by a
// destructor. They then do nothing.

// Stops all playbacks of a sound, or fades them out if the sound has a `fadeout`. Returns how many were
// stopped without a fade-out. `shouldDispose` also unloads the sound, unless it fades out.
int stopSound(const SoundInfo& sound, bool shouldDispose = false);
// Fades out all playbacks in `time` ms. If the sound is music, the next `playSound` continues where the
// fade-out started. This is also true for a fade-out by `stopSound`.
void stopWithFadeOut(const SoundInfo& sound, double time, bool shouldDispose = false);
void pauseSound(const SoundInfo& sound);
void resumeSound(const SoundInfo& sound);
void setSoundVolume(const SoundInfo& sound, double volume);  // can't exceed the `volume` of PlayParams

void stopGroup(const SoundGroup& group, bool shouldDispose = false);
void pauseGroup(const SoundGroup& group);
void resumeGroup(const SoundGroup& group);

// Like `stopSound` for all music, all effects, or both. Sounds that are already fading out stop immediately.
int stopBgm(bool shouldDispose = false);
int stopSfx(bool shouldDispose = false);
int stopAll(bool shouldDispose = false);

using Channels = std::vector<int>;

// The first three functions return how many channels they have stopped, paused or resumed.
int stopChannels(const Channels& channels);
int pauseChannels(const Channels& channels);
int resumeChannels(const Channels& channels);
void pauseAllChannels();
void resumeAllChannels();

// Prevents the sounds of the group from being started. Also stops them, unless `keepPlaying` is true. The
// group must exist until it is unmuted.
void muteGroup(const SoundGroup& group, bool keepPlaying = false);
void unmuteGroup(const SoundGroup& group);

// Return whether music and effects are turned on. While an ad with sound is playing, both return false.
bool getEnableBgm();
bool getEnableSfx();

// Turning a setting on doesn't start any sounds. `force` saves the setting even if it hasn't changed.
void setEnableBgm(bool enabled, bool force = false);
void setEnableSfx(bool enabled, bool force = false);

}  // namespace ZBAudio
