// A short text that rises, grows and fades away: "+5". Good for one play, then its owner removes it.
#pragma once

#include <functional>
#include <utility>

#include "platform/Tween.h"
#include "zblibrary/widgets/StyledText.h"

class AnimatedLabel : public StyledText {
public:
    using StyledText::StyledText;

    // `callback` comes once, when it has faded or was stopped.
    void play(std::function<void()> callback = {}) {
        rising_ = Tween::to(*this, {.y = y - 20,
                                    .xScale = 1.2,
                                    .yScale = 1.2,
                                    .alpha = 0,
                                    .time = 500,
                                    .easing = Easing::inQuad,
                                    .onStop = std::move(callback)});
    }
    void pause() { rising_.pause(); }
    void resume() { rising_.resume(); }
    void stop() { rising_.cancel(); }

private:
    Tween rising_;
};
