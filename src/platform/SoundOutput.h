// What turns sounds into something to hear: the loudspeakers or, for tests, a stretch of memory.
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

    // Null when there is none. The system's sound service may hang: then it stays closed until that answers.
    static std::unique_ptr<SoundOutput> openDevice();
    static std::unique_ptr<SoundOutput> openMemory();
    ~SoundOutput();

    // How often one has been opened. The loudspeakers are opened again when the system's sound service has
    // ended and come back.
    static int openings() { return openings_; }

    bool isOpen() const { return now_.context; }
    void pause();
    void resume();
    std::vector<float> render(double ms);  // of an output in memory; left and right in turn

private:
    struct Device {
        ALCdevice_struct* device = nullptr;
        ALCcontext_struct* context = nullptr;
    };

    SoundOutput() = default;
    void open();
    void takeOpened();  // if it is there
    void use(Device device);
    void close();
    void look();

    inline static int openings_ = 0;
    Device now_;
    std::future<Device> opening_;
    double nextLook_ = 0;  // frame clock
    Subscription frames_;
};

// One sound on its way out. There is an output as long as there is a voice; when another takes its place, the
// voice goes on there, without what it had handed over already.
class SoundVoice {
public:
    SoundVoice(SoundReader reader, double pitch, double gain);
    SoundVoice(const SoundVoice&) = delete;
    SoundVoice& operator=(const SoundVoice&) = delete;
    ~SoundVoice();

    void advance();  // hands over what comes next; at least every second
    void pause();
    void resume();
    void setGain(double gain);
    bool isOver() const;

private:
    // 1.2 seconds in all, so that music survives a long frame.
    static constexpr int kPieces = 6;
    static constexpr double kPiece = 0.2;  // seconds

    void enter();  // the output of now
    void queue(unsigned piece);

    SoundReader reader_;
    const double pitch_;
    double gain_;
    int opening_ = 0;  // of the output that it is on
    unsigned source_ = 0;
    std::array<unsigned, kPieces> pieces_{};
    int unused_ = kPieces;  // pieces that have never been queued
    bool isPaused_ = false;
    bool isRead_ = false;  // to the end
};
