// Ogg Vorbis sounds in memory, and the reader that decodes them.
#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct SoundClip {
    std::string name;                   // path of the file, for the log of played sounds; see Journal.h
    std::string bytes;                  // the whole Ogg Vorbis file
    std::vector<std::int16_t> samples;  // after decoding; for stereo: left, right, left, ...
    std::atomic<bool> isDecoded = false;
    bool isToBeDecoded = false;  // for short sounds: decode when first played; see Sound::Loading
    int channelCount = 1;        // audio channels, 1 or 2
    int sampleRate = 0;          // Hz
    double duration = 0;         // ms

    // `file` is the content of an Ogg Vorbis file. Throws std::runtime_error if it isn't valid.
    explicit SoundClip(std::string file);

    // Decodes the clip in the background, so that the frame that starts the sound doesn't have to wait. If a
    // SoundReader is created before the clip is decoded, it decodes the sound itself during playback.
    static void decodeSoon(const std::shared_ptr<SoundClip>& clip);

private:
    void decode();
};

class SoundReader {
public:
    // Reads the clip from `start` ms to its end, and then `loops` times from the beginning; -1: endlessly.
    SoundReader(std::shared_ptr<const SoundClip> clip, int loops, double start = 0);
    SoundReader(SoundReader&&) noexcept;
    ~SoundReader();

    const SoundClip& clip() const { return *clip_; }

    // Returns the next `count` samples, or fewer at the end.
    std::vector<std::int16_t> read(size_t count);

private:
    class Decoder;
    friend SoundClip;

    std::shared_ptr<const SoundClip> clip_;
    int loops_;
    size_t position_ = 0;               // index in the decoded samples
    std::unique_ptr<Decoder> decoder_;  // null if the clip was decoded before this reader was created
};
