// Ogg Vorbis sounds as they lie in memory, and how they are read.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct SoundClip {
    std::string name;                   // of the file, for the journal
    std::string bytes;                  // of the file
    std::vector<std::int16_t> samples;  // once it is decoded; the two sides of a stereo sound in turn
    std::atomic<bool> isDecoded = false;
    bool isToBeDecoded = false;  // as soon as it is played
    int sides = 1;               // 1 or 2
    int rate = 0;                // samples a second on each side
    double length = 0;           // ms

    // Throws std::runtime_error when `file` is no such sound.
    explicit SoundClip(std::string file);

    // Decodes it beside the game, so that a screen with many sounds need not wait for them. Until that is
    // done, a sound that plays decodes as much as is heard.
    static void decodeSoon(const std::shared_ptr<SoundClip>& clip);

private:
    void decode();
};

// Reads a clip, several times over if asked to.
class SoundReader {
public:
    // `loops` is -1 for ever; the first time it begins `start` ms into the sound.
    SoundReader(std::shared_ptr<const SoundClip> clip, int loops, double start = 0);
    SoundReader(SoundReader&&) noexcept;
    ~SoundReader();

    const SoundClip& clip() const { return *clip_; }

    // The next `count` samples; fewer only at the end.
    std::vector<std::int16_t> read(size_t count);

private:
    class Decoder;
    friend SoundClip;

    std::shared_ptr<const SoundClip> clip_;
    int loops_;
    size_t position_ = 0;               // in the samples
    std::unique_ptr<Decoder> decoder_;  // of the bytes
};
