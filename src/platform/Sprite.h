// An animated picture: shows frames of a sheet one after the other.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Listeners.h"
#include "platform/Picture.h"
#include "platform/Timer.h"

class Sprite : public Picture {
public:
    struct Sequence {
        std::string name;
        std::vector<int> frames;  // frame numbers; see Sheet::numbersOf
        double time = 1000;       // ms for all frames together
        int loopCount = kEndlessCount;
    };
    struct Params {
        std::string image;
        std::vector<Sequence> sequences;  // the first sequence is shown at the start
        Point position;
    };
    explicit Sprite(Params params);

    // Shows the first frame of another sequence. Call `play` to start the animation.
    void setSequence(std::string_view sequence);
    const std::string& sequence() const { return current().name; }
    void setFrame(int index);  // position in the sequence, counted from 1

    void play();  // continues the sequence, or starts it again if it has ended
    void pause();
    bool isPlaying() const { return bool(playing_); }

    enum class Event { kLoop, kEnded };
    Callback<void(Event)> onEvent;

    // Removes the sprite after the current loop, or, with Event::kEnded, after the last loop of the sequence.
    // Calls `listener` after each loop, including the last one. Overwrites `onEvent`.
    void removeOnEvent(Event last = Event::kLoop, Callback<void()> listener = {});

    std::string_view kind() const override { return "sprite"; }

private:
    const Sequence& current() const { return sequences_[sequence_]; }
    void advance();

    std::vector<Sequence> sequences_;
    size_t sequence_ = 0;
    double playedTime_ = 0;  // ms since the start of the first loop
    double lastTime_ = 0;
    bool hasEnded_ = false;
    Subscription playing_;
};
