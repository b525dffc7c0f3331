#include "zblibrary/audio/ZBAudio.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <set>
#include <utility>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "zblibrary/core/AdNotifications.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBAudio {

namespace {

// Some ad networks don't report the end of an ad. If the game was suspended for longer than this, the ad
// counts as finished.
constexpr double kAdSuspensionTimeout = 30;  // s

struct Switch {
    const char* key;
    bool isOn = true;

    void set(bool on) {
        isOn = on;
        ZBSettings::write(key, on);
    }
};

// A sound that was started on a channel.
struct Playback {
    int channel = 0;
    WeakRef<SoundLifetime> sound;  // empty if the SoundInfo was destroyed
    bool isMusic;
    double fadeout;            // ms
    bool isPaused = false;     // by the game, not by an ad
    bool isFadingOut = false;  // no longer counts as playing, for example in `soundIsPlaying`
};
using Playbacks = std::vector<std::shared_ptr<Playback>>;

// Where music continues after a fade-out.
struct ResumePoint {
    double position = 0;  // ms
    double fadeTime = 0;  // ms of the fade-out; the next fade-in takes at least as long
};

struct SoundState {
    WeakRef<SoundLifetime> sound;
    std::optional<Sound::Clip> clip{};  // not set: not loaded yet; null: loading failed
    std::optional<size_t> lastVariant{};
    ResumePoint resumePoint{};
};

struct State {
    Switch music{"kZBBgmEnabled"};
    Switch effects{"kZBSfxEnabled"};

    std::map<const SoundInfo*, SoundState> sounds;
    std::map<int, std::shared_ptr<Playback>> playbacks;  // key: channel; value: its latest playback
    std::set<const SoundGroup*> mutedGroups;

    bool isVideoPlaying = false;
    double suspendedAt = 0;  // when the game was last suspended: wall clock, in seconds
    std::vector<Subscription> subscriptions;

