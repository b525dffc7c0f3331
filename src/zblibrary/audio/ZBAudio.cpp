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

constexpr double kLongBreak = 30;  // s of suspension that end an ad whose network never tells of its end

struct Switch {
    const char* key;
    bool isOn = true;

    void set(bool on) {
        isOn = on;
        ZBSettings::write(key, on);
    }
};

// Something that was started, until another takes its channel.
struct Play {
    int channel = 0;
    WeakRef<SoundLifetime> sound;  // empty once that has gone
    bool isMusic;
    double fadeout;            // ms
    bool isPaused = false;     // by the game
    bool isFadingOut = false;  // and stopped, for whoever asks about the sound
};
using Plays = std::vector<std::shared_ptr<Play>>;

// Where music was when it began to fade out, and in how many ms it did.
struct Break {
    double place = 0;  // ms
    double fade = 0;
};

struct Known {
    WeakRef<SoundLifetime> sound;
    std::optional<Sound::Clip> clip{};  // null when it can't be loaded
    std::optional<size_t> lastVariant{};
    Break pause{};
};

struct State {
    Switch music{"kZBBgmEnabled"};
    Switch effects{"kZBSfxEnabled"};

    std::map<const SoundInfo*, Known> sounds;
    std::map<int, std::shared_ptr<Play>> plays;  // the last on each channel
    std::set<const SoundGroup*> mutedGroups;

