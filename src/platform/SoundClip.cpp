#include "platform/SoundClip.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <stdexcept>
#include <utility>

class SoundReader::Decoder {
public:
    explicit Decoder(const std::string& bytes) : bytes_(bytes) {
        const ov_callbacks reading{readBytes, seek, nullptr, tell};
        if (ov_open_callbacks(this, &file_, nullptr, 0, reading) != 0)
            throw std::runtime_error("not an Ogg Vorbis sound");
        const int channelCount = ov_info(&file_, -1)->channels;
        if (channelCount <= 2 && ov_pcm_total(&file_, -1) > 0) return;
        ov_clear(&file_);
        throw std::runtime_error(channelCount > 2 ? "more than two channels" : "an empty sound");
    }
    Decoder(const Decoder&) = delete;
    Decoder& operator=(const Decoder&) = delete;
    ~Decoder() { ov_clear(&file_); }

    int channelCount() { return ov_info(&file_, -1)->channels; }
    int sampleRate() { return static_cast<int>(ov_info(&file_, -1)->rate); }
    size_t sampleCount() {
        return static_cast<size_t>(ov_pcm_total(&file_, -1)) * static_cast<size_t>(channelCount());
    }
    void seekTo(size_t frame) { ov_pcm_seek(&file_, static_cast<ogg_int64_t>(frame)); }

    // Returns the number of samples that were read; 0 at the end. Skips corrupt data.
    size_t read(std::int16_t* samples, size_t count) {
        long bytes = OV_HOLE;
        while (bytes == OV_HOLE)
            bytes = ov_read(&file_, reinterpret_cast<char*>(samples), static_cast<int>(2 * count), 0, 2, 1,
                            nullptr);
        return bytes > 0 ? static_cast<size_t>(bytes) / 2 : 0;
    }

private:
    static size_t readBytes(void* to, size_t size, size_t count, void* self) {
        auto& decoder = *static_cast<Decoder*>(self);
        const size_t length = std::min(size * count, decoder.bytes_.size() - decoder.position_);
        std::memcpy(to, decoder.bytes_.data() + decoder.position_, length);
        decoder.position_ += length;
        return length / size;
    }
    static int seek(void* self, ogg_int64_t offset, int from) {
        auto& decoder = *static_cast<Decoder*>(self);
        const size_t bases[] = {0, decoder.position_, decoder.bytes_.size()};  // SEEK_SET, SEEK_CUR, SEEK_END
        const ogg_int64_t position = static_cast<ogg_int64_t>(bases[from]) + offset;
        if (position < 0 || position > static_cast<ogg_int64_t>(decoder.bytes_.size())) return -1;
        decoder.position_ = static_cast<size_t>(position);
        return 0;
    }
    static long tell(void* self) { return static_cast<long>(static_cast<Decoder*>(self)->position_); }

    const std::string& bytes_;
    size_t position_ = 0;
    OggVorbis_File file_{};
};

SoundClip::SoundClip(std::string file) : bytes(std::move(file)) {
    SoundReader::Decoder decoder(bytes);
    channelCount = decoder.channelCount();
    sampleRate = decoder.sampleRate();
    duration = 1000.0 * static_cast<double>(decoder.sampleCount()) / channelCount / sampleRate;
}

void SoundClip::decode() {
    SoundReader::Decoder decoder(bytes);
    const size_t count = decoder.sampleCount();
    samples.resize(count);
    size_t done = 0;
    while (const size_t read = decoder.read(samples.data() + done, count - done)) done += read;
    samples.resize(done);
    isDecoded = !samples.empty();
}

namespace {

// Decodes clips one after the other in a thread that ends when the queue is empty.
class DecodeQueue {
public:
    ~DecodeQueue() {
        const std::lock_guard lock(mutex_);
        jobs_.clear();
    }

    void add(std::function<void()> job) {
        const std::lock_guard lock(mutex_);
        jobs_.push_back(std::move(job));
        if (!std::exchange(isWorking_, true)) worker_ = std::async(std::launch::async, [this] { work(); });
    }

private:
    void work() {
        while (true) {
            std::function<void()> job;
            {
                const std::lock_guard lock(mutex_);
                isWorking_ = !jobs_.empty();
                if (!isWorking_) return;
                job = std::move(jobs_.front());
                jobs_.pop_front();
            }
            job();
        }
    }

    std::mutex mutex_;
    std::deque<std::function<void()>> jobs_;
    bool isWorking_ = false;
    std::future<void> worker_;  // must be last: its destructor waits for `work`, which uses other members
};

}  // namespace

void SoundClip::decodeSoon(const std::shared_ptr<SoundClip>& clip) {
    static DecodeQueue queue;
    queue.add([weak = std::weak_ptr(clip)] {
        if (const auto clipInUse = weak.lock()) clipInUse->decode();
    });
}

SoundReader::SoundReader(std::shared_ptr<const SoundClip> clip, int loops, double start)
    : clip_(std::move(clip)), loops_(loops) {
    const auto frame = static_cast<size_t>(start / 1000 * clip_->sampleRate);
    if (clip_->isDecoded) {
        position_ = std::min(frame * static_cast<size_t>(clip_->channelCount), clip_->samples.size());
    } else {
        decoder_ = std::make_unique<Decoder>(clip_->bytes);
        if (frame > 0) decoder_->seekTo(frame);
    }
}

SoundReader::SoundReader(SoundReader&&) noexcept = default;
SoundReader::~SoundReader() = default;

std::vector<std::int16_t> SoundReader::read(size_t count) {
    std::vector<std::int16_t> samples(count);
    size_t done = 0;
    // True if the sound has just started again from its beginning. If nothing can be read there either, the
    // loop must end.
    bool hasRewound = false;
    while (done < count) {
        size_t read = 0;
        if (decoder_) {
            read = decoder_->read(samples.data() + done, count - done);
        } else {
            read = std::min(count - done, clip_->samples.size() - position_);
            std::copy_n(clip_->samples.begin() + static_cast<std::ptrdiff_t>(position_), read,
                        samples.begin() + static_cast<std::ptrdiff_t>(done));
            position_ += read;
        }
        done += read;
        if (read > 0) {
            hasRewound = false;
        } else if (loops_ != 0 && !hasRewound) {
            if (loops_ > 0) --loops_;
            position_ = 0;
            if (decoder_) decoder_->seekTo(0);
            hasRewound = true;
        } else {
            break;
        }
    }
    samples.resize(done);
    return samples;
}
