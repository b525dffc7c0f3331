// The game's music and effects, under the player's two switches.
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

// How the service notices that a sound has gone. A copy is another sound, and so is one that is assigned.
class SoundLifetime : public Referable {
public:
    SoundLifetime() = default;
    SoundLifetime(const SoundLifetime&) : Referable() {}
    SoundLifetime& operator=(const SoundLifetime&) {
        clearWeakRefs();
        return *this;
    }
};

// One entry of a table of sounds, which the service knows by its address: play the entry, not a copy. It may
// also belong to a screen; what still plays of it when it goes plays on.
struct SoundInfo {
    std::string file;           // in the resources
    bool isBackground = false;  // music: decoded while it plays, and silenced by the music switch
    int loops = 0;              // times after the first, or Sound::kForever
    double duration = 0;        // ms after which it ends at the latest; 0 for its own length
    std::vector<int> channels;  // tried in this order; none for any that is free
    double fadein = 0;          // ms
    double fadeout = 0;         // ms, when it is stopped

    // If there are any, each time one of them plays instead: at random, but never the same twice in a row.
    std::vector<SoundInfo> variants;
    bool sequentialLoop = false;  // in turn instead

    mutable SoundLifetime lifetime{};  // not to be set
};

// A sound with variants stands for all of them.
using SoundGroup = std::vector<const SoundInfo*>;

namespace ZBAudio {

// Reads the switches from the settings.
void start();
void stop();

struct PlayParams {
    double volume = 1;  // 0 to 1
    double pitch = 1;
    // False when it was stopped. Never called for a sound that doesn't play, so nothing may wait for it. It
    // knows of no owner: hold what may be gone by then with a WeakRef.
    Callback<void(bool completed)> onComplete;
};

// Returns the channel; 0 when it is switched off or muted, or can't be played. Each play is one of its own:
// the same sound ten times in a frame is very loud.
int playSound(const SoundInfo& sound, PlayParams params = {});
int playSound(const SoundInfo&&,
              PlayParams = {}) = delete;  // a sound that is written at the call has no address of its own

// Music that a screen before has left playing or paused goes on; a second time would be heard on top of it.
void playMusic(const SoundInfo& music);
void playMusic(const SoundInfo&&) = delete;

// From its start, in place of any that still plays.
int playSingleSound(const SoundInfo& sound);
int playSingleSound(const SoundInfo&&) = delete;

// Loading ahead keeps a screen from halting at a sound's first play, which else says so on the console.
void loadSound(const SoundInfo& sound);
void loadSoundGroup(const SoundGroup& group);
bool soundIsLoaded(const SoundInfo& sound);
bool soundIsPlaying(const SoundInfo& sound);  // or paused

// From here on, there is nothing to do once the service has stopped.

// Whatever plays of it. `shouldDispose` unloads it too, unless it is still to fade out. A sound with variants
// that was stopped begins anew; one that was faded out goes on with another variant, and music where it was.
// Returns how many channels fell silent; one that fades out isn't counted.
int stopSound(const SoundInfo& sound, bool shouldDispose = false);
void stopWithFadeOut(const SoundInfo& sound, double time, bool shouldDispose = false);
void pauseSound(const SoundInfo& sound);
void resumeSound(const SoundInfo& sound);
void setSoundVolume(const SoundInfo& sound, double volume);  // not above the one with which it was played

void stopGroup(const SoundGroup& group, bool shouldDispose = false);
void pauseGroup(const SoundGroup& group);
void resumeGroup(const SoundGroup& group);

// What was fading out already falls silent at once.
int stopBgm(bool shouldDispose = false);
int stopSfx(bool shouldDispose = false);
int stopAll(bool shouldDispose = false);

// Each answers how many of them that concerned.
using Channels = std::vector<int>;
int stopChannels(const Channels& channels);
int pauseChannels(const Channels& channels);
int resumeChannels(const Channels& channels);
void pauseAllChannels();
void resumeAllChannels();

// Nothing of a muted group can be played. The group must outlive that.
void muteGroup(const SoundGroup& group, bool keepPlaying = false);
void unmuteGroup(const SoundGroup& group);

// The player's switches. Both read as off while an ad with sound plays, under which everything rests and
// nothing but endless sounds can be asked for; and on iOS from the start, until he touches them, if he was
// already listening to something else.
bool getEnableBgm();
bool getEnableSfx();

// Switching on starts nothing. `force` writes the setting even if it hasn't changed.
void setEnableBgm(bool enabled, bool force = false);
void setEnableSfx(bool enabled, bool force = false);

}  // namespace ZBAudio
