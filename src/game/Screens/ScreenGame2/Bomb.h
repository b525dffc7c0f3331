// The bomb under the player's thumb: it sparkles where it can be lit and is red where it can't.
#pragma once

#include "platform/Callback.h"
#include "platform/Picture.h"
#include "platform/Sprite.h"

class Bomb : public Group {
public:
    struct Params {
        Size cellSize;  // wherever a finger taps on it, it taps on the bomb
        Callback<void(const Touch&)> onDrag;
        Callback<void()> onTap;
    };
    explicit Bomb(Params params);
    ~Bomb() override;

    bool isActive() const { return spark_.visible; }
    void activate();
    void deactivate();

    void cancelTap() { isTap_ = false; }  // a finger that rests on it won't light it any more

    // Leaves an explosion in its place.
    void explode();

private:
    bool handle(const Touch& touch);

    Params params_;
    Picture& image_;
    Sprite& spark_;
    std::int64_t touchId_ = 0;
    bool isTap_ = false;  // until the finger has gone further than a tap does, or got company
};