    Random random{std::random_device{}()};
};
Service<State> state{"ZBAudio"};

template <class Action>
void forEach(const SoundInfo& sound, Action&& action) {
    if (sound.variants.empty()) action(sound);
    for (const SoundInfo& variant : sound.variants) action(variant);
}

template <class Action>
void forEach(const SoundGroup& group, Action&& action) {
    for (const SoundInfo* sound : group) forEach(*sound, action);
}

// Creates the state if there is none, or if it belongs to a destroyed sound that had the same address.
SoundState& soundStateOf(const SoundInfo& sound) {
    SoundState& soundState = state->sounds[&sound];
    if (!soundState.sound) soundState = {.sound = sound.lifetime};
    return soundState;
}

bool isActive(const std::shared_ptr<Playback>& playback) {
    if (!state || !playback) return false;
    const auto last = state->playbacks.find(playback->channel);
    return last != state->playbacks.end() && last->second == playback && Sound::isActive(playback->channel);
}

template <class Condition>
Playbacks playbacksWhere(Condition&& condition) {
    Playbacks found;
    if (state)
        for (const auto& [channel, playback] : state->playbacks)
            if (isActive(playback) && condition(*playback)) found.push_back(playback);
    return found;
}

Playbacks allPlaybacks() {
    return playbacksWhere([](const Playback&) { return true; });
}

Playbacks playbacksOnChannels(const Channels& channels) {
    return playbacksWhere(
        [&](const Playback& playback) { return std::ranges::count(channels, playback.channel) > 0; });
}

Playbacks playbacksOf(const SoundInfo& sound) {
    return playbacksWhere([&](const Playback& playback) {
        bool isOfSound = false;
        forEach(sound, [&](const SoundInfo& each) { isOfSound |= playback.sound.get() == &each.lifetime; });
        return isOfSound && !playback.isFadingOut;
    });
}

// Returns how many sounds were stopped. Checks each playback again, because the `onComplete` of an earlier
// playback may have stopped this one or started another sound on its channel.
int stopImmediately(const Playbacks& playbacks) {
    return static_cast<int>(std::ranges::count_if(playbacks, [](const auto& playback) {
        if (!isActive(playback)) return false;
        state->playbacks.erase(playback->channel);
        Sound::stop(playback->channel);
        return true;
    }));
}

void fadeOut(const std::shared_ptr<Playback>& playback, double time) {
    if (!isActive(playback)) return;
    playback->isFadingOut = true;
    Sound::fadeOut(playback->channel, time);
}

void updatePaused(const Playback& playback) {
    if (playback.isPaused || state->isVideoPlaying)
        Sound::pause(playback.channel);
    else
        Sound::resume(playback.channel);
}

// Pauses or resumes the playbacks. Returns how many have changed.
int setPaused(const Playbacks& playbacks, bool isPaused) {
    return static_cast<int>(std::ranges::count_if(playbacks, [&](const auto& playback) {
        const bool hasChanged = std::exchange(playback->isPaused, isPaused) != isPaused;
        updatePaused(*playback);
        return hasChanged;
    }));
}

void setVideoPlaying(bool isPlaying) {
    state->isVideoPlaying = isPlaying;
    for (const auto& playback : allPlaybacks()) updatePaused(*playback);
}

// Returns the variant that was chosen last, or null if none was chosen since the last `stopSound`.
const SoundInfo* lastPlayed(const SoundInfo& sound) {
    if (sound.variants.empty()) return &sound;
    const auto last = soundStateOf(sound).lastVariant;
    return last ? &sound.variants[*last] : nullptr;
}

const SoundInfo& chooseVariant(const SoundInfo& sound) {
    const size_t count = sound.variants.size();
    if (count == 0) return sound;
    const SoundInfo* previous = lastPlayed(sound);
    // After a fade-out, endless music continues where it stopped, so it needs the same variant again.
    if (previous && previous->isBackground && previous->loops < 0) return *previous;
    std::optional<size_t>& last = soundStateOf(sound).lastVariant;
    size_t next = 0;
    if (sound.sequentialLoop) {
        if (last) next = (*last + 1) % count;
    } else if (!last || count == 1) {
        next = std::uniform_int_distribution<size_t>(0, count - 1)(state->random);
    } else {
        next = std::uniform_int_distribution<size_t>(0, count - 2)(state->random);
        if (next >= *last) ++next;
    }
    last = next;
    return sound.variants[next];
}

bool isMuted(const SoundInfo& sound) {
    bool muted = false;
    for (const SoundGroup* group : state->mutedGroups)
        forEach(*group, [&](const SoundInfo& member) { muted |= &member == &sound; });
    return muted;
}

// While an ad with sound is playing, endless sounds can be started, but they stay paused until the ad ends.
// Other sounds can't be started.
bool mayPlay(const SoundInfo& sound) {
    const Switch& setting = sound.isBackground ? state->music : state->effects;
    return setting.isOn && (!state->isVideoPlaying || sound.loops < 0) && !isMuted(sound);
}

// Makes the next playback start at the beginning. `shouldDispose` also unloads the sound.
void rewind(const SoundInfo& sound, bool shouldDispose) {
    soundStateOf(sound).resumePoint = {};
    if (shouldDispose) soundStateOf(sound).clip.reset();
}

// If the sound is playing and is music, saves its position: the next playback continues there. If the sound
// isn't playing, `shouldDispose` unloads it.
void prepareFade(const SoundInfo& sound, double time, bool shouldDispose) {
    const Playbacks playbacks = playbacksOf(sound);
    if (!playbacks.empty() && sound.isBackground)
        soundStateOf(sound).resumePoint = {Sound::positionOf(playbacks.back()->channel), time};
    else if (playbacks.empty() && shouldDispose)
        rewind(sound, true);
}

template <class Condition>
int stopWhere(bool shouldDispose, Condition&& matches) {
    if (!state) return 0;
    const auto sounds = state->sounds;
    int stopped = stopImmediately(playbacksWhere([&](const Playback& playback) {
        return matches(playback.isMusic) && (playback.isFadingOut || !playback.sound);
    }));
    for (const auto& [sound, soundState] : sounds)
        if (soundState.sound && soundState.clip && matches(sound->isBackground))
            stopped += stopSound(*sound, shouldDispose);
    return stopped;
}

}  // namespace

