// What turns sounds into something to hear: the loudspeakers or, for tests, a stretch of memory.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "platform/SoundClip.h"

struct ALCdevice_struct;
struct ALCcontext_struct;

class SoundOutput {
public:
    static constexpr int kRate = 44100;

    static std::unique_ptr<SoundOutput> openDevice();  // null when there is none
    static std::unique_ptr<SoundOutput> openMemory();
    ~SoundOutput();

    void pause();
    void resume();
    std::vector<float> render(double ms);  // of an output in memory; left and right in turn

private:
    explicit SoundOutput(ALCdevice_struct* device, const int* attributes = nullptr);

    ALCdevice_struct* device_;
    ALCcontext_struct* context_;
};

// One sound on its way out. There is an output as long as there is a voice.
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

    void queue(unsigned piece);

    SoundReader reader_;
    unsigned source_ = 0;
    std::array<unsigned, kPieces> pieces_{};
    int unused_ = kPieces;  // pieces that have never been queued
    bool isPaused_ = false;
    bool isRead_ = false;  // to the end
};
