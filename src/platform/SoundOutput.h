// Plays sounds through OpenAL, on the audio device or, for tests, into memory.
#pragma once

#include <array>
#include <future>
#include <memory>
#include <vector>

#include "platform/Listeners.h"
#include "platform/SoundClip.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

class SoundOutput {
public:
    static constexpr int kRate = 44100;

    // Returns null if there is no device. If the system's sound service hangs, returns an output that opens
    // the device later.
    static std::unique_ptr<SoundOutput> openDevice();
    static std::unique_ptr<SoundOutput> openMemory();
    ~SoundOutput();

    // Returns a number that increases when a device is opened, for example because the old one was
    // disconnected. Then all OpenAL objects must be created again.
    static int generation() { return generation_; }

    bool isOpen() const { return current_.context; }
    void pause();
    void resume();
    std::vector<float> render(double ms);  // only for an output in memory; left, right, left, ...

private:
    struct Device {
        ALCdevice_struct* device = nullptr;
        ALCcontext_struct* context = nullptr;
    };

    SoundOutput() = default;
    void open();
    void useOpenedDevice();  // replaces `current_` with `pendingDevice_`, if that is ready
    void use(Device device);
    void close();
    void checkConnection();

    inline static int generation_ = 0;
    Device current_;
    std::future<Device> pendingDevice_;
    double nextConnectionCheck_ = 0;  // ms, frame clock
    Subscription frameSubscription_;
};

// A playing sound. The SoundOutput must outlive it. If the output opens another device, the sound continues
// there, but skips the samples that were already queued.
class SoundVoice {
public:
    SoundVoice(SoundReader reader, double pitch, double gain);
    SoundVoice(const SoundVoice&) = delete;
    SoundVoice& operator=(const SoundVoice&) = delete;
    ~SoundVoice();

    void advance();  // queues the next samples; must be called at least every second
    void pause();
    void resume();
    void setGain(double gain);
    bool isOver() const;

private:
    // The buffers contain 1.2 seconds in total, so that music doesn't stop during a long frame.
    static constexpr int kBuffers = 6;
    static constexpr double kBufferDuration = 0.2;  // seconds

    void createSource();  // creates this sound's OpenAL objects, if the current device doesn't have them yet
    void queue(unsigned buffer);

    SoundReader reader_;
    const double pitch_;
    double gain_;
    int outputGeneration_ = 0;  // SoundOutput::generation() when the OpenAL objects were created
    unsigned source_ = 0;
    std::array<unsigned, kBuffers> buffers_{};
    int unusedBuffers_ = kBuffers;  // buffers that have never been queued
    bool isPaused_ = false;
    bool isReaderAtEnd_ = false;
};
