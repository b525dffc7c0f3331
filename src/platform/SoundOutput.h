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
    static int openings() { return openings_; }

    bool isOpen() const { return now_.context; }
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
    void takeOpened();  // if the device is ready
    void use(Device device);
    void close();
    void look();

    inline static int openings_ = 0;
    Device now_;
    std::future<Device> opening_;
    double nextLook_ = 0;  // ms, frame clock
    Subscription frames_;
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
    static constexpr int kPieces = 6;
    static constexpr double kPiece = 0.2;  // seconds

    void enter();  // creates the OpenAL objects for a new output
    void queue(unsigned piece);

    SoundReader reader_;
    const double pitch_;
    double gain_;
    int opening_ = 0;  // SoundOutput::openings() of its output
    unsigned source_ = 0;
    std::array<unsigned, kPieces> pieces_{};
    int unused_ = kPieces;  // pieces that have never been queued
    bool isPaused_ = false;
    bool isRead_ = false;  // the reader is at the end
};
