// The bomb that the player drags to a cell and lights with a tap. It sparkles where it can explode, and is
// red where it can't.
#pragma once

#include "platform/Callback.h"
#include "platform/Picture.h"
#include "platform/Sprite.h"

class Bomb : public Group {
public:
    struct Params {
        Size cellSize;  // the bomb reacts to touches on its whole cell
        Callback<void(const Touch&)> onDrag;
        Callback<void()> onTap;
    };
    explicit Bomb(Params params);
    ~Bomb() override;

    bool isActive() const { return spark_.visible; }
    void activate();
    void deactivate();

    void cancelTap() { isTap_ = false; }  // the current touch won't light the bomb when it ends

    // Replaces the bomb with the animation of an explosion. The damage comes from DigVisit::explodeBomb.
    void explode();

private:
    bool handle(const Touch& touch);

    Params params_;
    Picture& image_;
    Sprite& spark_;
    std::int64_t touchId_ = 0;
    bool isTap_ = false;  // false once the finger has moved too far, or a second finger touches the map
};