void start() {
    state.emplace();
    const bool isOtherMusicPlaying = ZBDevices::platform().ios && deviceInfo.isOtherAudioPlaying;
    for (Switch* each : {&state->music, &state->effects})
        each->isOn = ZBSettings::isOn(each->key) && !isOtherMusicPlaying;
    const auto endVideo = [] { setVideoPlaying(false); };
    state->subscriptions.push_back(
        ZBNotification::listen(kZBAdsWillStartVideo, [] { setVideoPlaying(true); }));
    state->subscriptions.push_back(ZBNotification::listen(kZBAdsDidStopVideo, endVideo));
    state->subscriptions.push_back(ZBNotification::listen(kZBInterstitialClosedEvent, endVideo));
    state->subscriptions.push_back(
        Application::on(Application::Event::kSuspend, [] { state->suspendedAt = Clock::wallTime(); }));
    state->subscriptions.push_back(Application::on(Application::Event::kResume, [endVideo] {
        if (Clock::wallTime() - state->suspendedAt > kAdSuspensionTimeout) endVideo();
    }));
}

void stop() {
    if (!state) return;
    state->music.isOn = state->effects.isOn = false;  // so that `onComplete` can't start other sounds
    stopImmediately(allPlaybacks());
    state.reset();
}

int playSound(const SoundInfo& requested, PlayParams params) {
    const SoundInfo& sound = chooseVariant(requested);
    if (!mayPlay(sound)) return 0;
    if (!soundStateOf(sound).clip) {
        Errors::warn("WARNING : ZBAudio : playSound - playing sound was not loaded (will load sound file: '" +
                     sound.file + "')");
        loadSound(sound);
    }
    const Sound::Clip clip = *soundStateOf(sound).clip;
    if (!clip) return 0;  // `loadSound` has logged the reason
    const ResumePoint resumePoint = soundStateOf(sound).resumePoint;
    const auto playback = std::make_shared<Playback>(
        Playback{.sound = sound.lifetime, .isMusic = sound.isBackground, .fadeout = sound.fadeout});
    Sound::Params playParams{.loops = sound.loops,
                             .start = resumePoint.position,
                             .duration = sound.duration,
                             .volume = params.volume,
                             .pitch = params.pitch,
                             .fadeIn = std::max(sound.fadein, resumePoint.fadeTime),
                             .onComplete = std::move(params.onComplete)};
    for (const int channel : sound.channels.empty() ? Channels{0} : sound.channels) {
        playParams.channel = channel;
        playback->channel = Sound::play(clip, playParams);
        if (playback->channel == 0) continue;
        // To get a free channel, `Sound::play` may have stopped a paused sound. The `onComplete` of the
        // paused sound may have stopped this service or destroyed `sound`.
        if (!state) {
            Sound::stop(playback->channel);
            return 0;
        }
        state->playbacks[playback->channel] = playback;
        updatePaused(*playback);
        if (playback->sound) soundStateOf(sound).resumePoint = {};
        return playback->channel;
    }
    Errors::warn("WARNING : ZBAudio : playSound - no channel could play '" + sound.file + "'");
    return 0;
}

void playMusic(const SoundInfo& music) {
    if (soundIsPlaying(music))
        resumeSound(music);
    else
        playSound(music);
}

int playSingleSound(const SoundInfo& sound) {
    stopSound(sound);
    forEach(sound, [](const SoundInfo& each) { rewind(each, false); });
    return playSound(sound);
}

void loadSound(const SoundInfo& sound) {
    // To save memory, unload the sounds whose SoundInfo no longer exists.
    std::erase_if(state->sounds, [](const auto& entry) { return !entry.second.sound; });
    forEach(sound, [](const SoundInfo& each) {
        SoundState& soundState = soundStateOf(each);
        if (soundState.clip) return;  // already loaded, or loading has failed
        soundState.clip =
            Sound::load(each.file, each.isBackground ? Sound::Loading::kStreamed : Sound::Loading::kWhole);
    });
}

