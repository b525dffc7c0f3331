#include "platform/Sprite.h"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Frame.h"

Sprite::Sprite(Params params) : Picture(Sheet::load(params.image)), sequences_(std::move(params.sequences)) {
    moveTo(params.position);
    for (Sequence& sequence : sequences_) {
        if (!sequence.frames.empty()) continue;
        Errors::warn(fmt::format("{}: sequence \"{}\" has no frames", params.image, sequence.name));
        sequence.frames = {0};  // this frame doesn't exist, so the placeholder is shown
    }
    if (sequences_.empty()) throw std::invalid_argument("Sprite: no sequences");
    setFrame(1);
}

void Sprite::setSequence(std::string_view sequence) {
    const auto found =
        std::ranges::find_if(sequences_, [&](const Sequence& one) { return one.name == sequence; });
    if (found == sequences_.end())
        throw std::invalid_argument(fmt::format("Sprite: no sequence \"{}\"", sequence));
    sequence_ = static_cast<size_t>(found - sequences_.begin());
    pause();
    setFrame(1);
}

void Sprite::setFrame(int index) {
    const auto count = static_cast<int>(current().frames.size());
    index = std::clamp(index, 1, count);
    playedTime_ = current().time * (index - 1) / count;
    hasEnded_ = false;
    showFrame(current().frames[index - 1]);
}

void Sprite::play() {
    if (playing_) return;
    if (hasEnded_) setFrame(1);
    lastTime_ = Clock::frameTimestamp();
    playing_ = Frame::onEach([this] { advance(); });
}

void Sprite::pause() { playing_.cancel(); }

void Sprite::removeOnEvent(Event last, Callback<void()> listener) {
    onEvent = [sprite = WeakRef<Sprite>(*this), last, listener = std::move(listener)](Event event) {
        listener();
        if (sprite && (event == last || event == Event::kEnded)) sprite->remove();
    };
}

void Sprite::advance() {
    const double now = Clock::frameTimestamp();
    const double before = std::exchange(playedTime_, playedTime_ + now - std::exchange(lastTime_, now));
    const double time = std::max(1.0, current().time);
    const auto loopsBefore = static_cast<int>(before / time);
    const auto loops = static_cast<int>(playedTime_ / time);
    const auto& frames = current().frames;
    hasEnded_ = current().loopCount > 0 && loops >= current().loopCount;
    if (hasEnded_) {
        showFrame(frames.back());
        pause();
    } else {
        const double inLoop = playedTime_ - loops * time;
        const auto frame = static_cast<size_t>(inLoop / time * static_cast<double>(frames.size()));
        showFrame(frames[std::min(frame, frames.size() - 1)]);
    }
    // Called last, because the listener may remove the sprite or change its sequence.
    if (loops != loopsBefore) onEvent(hasEnded_ ? Event::kEnded : Event::kLoop);
}
