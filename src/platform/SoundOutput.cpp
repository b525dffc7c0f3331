#include "platform/SoundOutput.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

#include "platform/Clock.h"
#include "platform/Frame.h"

namespace {

constexpr double kLookEvery = 3000;  // ms

// The libraries under OpenAL print a page when there is no sound card.
class Hush {
public:
    Hush() : errors_(dup(STDERR_FILENO)) {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    Hush(const Hush&) = delete;
    Hush& operator=(const Hush&) = delete;
    ~Hush() {
        dup2(errors_, STDERR_FILENO);
        close(errors_);
    }

private:
    int errors_;
};

}  // namespace

std::unique_ptr<SoundOutput> SoundOutput::openDevice() {
    const Hush hush;
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device) return nullptr;
    std::unique_ptr<SoundOutput> output(new SoundOutput(device));
    output->frames_ = Frame::onEach([self = output.get()] { self->reopenWhenGone(); });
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
    return std::unique_ptr<SoundOutput>(new SoundOutput(alcLoopbackOpenDeviceSOFT(nullptr), attributes));
}

SoundOutput::SoundOutput(ALCdevice* device, const int* attributes) { use(device, attributes); }
SoundOutput::~SoundOutput() { close(); }

void SoundOutput::use(ALCdevice* device, const int* attributes) {
    device_ = device;
    context_ = alcCreateContext(device, attributes);
    alcMakeContextCurrent(context_);
    ++openings_;
}

void SoundOutput::close() {
    if (alcGetCurrentContext() == context_) alcMakeContextCurrent(nullptr);
    alcDestroyContext(context_);
    alcCloseDevice(device_);
}

void SoundOutput::reopenWhenGone() {
    if (Clock::now() < nextLook_) return;
    nextLook_ = Clock::now() + kLookEvery;
    int isConnected = ALC_TRUE;
    alcGetIntegerv(device_, ALC_CONNECTED, 1, &isConnected);
    if (isConnected) return;
    const Hush hush;
    ALCdevice* const device = alcOpenDevice(nullptr);
    if (!device) return;
    close();
    use(device);
}

void SoundOutput::pause() { alcDevicePauseSOFT(device_); }
void SoundOutput::resume() {
    alcDeviceResumeSOFT(device_);
    nextLook_ = 0;
}

std::vector<float> SoundOutput::render(double ms) {
    const int count = static_cast<int>(ms * kRate / 1000);
    std::vector<float> samples(2 * static_cast<size_t>(count));
    alcRenderSamplesSOFT(device_, samples.data(), count);
    return samples;
}

SoundVoice::SoundVoice(SoundReader reader, double pitch, double gain)
    : reader_(std::move(reader)), pitch_(pitch), gain_(gain) {
    advance();
}

void SoundVoice::enter() {
    if (std::exchange(opening_, SoundOutput::openings()) == SoundOutput::openings()) return;
    alGenSources(1, &source_);
    alGenBuffers(kPieces, pieces_.data());
    unused_ = kPieces;
    alSourcef(source_, AL_PITCH, static_cast<float>(pitch_));
    alSourcef(source_, AL_GAIN, static_cast<float>(gain_));
}

SoundVoice::~SoundVoice() {
    if (opening_ != SoundOutput::openings()) return;  // they went with their output
    alDeleteSources(1, &source_);
    alDeleteBuffers(kPieces, pieces_.data());
}

void SoundVoice::advance() {
    if (isPaused_) return;
    enter();
    int done = 0;
    for (alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done); done > 0; --done) {
        unsigned piece = 0;
        alSourceUnqueueBuffers(source_, 1, &piece);
        queue(piece);
    }
    // Two at a time, so that the start of a sound does not hold up its frame.
    for (int i = 0; i < 2 && unused_ > 0; ++i) queue(pieces_[--unused_]);
    int state = 0;
    alGetSourcei(source_, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING && !isOver()) alSourcePlay(source_);
}

void SoundVoice::queue(unsigned piece) {
    if (isRead_) return;
    const SoundClip& clip = reader_.clip();
    const size_t count = static_cast<size_t>(kPiece * clip.rate) * static_cast<size_t>(clip.sides);
    const std::vector<std::int16_t> samples = reader_.read(count);
    isRead_ = samples.size() < count;
    if (samples.empty()) return;
    alBufferData(piece, clip.sides == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<int>(samples.size() * sizeof samples[0]), clip.rate);
    alSourceQueueBuffers(source_, 1, &piece);
}

void SoundVoice::pause() {
    isPaused_ = true;
    if (opening_ == SoundOutput::openings()) alSourcePause(source_);
}

void SoundVoice::resume() {
    isPaused_ = false;
    advance();
}

// Below 0 the loudspeakers would keep the gain that they had.
void SoundVoice::setGain(double gain) {
    gain_ = std::max(0.0, gain);
    if (opening_ == SoundOutput::openings()) alSourcef(source_, AL_GAIN, static_cast<float>(gain_));
}

bool SoundVoice::isOver() const {
    if (opening_ != SoundOutput::openings()) return isRead_;
    int queued = 0;
    int done = 0;
    alGetSourcei(source_, AL_BUFFERS_QUEUED, &queued);
    alGetSourcei(source_, AL_BUFFERS_PROCESSED, &done);
    return isRead_ && queued == done;
}
