#include "zblibrary/audio/ZBAudio.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <random>
#include <set>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/VideoNotifications.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/stores/ZBSettings.h"

namespace ZBAudio {

namespace {

struct Switch {
    const char* key;
    bool isOn = true;

    void set(bool on) {
        isOn = on;
        ZBSettings::write(key, on);
    }
};

// Where music was when it began to fade out, and in how many ms it did.
struct Break {
    double place = 0;  // ms
    double fade = 0;
};

struct State {
    Switch music{"kZBBgmEnabled"};
    Switch effects{"kZBSfxEnabled"};

    std::map<const SoundInfo*, Sound::Clip> loaded;
    std::map<int, const SoundInfo*> lastOnChannel;
    std::map<const SoundInfo*, double> lastStart;    // ms on the clock
    std::map<const SoundInfo*, size_t> lastVariant;  // its index, by the sound that has it
    std::map<const SoundInfo*, Break> breaks;
    std::set<const SoundGroup*> mutedGroups;

    bool isVideoPlaying = false;
    std::vector<int> pausedForVideo;
    Subscription videoStarts, videoStops;

    Random random{std::random_device{}()};
};
Service<State> state{"ZBAudio"};

// What is played of a sound: itself, or its variants.
template <class Action>
void forEach(const SoundInfo& sound, Action&& action) {
    if (sound.variants.empty()) action(sound);
    for (const SoundInfo& variant : sound.variants) action(variant);
}

template <class Action>
void forEach(const SoundGroup& group, Action&& action) {
    for (const SoundInfo* sound : group) forEach(*sound, action);
}

Channels channelsOf(const SoundInfo& sound) {
    Channels channels;
    forEach(sound, [&](const SoundInfo& each) {
        for (const auto& [channel, last] : state->lastOnChannel)
            if (last == &each && Sound::isActive(channel)) channels.push_back(channel);
    });
    return channels;
}

// What was played of it last; null when it has variants and none was.
const SoundInfo* lastPlayed(const SoundInfo& sound) {
    if (sound.variants.empty()) return &sound;
    const auto last = state->lastVariant.find(&sound);
    return last == state->lastVariant.end() ? nullptr : &sound.variants[last->second];
}

// 0 when it hasn't started in this frame, or was stopped since.
int startedJustNow(const SoundInfo& sound) {
    const SoundInfo* last = lastPlayed(sound);
    const auto start = state->lastStart.find(last);
    if (start == state->lastStart.end() || start->second != Clock::now()) return 0;
    const auto channels = channelsOf(*last);
    return channels.empty() ? 0 : channels.back();
}

const SoundInfo& choose(const SoundInfo& sound) {
    const size_t count = sound.variants.size();
    if (count == 0) return sound;
    const SoundInfo* last = lastPlayed(sound);
    if (last && last->isBackground && last->loops < 0) return *last;  // endless music stays the same
    size_t next = 0;
    if (sound.sequentialLoop) {
        if (last) next = (state->lastVariant[&sound] + 1) % count;
    } else if (!last || count == 1) {
        next = std::uniform_int_distribution<size_t>(0, count - 1)(state->random);
    } else {
        next = std::uniform_int_distribution<size_t>(0, count - 2)(state->random);
        if (next >= state->lastVariant[&sound]) ++next;
    }
    state->lastVariant[&sound] = next;
    return sound.variants[next];
}

bool isMuted(const SoundInfo& sound) {
    bool muted = false;
    for (const SoundGroup* group : state->mutedGroups)
        forEach(*group, [&](const SoundInfo& member) { muted |= &member == &sound; });
    return muted;
}

void rewind(const SoundInfo& sound) { state->breaks.erase(&sound); }

template <class Condition>
int stopLoaded(bool shouldDispose, Condition&& condition) {
    int stopped = 0;
    for (const auto& [sound, clip] : std::map(state->loaded))
        if (condition(*sound)) stopped += stopSound(*sound, shouldDispose);
    return stopped;
}

}  // namespace

void start() {
    state.emplace();
    const bool isIntruding = ZBDevices::platform().ios && deviceInfo.isOtherAudioPlaying;
    for (Switch* each : {&state->music, &state->effects})
        each->isOn = ZBSettings::isOn(each->key) && !isIntruding;
    state->videoStarts = ZBNotification::listen(kZBAdsWillStartVideo, [] {
        state->isVideoPlaying = true;
        for (const auto& [channel, sound] : state->lastOnChannel) {
            if (!Sound::isPlaying(channel)) continue;
            Sound::pause(channel);
            state->pausedForVideo.push_back(channel);
        }
    });
    state->videoStops = ZBNotification::listen(kZBAdsDidStopVideo, [] {
        state->isVideoPlaying = false;
        for (const int channel : std::exchange(state->pausedForVideo, {})) Sound::resume(channel);
    });
}

void stop() {
    if (!state) return;
    state->music.isOn = state->effects.isOn = false;  // an `onComplete` plays nothing more
    for (const auto& [channel, sound] : std::map(state->lastOnChannel)) Sound::stop(channel);
    state.reset();
}

int playSound(const SoundInfo& chosenFrom, PlayParams params) {
    const int already = startedJustNow(chosenFrom);
    const SoundInfo& sound = already ? *lastPlayed(chosenFrom) : choose(chosenFrom);
    if (!(sound.isBackground ? getEnableBgm() : getEnableSfx()) || isMuted(sound)) return 0;
    if (already) return already;
    if (!soundIsLoaded(sound)) {
        Errors::warn("WARNING : ZBAudio : playSound - playing sound was not loaded (will load sound file: '" +
                     sound.file + "')");
        loadSound(sound);
    }
    const Sound::Clip clip = state->loaded[&sound];
    if (!clip) return 0;  // its loading has told why
    const Break pause = state->breaks[&sound];
    Sound::Params playing{.loops = sound.loops,
                          .start = pause.place,
                          .duration = sound.duration,
                          .volume = params.volume,
                          .pitch = params.pitch,
                          .fadeIn = std::max(sound.fadein, pause.fade),
                          .onComplete = std::move(params.onComplete)};
    for (const int channel : sound.channels.empty() ? std::vector{0} : sound.channels) {
        playing.channel = channel;
        if (const int played = Sound::play(clip, playing)) {
            state->lastOnChannel[played] = &sound;
            state->lastStart[&sound] = Clock::now();
            state->breaks.erase(&sound);
            return played;
        }
    }
    Errors::warn("WARNING : ZBAudio : playSound - no channel could play '" + sound.file + "'");
    return 0;
}

void playMusic(const SoundInfo& tune) {
    if (!soundIsPlaying(tune)) playSound(tune);
}

int playSingleSound(const SoundInfo& sound) {
    stopSound(sound);
    forEach(sound, rewind);
    return playSound(sound);
}

void loadSound(const SoundInfo& sound) {
    forEach(sound, [](const SoundInfo& each) {
        if (state->loaded.contains(&each)) return;  // or has failed to load
        state->loaded[&each] =
            Sound::load(each.file, each.isBackground ? Sound::Loading::kStreamed : Sound::Loading::kWhole);
    });
}

void loadSoundGroup(const SoundGroup& group) { forEach(group, loadSound); }

bool soundIsLoaded(const SoundInfo& sound) {
    bool isLoaded = true;
    forEach(sound, [&](const SoundInfo& each) {
        const auto found = state->loaded.find(&each);
        isLoaded &= found != state->loaded.end() && found->second;
    });
    return isLoaded;
}

bool soundIsPlaying(const SoundInfo& sound) { return !channelsOf(sound).empty(); }

int stopSound(const SoundInfo& sound, bool shouldDispose) {
    state->lastVariant.erase(&sound);
    Channels silenced;
    forEach(sound, [&](const SoundInfo& each) {
        if (each.fadeout > 0) return stopWithFadeOut(each, each.fadeout, shouldDispose);
        std::ranges::copy(channelsOf(each), std::back_inserter(silenced));
        rewind(each);
        if (shouldDispose) state->loaded.erase(&each);
    });
    return stopChannels(silenced);
}

void stopWithFadeOut(const SoundInfo& sound, double time, bool shouldDispose) {
    const Channels channels = channelsOf(sound);
    for (const int channel : channels) {
        const SoundInfo* faded = state->lastOnChannel[channel];
        if (faded->isBackground) state->breaks[faded] = {.place = Sound::placeOf(channel), .fade = time};
        state->lastOnChannel.erase(channel);  // first: its `onComplete` may play the next sound there
        Sound::fadeOut(channel, time);
    }
    if (!shouldDispose || !channels.empty()) return;
    forEach(sound, [](const SoundInfo& each) {
        rewind(each);
        state->loaded.erase(&each);
    });
}

void pauseSound(const SoundInfo& sound) { std::ranges::for_each(channelsOf(sound), Sound::pause); }
void resumeSound(const SoundInfo& sound) { std::ranges::for_each(channelsOf(sound), Sound::resume); }

void setSoundVolume(const SoundInfo& sound, double volume) {
    for (const int channel : channelsOf(sound)) Sound::setVolume(channel, volume);
}

void stopGroup(const SoundGroup& group, bool shouldDispose) {
    forEach(group, [&](const SoundInfo& sound) { stopSound(sound, shouldDispose); });
}

void pauseGroup(const SoundGroup& group) { forEach(group, pauseSound); }
void resumeGroup(const SoundGroup& group) { forEach(group, resumeSound); }

int stopBgm(bool shouldDispose) {
    return stopLoaded(shouldDispose, [](const SoundInfo& sound) { return sound.isBackground; });
}

int stopSfx(bool shouldDispose) {
    return stopLoaded(shouldDispose, [](const SoundInfo& sound) { return !sound.isBackground; });
}

int stopAll(bool shouldDispose) {
    return stopLoaded(shouldDispose, [](const SoundInfo&) { return true; });
}

int stopChannels(const Channels& channels) {
    int stopped = 0;
    for (const int channel : channels) {
        stopped += Sound::isActive(channel);
        state->lastOnChannel.erase(channel);  // first: its `onComplete` may play the next sound there
        Sound::stop(channel);
    }
    return stopped;
}

int pauseChannels(const Channels& channels) {
    const auto paused = std::ranges::count_if(channels, Sound::isPlaying);
    std::ranges::for_each(channels, Sound::pause);
    return static_cast<int>(paused);
}

int resumeChannels(const Channels& channels) {
    const auto isPaused = [](int channel) { return Sound::isActive(channel) && !Sound::isPlaying(channel); };
    const auto resumed = std::ranges::count_if(channels, isPaused);
    std::ranges::for_each(channels, Sound::resume);
    return static_cast<int>(resumed);
}

void pauseAllChannels() {
    for (const auto& [channel, sound] : state->lastOnChannel) Sound::pause(channel);
}

void resumeAllChannels() {
    for (const auto& [channel, sound] : state->lastOnChannel) Sound::resume(channel);
}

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