void loadSoundGroup(const SoundGroup& group) { forEach(group, loadSound); }

bool soundIsLoaded(const SoundInfo& sound) {
    bool isLoaded = true;
    forEach(sound,
            [&](const SoundInfo& each) { isLoaded &= soundStateOf(each).clip.value_or(nullptr) != nullptr; });
    return isLoaded;
}

bool soundIsPlaying(const SoundInfo& sound) { return !playbacksOf(sound).empty(); }

int stopSound(const SoundInfo& sound, bool shouldDispose) {
    if (!state) return 0;
    soundStateOf(sound).lastVariant.reset();
    const Playbacks playbacks = playbacksOf(sound);
    forEach(sound, [&](const SoundInfo& each) {
        if (each.fadeout > 0)
            prepareFade(each, each.fadeout, shouldDispose);
        else
            rewind(each, shouldDispose);
    });
    int stopped = 0;
    for (const auto& playback : playbacks) {
        if (playback->fadeout > 0)
            fadeOut(playback, playback->fadeout);
        else
            stopped += stopImmediately({playback});
    }
    return stopped;
}

void stopWithFadeOut(const SoundInfo& sound, double time, bool shouldDispose) {
    if (!state) return;
    const Playbacks playbacks = playbacksOf(sound);
    forEach(sound, [&](const SoundInfo& each) { prepareFade(each, time, shouldDispose); });
    for (const auto& playback : playbacks) fadeOut(playback, time);
}

void pauseSound(const SoundInfo& sound) { setPaused(playbacksOf(sound), true); }
void resumeSound(const SoundInfo& sound) { setPaused(playbacksOf(sound), false); }

void setSoundVolume(const SoundInfo& sound, double volume) {
    for (const auto& playback : playbacksOf(sound)) Sound::setVolume(playback->channel, volume);
}

void stopGroup(const SoundGroup& group, bool shouldDispose) {
    forEach(group, [&](const SoundInfo& sound) { stopSound(sound, shouldDispose); });
}

void pauseGroup(const SoundGroup& group) { forEach(group, pauseSound); }
void resumeGroup(const SoundGroup& group) { forEach(group, resumeSound); }

int stopBgm(bool shouldDispose) {
    return stopWhere(shouldDispose, [](bool isMusic) { return isMusic; });
}

int stopSfx(bool shouldDispose) {
    return stopWhere(shouldDispose, [](bool isMusic) { return !isMusic; });
}

int stopAll(bool shouldDispose) {
    return stopWhere(shouldDispose, [](bool) { return true; });
}

int stopChannels(const Channels& channels) { return stopImmediately(playbacksOnChannels(channels)); }
int pauseChannels(const Channels& channels) { return setPaused(playbacksOnChannels(channels), true); }
int resumeChannels(const Channels& channels) { return setPaused(playbacksOnChannels(channels), false); }
void pauseAllChannels() { setPaused(allPlaybacks(), true); }
void resumeAllChannels() { setPaused(allPlaybacks(), false); }

void muteGroup(const SoundGroup& group, bool keepPlaying) {
    if (!keepPlaying) stopGroup(group);
    state->mutedGroups.insert(&group);
}

void unmuteGroup(const SoundGroup& group) { state->mutedGroups.erase(&group); }

bool getEnableBgm() { return state->music.isOn && !state->isVideoPlaying; }
bool getEnableSfx() { return state->effects.isOn && !state->isVideoPlaying; }

void setEnableBgm(bool enabled, bool force) {
    if (enabled == state->music.isOn && !force) return;
    state->music.set(enabled);
    if (!enabled) stopBgm();
}

void setEnableSfx(bool enabled, bool force) {
    if (enabled == state->effects.isOn && !force) return;
    state->effects.set(enabled);
    if (!enabled) stopSfx();
}

}  // namespace ZBAudio
