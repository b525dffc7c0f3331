#include "platform/SoundOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <thread>
#include <type_traits>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"

namespace {

using std::chrono_literals::operator""s;

constexpr double kConnectionCheckInterval = 3000;  // ms between checks whether the audio device was removed
constexpr auto kOpenTimeout = 1s;

// Silences stderr, because the libraries below OpenAL print a lot if there is no sound card.
class SilentStderr {
public:
    SilentStderr() : originalStderr_(dup(STDERR_FILENO)) {
        const int devNull = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(devNull, STDERR_FILENO);
        close(devNull);
    }
    SilentStderr(const SilentStderr&) = delete;
    SilentStderr& operator=(const SilentStderr&) = delete;
    ~SilentStderr() {
        dup2(originalStderr_, STDERR_FILENO);
        close(originalStderr_);
    }

private:
    int originalStderr_;
};

// Runs `work` in another thread and waits at most a second for it, because the system's sound service may
// hang. The game can continue, and quit, without the result.
template <class Work>
auto runWithTimeout(Work work) {
    std::packaged_task<std::invoke_result_t<Work>()> task(std::move(work));
    auto result = task.get_future();
    std::thread(std::move(task)).detach();
    result.wait_for(kOpenTimeout);
    return result;
}

}  // namespace

std::unique_ptr<SoundOutput> SoundOutput::openDevice() {
    std::unique_ptr<SoundOutput> output(new SoundOutput);
    output->open();
    if (!output->isOpen() && !output->pendingDevice_.valid()) return nullptr;
    output->frameSubscription_ = Frame::onEach([self = output.get()] { self->checkConnection(); });
    return output;
}

std::unique_ptr<SoundOutput> SoundOutput::openMemory() {
    const int attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                              ALC_STEREO_SOFT,
                              ALC_FORMAT_TYPE_SOFT,
                              ALC_FLOAT_SOFT,
                              ALC_FREQUENCY,
                              kRate,
                              0};
    std::unique_ptr<SoundOutput> output(new SoundOutput);
    ALCdevice* const device = alcLoopbackOpenDeviceSOFT(nullptr);
    output->use({device, alcCreateContext(device, attributes)});
    return output;
}

SoundOutput::~SoundOutput() { close(); }

void SoundOutput::open() {
    const SilentStderr silentStderr;
    pendingDevice_ = runWithTimeout([] {
        ALCdevice* const device = alcOpenDevice(nullptr);
        return Device{device, device ? alcCreateContext(device, nullptr) : nullptr};
    });
    useOpenedDevice();
}

void SoundOutput::useOpenedDevice() {
    if (pendingDevice_.wait_for(0s) != std::future_status::ready) return;
    const Device opened = pendingDevice_.get();
    if (!opened.context) return;
    close();
    use(opened);
}

void SoundOutput::use(Device device) {
    current_ = device;
    alcMakeContextCurrent(current_.context);
    ++generation_;
}

void SoundOutput::close() {
    if (!isOpen()) return;
    if (alcGetCurrentContext() == current_.context) alcMakeContextCurrent(nullptr);
    runWithTimeout([old = current_] {
        alcDestroyContext(old.context);
        alcCloseDevice(old.device);
    });
}

// Opens the device again if it was disconnected.
void SoundOutput::checkConnection() {
    if (pendingDevice_.valid()) return useOpenedDevice();
    if (Clock::frameTimestamp() < nextConnectionCheck_) return;
    nextConnectionCheck_ = Clock::frameTimestamp() + kConnectionCheckInterval;
    int isConnected = ALC_FALSE;
    if (isOpen()) alcGetIntegerv(current_.device, ALC_CONNECTED, 1, &isConnected);
    if (!isConnected) open();
}

void SoundOutput::pause() {
    if (isOpen()) runWithTimeout([device = current_.device] { alcDevicePauseSOFT(device); });
}

void SoundOutput::resume() {
    if (isOpen()) runWithTimeout([device = current_.device] { alcDeviceResumeSOFT(device); });
    nextConnectionCheck_ = 0;
}

std::vector<float> SoundOutput::render(double ms) {
    const int count = static_cast<int>(ms * kRate / 1000);
    std::vector<float> samples(2 * static_cast<size_t>(count));
    alcRenderSamplesSOFT(current_.device, samples.data(), count);
    return samples;
}

// A negative gain becomes 0, because OpenAL would ignore it and play the sound at full volume.
SoundVoice::SoundVoice(SoundReader reader, double pitch, double gain)
    : reader_(std::move(reader)), pitch_(pitch), gain_(std::max(0.0, gain)) {
    advance();
}

void SoundVoice::createSource() {
    if (std::exchange(outputGeneration_, SoundOutput::generation()) == SoundOutput::generation()) return;
    alGenSources(1, &source_);
    alGenBuffers(kBuffers, buffers_.data());
    unusedBuffers_ = kBuffers;
    alSourcef(source_, AL_PITCH, static_cast<float>(pitch_));
    alSourcef(source_, AL_GAIN, static_cast<float>(gain_));
}

SoundVoice::~SoundVoice() {
    if (outputGeneration_ != SoundOutput::generation()) return;  // source_ was destroyed with the old output
    alDeleteSources(1, &source_);
    alDeleteBuffers(kBuffers, buffers_.data());
}

void SoundVoice::advance() {
    if (isPaused_) return;
    createSource();
    int processed = 0;
    for (alGetSourcei(source_, AL_BUFFERS_PROCESSED, &processed); processed > 0; --processed) {
        unsigned buffer = 0;
        alSourceUnqueueBuffers(source_, 1, &buffer);
        queue(buffer);
    }
    // Fill only two unused buffers per call. When a sound starts, all are unused, and filling them would take
    // too long for one frame.
    for (int i = 0; i < 2 && unusedBuffers_ > 0; ++i) queue(buffers_[--unusedBuffers_]);
    int state = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING && !isOver()) alSourcePlay(source_);
}

void SoundVoice::queue(unsigned buffer) {
    if (isReaderAtEnd_) return;
    const SoundClip& clip = reader_.clip();
    const size_t count =
        static_cast<size_t>(kBufferDuration * clip.sampleRate) * static_cast<size_t>(clip.channelCount);
    const std::vector<std::int16_t> samples = reader_.read(count);
    isReaderAtEnd_ = samples.size() < count;
    if (samples.empty()) return;
    alBufferData(buffer, clip.channelCount == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<int>(samples.size() * sizeof samples[0]), clip.sampleRate);
    alSourceQueueBuffers(source_, 1, &buffer);
}

void SoundVoice::pause() {
    isPaused_ = true;
    if (outputGeneration_ == SoundOutput::generation()) alSourcePause(source_);
}

void SoundVoice::resume() {
    isPaused_ = false;
    advance();
}

void SoundVoice::setGain(double gain) {
    gain_ = std::max(0.0, gain);
    if (outputGeneration_ == SoundOutput::generation())
        alSourcef(source_, AL_GAIN, static_cast<float>(gain_));
}

bool SoundVoice::isOver() const {
    if (outputGeneration_ != SoundOutput::generation()) return isReaderAtEnd_;
    int queued = 0;
    int processed = 0;
    alGetSourcei(source_, AL_BUFFERS_QUEUED, &queued);
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &processed);
    return isReaderAtEnd_ && queued == processed;
}
