#include "platform/Sound.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Frame.h"
#include "platform/Journal.h"
#include "platform/SoundClip.h"
#include "platform/SoundOutput.h"

namespace Sound {

namespace {

struct Fade {
    double volume;
    double remaining;  // ms
    bool stopsSound;
};

struct Channel {
    Clip clip;  // null if the channel is free
    int loops = 0;
    bool isPaused = false;
    double lastFrame = 0;
    double remaining = 0;  // ms until the sound ends
    double position = 0;   // position in the sound in ms, plus the length of finished loops
    double pitch = 1;
    bool isCutShort = false;  // `Params::duration` ends the sound early
    double volume = 1;
    double maxVolume = 1;
    std::optional<Fade> fading;
    Callback<void(bool)> onComplete;
    std::unique_ptr<SoundVoice> voice;  // null if no output is open
};

std::unique_ptr<SoundOutput> output;
std::array<Channel, kChannels> channels;
// Sounds that are over on the frame clock, but still play on the audio device, which is a little behind.
std::vector<std::unique_ptr<SoundVoice>> finishingVoices;
int reservedChannels = 0;
Subscription frameSubscription, suspending, resuming;

// Returns null if the channel is free or doesn't exist.
Channel* find(int number) {
    if (number < 1 || number > kChannels) return nullptr;
    Channel& channel = channels[number - 1];
    return channel.clip ? &channel : nullptr;
}

void applyVolume(Channel& channel) {
    if (channel.voice) channel.voice->setGain(std::min(channel.volume, channel.maxVolume));
}

// Starts to play the sound on the audio device. If the device was opened later than the sound started, skips
// the part of the sound that is already over.
void createVoice(Channel& channel) {
    const double duration = channel.clip->duration;
    const bool isAudible = channel.remaining > 0 && duration > 0;
    if (channel.voice || !isAudible || !output || !output->isOpen()) return;
    if (std::exchange(channel.clip->isToBeDecoded, false)) SoundClip::decodeSoon(channel.clip);
    const int finishedLoops = static_cast<int>(channel.position / duration);
    const int loops = channel.loops < 0 ? kForever : std::max(0, channel.loops - finishedLoops);
    channel.voice = std::make_unique<SoundVoice>(
        SoundReader(channel.clip, loops, channel.position - finishedLoops * duration), channel.pitch,
        std::min(channel.volume, channel.maxVolume));
}

// Frees the channel before calling the listener, which may play the next sound on it.
void finish(Channel& channel, bool completed) {
    const Channel ended = std::exchange(channel, {});
    ended.onComplete(completed);
}

// Returns the requested channel, or 0 if it isn't free. If `requested` is 0, returns any free channel that
// isn't reserved, or else one with a paused sound. Searches for paused sounds from the last channel, because
// the first ones usually contain music.
int chooseChannel(int requested) {
    if (requested != 0)
        return requested > 0 && requested <= kChannels && !isActive(requested) ? requested : 0;
    for (int number = reservedChannels + 1; number <= kChannels; ++number)
        if (!isActive(number)) return number;
    for (int number = kChannels; number > reservedChannels; --number)
        if (!isPlaying(number)) return number;
    return 0;
}

void advance(Channel& channel) {
    const double interval =
        Clock::frameTimestamp() - std::exchange(channel.lastFrame, Clock::frameTimestamp());
    if (channel.isPaused) return;
    createVoice(channel);
    if (channel.voice) channel.voice->advance();
    if (channel.fading) {
        Fade& fading = *channel.fading;
        const double fraction = interval < fading.remaining ? interval / fading.remaining : 1;
        channel.volume += (fading.volume - channel.volume) * fraction;
        fading.remaining -= interval;
        applyVolume(channel);
        if (fraction == 1) {
            if (fading.stopsSound) return finish(channel, false);
            channel.fading.reset();
        }
    }
    channel.remaining -= interval;
    channel.position += interval * channel.pitch;
    if (channel.remaining > 0) return;
    if (channel.voice && !channel.isCutShort) finishingVoices.push_back(std::move(channel.voice));
    finish(channel, true);
}

void advanceAll() {
    for (Channel& channel : channels)
        if (channel.clip) advance(channel);
    for (const auto& voice : finishingVoices) voice->advance();
    std::erase_if(finishingVoices, [](const auto& voice) { return voice->isOver(); });
}

void useOutput(std::unique_ptr<SoundOutput> newOutput) {
    stop();
    output = std::move(newOutput);
    suspending = Application::on(Application::Event::kSuspend, [] { output->pause(); });
    resuming = Application::on(Application::Event::kResume, [] { output->resume(); });
}

}  // namespace

void start() {
    if (auto device = SoundOutput::openDevice())
        useOutput(std::move(device));
    else
        Errors::warn("No audio device was found. The game continues without sound.");
}

void startInMemory() { useOutput(SoundOutput::openMemory()); }
std::vector<float> render(double ms) { return output->render(ms); }

void stop() {
    channels = {};
    finishingVoices.clear();
    suspending.cancel();
    resuming.cancel();
    output.reset();
}

Clip load(const std::string& path, Loading loading) {
    std::string whyNot;
    auto file = Files::read(path, Files::Folder::kResources, &whyNot);
    try {
        if (file) {
            auto clip = std::make_shared<SoundClip>(std::move(*file));
            clip->name = path;
            clip->isToBeDecoded = loading == Loading::kWhole;
            return clip;
        }
    } catch (const std::runtime_error& error) {
        whyNot = path + ": " + error.what();
    }
    Errors::warn("Can't load a sound: " + whyNot);
    return nullptr;
}

int play(Clip clip, Params params) {
    if (!clip) return 0;
    const int number = chooseChannel(params.channel);
    stop(number);
    if (number == 0 || isActive(number)) return 0;  // `stop` calls a listener, which may reuse the channel

    // OpenAL plays a sound with a negative pitch at normal speed, so do the same here. With a pitch of 0, the
    // sound would never end.
    if (!(params.pitch > 0)) params.pitch = 1;
    params.start = std::max(0.0, params.start);

    Journal::note("sound " + clip->name);
    if (!frameSubscription) frameSubscription = Frame::onEach(advanceAll);
    Channel& channel = channels[number - 1];
    channel.lastFrame = Clock::frameTimestamp();
    channel.position = params.start;
    channel.pitch = params.pitch;
    channel.remaining = params.loops < 0
                            ? std::numeric_limits<double>::infinity()
                            : (clip->duration * (params.loops + 1.0) - params.start) / params.pitch;
    channel.isCutShort = params.duration > 0 && params.duration < channel.remaining;
    if (channel.isCutShort) channel.remaining = params.duration;
    channel.maxVolume = params.volume;
    channel.volume = params.fadeIn > 0 ? 0 : params.volume;
    if (params.fadeIn > 0)
        channel.fading = Fade{.volume = 1, .remaining = params.fadeIn, .stopsSound = false};
    channel.onComplete = std::move(params.onComplete);
    channel.clip = std::move(clip);
    channel.loops = params.loops;
    createVoice(channel);
    return number;
}

void reserveChannels(int count) { reservedChannels = count; }

void stop(int number) {
    if (Channel* channel = find(number)) finish(*channel, false);
}

void pause(int number) {
    Channel* channel = find(number);
    if (!channel || std::exchange(channel->isPaused, true)) return;
    if (channel->voice) channel->voice->pause();
}

void resume(int number) {
    Channel* channel = find(number);
    if (!channel || !std::exchange(channel->isPaused, false)) return;
    if (channel->voice) channel->voice->resume();
}

bool isActive(int number) { return find(number); }

bool isPlaying(int number) {
    const Channel* channel = find(number);
    return channel && !channel->isPaused;
}

double positionOf(int number) {
    const Channel* channel = find(number);
    return channel ? std::fmod(channel->position, channel->clip->duration) : 0;
}

void setVolume(int number, double volume) {
    Channel* channel = find(number);
    if (!channel) return;
    channel->volume = volume;
    channel->fading.reset();
    applyVolume(*channel);
}

void fadeOut(int number, double time) {
    Channel* channel = find(number);
    if (!channel) return;
    if (channel->isPaused) return finish(*channel, false);  // a paused sound would never finish fading
    // After a fade-in or `setVolume`, `volume` may be above the maximum. Start to fade at the volume that the
    // player hears.
    channel->volume = std::min(channel->volume, channel->maxVolume);
    channel->fading = Fade{.volume = 0, .remaining = time, .stopsSound = true};
}

}  // namespace Sound
