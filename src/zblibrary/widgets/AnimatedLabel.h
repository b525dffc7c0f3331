// A short text that rises, grows and fades away: "+5". Good for one play, then its owner removes it.
#pragma once

#include <string>
#include <utility>

#include "platform/Callback.h"
#include "platform/Optional.h"
#include "platform/Screen.h"
#include "platform/Tween.h"
#include "zblibrary/widgets/StyledText.h"

class AnimatedLabel : public StyledText {
public:
    struct Params {
        TextStyle style;
        std::string label;
        Optional<Point> position;  // left out: the middle of the content
    };
    explicit AnimatedLabel(const Params& params)
        : StyledText({.style = params.style,
                      .label = params.label,
                      .position = params.position.value_or(
                          Point{Screen::content().width, Screen::content().height} * 0.5)}) {}

    // `callback` comes once, when it has faded or was stopped.
    void play(Callback<void()> callback = {}) {
        stop();
        tween_ = Tween::to(*this, {.y = y - 20,
                                   .xScale = 1.2,
                                   .yScale = 1.2,
                                   .alpha = 0,
                                   .time = 500,
                                   .easing = Easing::inQuad,
                                   .onStop = std::move(callback)});
    }
    void pause() { tween_.pause(); }
    void resume() { tween_.resume(); }
    void stop() { tween_.cancel(); }

private:
    Tween tween_;
};