    bool isVideoPlaying = false;
    double suspendedAt = 0;  // s
    std::vector<Subscription> listening;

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

// Nothing of another sound that lay in the same place before.
Known& about(const SoundInfo& sound) {
    Known& known = state->sounds[&sound];
    if (!known.sound) known = {.sound = sound.lifetime};
    return known;
}

bool isOn(const std::shared_ptr<Play>& play) {
    if (!state || !play) return false;
    const auto last = state->plays.find(play->channel);
    return last != state->plays.end() && last->second == play && Sound::isActive(play->channel);
}

template <class Condition>
Plays playsWhere(Condition&& condition) {
    Plays found;
    if (state)
        for (const auto& [channel, play] : state->plays)
            if (isOn(play) && condition(*play)) found.push_back(play);
    return found;
}

Plays allPlays() {
    return playsWhere([](const Play&) { return true; });
}

Plays playsOn(const Channels& channels) {
    return playsWhere([&](const Play& play) { return std::ranges::count(channels, play.channel) > 0; });
}

Plays playsOf(const SoundInfo& sound) {
    return playsWhere([&](const Play& play) {
        bool isOfIt = false;
        forEach(sound, [&](const SoundInfo& each) { isOfIt |= play.sound.get() == &each.lifetime; });
        return isOfIt && !play.isFadingOut;
    });
}

// Answers how many fell silent. The `onComplete` of one may end others, or play the next sound in its place.
int silence(const Plays& plays) {
    return static_cast<int>(std::ranges::count_if(plays, [](const auto& play) {
        if (!isOn(play)) return false;
        state->plays.erase(play->channel);
        Sound::stop(play->channel);
        return true;
    }));
}

void fadeOut(const std::shared_ptr<Play>& play, double time) {
    if (!isOn(play)) return;
    play->isFadingOut = true;
    Sound::fadeOut(play->channel, time);
}

void follow(const Play& play) {
    if (play.isPaused || state->isVideoPlaying)
        Sound::pause(play.channel);
    else
        Sound::resume(play.channel);
}

// Answers how many of them that concerned.
int setPaused(const Plays& plays, bool isPaused) {
    return static_cast<int>(std::ranges::count_if(plays, [&](const auto& play) {
        const bool hasChanged = std::exchange(play->isPaused, isPaused) != isPaused;
        follow(*play);
        return hasChanged;
    }));
}

void setVideoPlaying(bool isPlaying) {
    state->isVideoPlaying = isPlaying;
    for (const auto& play : allPlays()) follow(*play);
}

// What was played of it last; null when it has variants and none was.
const SoundInfo* lastPlayed(const SoundInfo& sound) {
    if (sound.variants.empty()) return &sound;
    const auto last = about(sound).lastVariant;
    return last ? &sound.variants[*last] : nullptr;
}

const SoundInfo& choose(const SoundInfo& sound) {
    const size_t count = sound.variants.size();
    if (count == 0) return sound;
    const SoundInfo* playing = lastPlayed(sound);
    if (playing && playing->isBackground && playing->loops < 0) return *playing;  // endless music stays
    std::optional<size_t>& last = about(sound).lastVariant;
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

// A click that an ad has swallowed is over; what never ends begins after the ad.
bool mayPlay(const SoundInfo& sound) {
    const Switch& its = sound.isBackground ? state->music : state->effects;
    return its.isOn && (!state->isVideoPlaying || sound.loops < 0) && !isMuted(sound);
}

// From its beginning the next time.
void rewind(const SoundInfo& sound, bool shouldDispose) {
    about(sound).pause = {};
    if (shouldDispose) about(sound).clip.reset();
}

// Music will go on where it is now. What doesn't play can be unloaded.
void prepareFade(const SoundInfo& sound, double time, bool shouldDispose) {
    const Plays plays = playsOf(sound);
    if (!plays.empty() && sound.isBackground)
        about(sound).pause = {Sound::positionOf(plays.back()->channel), time};
    else if (plays.empty() && shouldDispose)
        rewind(sound, true);
}

template <class Condition>
int stopEvery(bool shouldDispose, Condition&& isMeant) {
    if (!state) return 0;
    const auto sounds = state->sounds;
    int stopped = silence(playsWhere(
        [&](const Play& play) { return isMeant(play.isMusic) && (play.isFadingOut || !play.sound); }));
    for (const auto& [sound, known] : sounds)
        if (known.sound && known.clip && isMeant(sound->isBackground))
            stopped += stopSound(*sound, shouldDispose);
    return stopped;
}

}  // namespace

void start() {
    state.emplace();
    const bool isIntruding = ZBDevices::platform().ios && deviceInfo.isOtherAudioPlaying;
    for (Switch* each : {&state->music, &state->effects})
        each->isOn = ZBSettings::isOn(each->key) && !isIntruding;
    const auto endVideo = [] { setVideoPlaying(false); };
    state->listening.push_back(ZBNotification::listen(kZBAdsWillStartVideo, [] { setVideoPlaying(true); }));
    state->listening.push_back(ZBNotification::listen(kZBAdsDidStopVideo, endVideo));
    state->listening.push_back(ZBNotification::listen(kZBInterstitialClosedEvent, endVideo));
    state->listening.push_back(
        Application::on(Application::Event::kSuspend, [] { state->suspendedAt = Clock::wallTime(); }));
    state->listening.push_back(Application::on(Application::Event::kResume, [endVideo] {
        if (Clock::wallTime() - state->suspendedAt > kLongBreak) endVideo();
    }));
}

void stop() {
    if (!state) return;
    state->music.isOn = state->effects.isOn = false;  // an `onComplete` plays nothing more
    silence(allPlays());
    state.reset();
}

int playSound(const SoundInfo& chosenFrom, PlayParams params) {
    const SoundInfo& sound = choose(chosenFrom);
    if (!mayPlay(sound)) return 0;
    if (!about(sound).clip) {
        Errors::warn("WARNING : ZBAudio : playSound - playing sound was not loaded (will load sound file: '" +
                     sound.file + "')");
        loadSound(sound);
    }
    const Sound::Clip clip = *about(sound).clip;
    if (!clip) return 0;  // its loading has told why
    const Break pause = about(sound).pause;
    const auto play = std::make_shared<Play>(
        Play{.sound = sound.lifetime, .isMusic = sound.isBackground, .fadeout = sound.fadeout});
    Sound::Params playing{.loops = sound.loops,
                          .start = pause.place,
                          .duration = sound.duration,
                          .volume = params.volume,
                          .pitch = params.pitch,
                          .fadeIn = std::max(sound.fadein, pause.fade),
                          .onComplete = std::move(params.onComplete)};
    for (const int channel : sound.channels.empty() ? Channels{0} : sound.channels) {
        playing.channel = channel;
        play->channel = Sound::play(clip, playing);
        if (play->channel == 0) continue;
        // A paused sound may have given way, and whoever heard of that has ended the service, or this sound.
        if (!state) {
            Sound::stop(play->channel);
            return 0;
        }
        state->plays[play->channel] = play;
        follow(*play);
        if (play->sound) about(sound).pause = {};
        return play->channel;
    }
    Errors::warn("WARNING : ZBAudio : playSound - no channel could play '" + sound.file + "'");
    return 0;
}

void playMusic(const SoundInfo& tune) {
    if (soundIsPlaying(tune))
        resumeSound(tune);
    else
        playSound(tune);
}

int playSingleSound(const SoundInfo& sound) {
    stopSound(sound);
    forEach(sound, [](const SoundInfo& each) { rewind(each, false); });
    return playSound(sound);
}

void loadSound(const SoundInfo& sound) {
    // Those that have gone still hold what they had loaded.
    std::erase_if(state->sounds, [](const auto& entry) { return !entry.second.sound; });
    forEach(sound, [](const SoundInfo& each) {
        Known& known = about(each);
        if (known.clip) return;  // or has failed to load
        known.clip =
            Sound::load(each.file, each.isBackground ? Sound::Loading::kStreamed : Sound::Loading::kWhole);
    });
}

void loadSoundGroup(const SoundGroup& group) { forEach(group, loadSound); }

bool soundIsLoaded(const SoundInfo& sound) {
    bool isLoaded = true;
    forEach(sound, [&](const SoundInfo& each) { isLoaded &= about(each).clip.value_or(nullptr) != nullptr; });
    return isLoaded;
}

bool soundIsPlaying(const SoundInfo& sound) { return !playsOf(sound).empty(); }

int stopSound(const SoundInfo& sound, bool shouldDispose) {
    if (!state) return 0;
    about(sound).lastVariant.reset();
    const Plays plays = playsOf(sound);
    forEach(sound, [&](const SoundInfo& each) {
        if (each.fadeout > 0)
            prepareFade(each, each.fadeout, shouldDispose);
        else
            rewind(each, shouldDispose);
    });
    int silenced = 0;
    for (const auto& play : plays) {
        if (play->fadeout > 0)
            fadeOut(play, play->fadeout);
        else
            silenced += silence({play});
    }
    return silenced;
}

void stopWithFadeOut(const SoundInfo& sound, double time, bool shouldDispose) {
    if (!state) return;
    const Plays plays = playsOf(sound);
    forEach(sound, [&](const SoundInfo& each) { prepareFade(each, time, shouldDispose); });
    for (const auto& play : plays) fadeOut(play, time);
}

void pauseSound(const SoundInfo& sound) { setPaused(playsOf(sound), true); }
void resumeSound(const SoundInfo& sound) { setPaused(playsOf(sound), false); }

void setSoundVolume(const SoundInfo& sound, double volume) {
    for (const auto& play : playsOf(sound)) Sound::setVolume(play->channel, volume);
}

void stopGroup(const SoundGroup& group, bool shouldDispose) {
    forEach(group, [&](const SoundInfo& sound) { stopSound(sound, shouldDispose); });
}

void pauseGroup(const SoundGroup& group) { forEach(group, pauseSound); }
void resumeGroup(const SoundGroup& group) { forEach(group, resumeSound); }

int stopBgm(bool shouldDispose) {
    return stopEvery(shouldDispose, [](bool isMusic) { return isMusic; });
}

int stopSfx(bool shouldDispose) {
    return stopEvery(shouldDispose, [](bool isMusic) { return !isMusic; });
}

int stopAll(bool shouldDispose) {
    return stopEvery(shouldDispose, [](bool) { return true; });
}

int stopChannels(const Channels& channels) { return silence(playsOn(channels)); }
int pauseChannels(const Channels& channels) { return setPaused(playsOn(channels), true); }
int resumeChannels(const Channels& channels) { return setPaused(playsOn(channels), false); }
void pauseAllChannels() { setPaused(allPlays(), true); }
void resumeAllChannels() { setPaused(allPlays(), false); }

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
