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

    // Returns null if there is no device. If the system's sound service hangs, the output opens later.
    static std::unique_ptr<SoundOutput> openDevice();
    static std::unique_ptr<SoundOutput> openMemory();
    ~SoundOutput();

    // Returns how many outputs were opened so far. The device is opened again after the system's sound
    // service has restarted.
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
    void useOpenedDevice();  // if the device is ready
    void use(Device device);
    void close();
    void checkConnection();

    inline static int generation_ = 0;
    Device current_;
    std::future<Device> pendingDevice_;
    double nextConnectionCheck_ = 0;  // ms, frame clock
    Subscription frameSubscription_;
};

// A playing sound. The output must exist as long as the voice. If a new output replaces it, the voice
// continues there, without the samples that were already queued.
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
    // 1.2 seconds in total, so that music doesn't stop during a long frame.
    static constexpr int kBuffers = 6;
    static constexpr double kBufferDuration = 0.2;  // seconds

    void createSource();  // creates the OpenAL objects for a new output
    void queue(unsigned buffer);

    SoundReader reader_;
    const double pitch_;
    double gain_;
    int outputGeneration_ = 0;  // SoundOutput::openings() of its output
    unsigned source_ = 0;
    std::array<unsigned, kBuffers> buffers_{};
    int unusedBuffers_ = kBuffers;  // pieces that have never been queued
    bool isPaused_ = false;
    bool isReaderAtEnd_ = false;  // the reader is at the end
};
