// A short text, such as "+5". After `play`, it rises, grows and fades out. It then stays invisible, and its
// owner must remove it.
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
        Optional<Point> position;  // default: the centre of the content area
    };
    explicit AnimatedLabel(const Params& params)
        : StyledText({.style = params.style,
                      .label = params.label,
                      .position = params.position.value_or(
                          Point{Screen::content().width, Screen::content().height} * 0.5)}) {}

    // Calls `callback` once, when the text has faded out or was stopped, but not if the label is removed.
    void play(Callback<void()> callback = {}) {
        stop();
        callback_ = std::move(callback);
        tween_ = Tween::to(*this, {.y = y - 20,
                                   .xScale = 1.2,
                                   .yScale = 1.2,
                                   .alpha = 0,
                                   .time = 500,
                                   .easing = Easing::inQuad,
                                   .completesOnCancelAll = true,
                                   .onComplete = [this] { end(); }});
    }
    void pause() { tween_.pause(); }
    void resume() { tween_.resume(); }
    void stop() {
        tween_.cancel();
        end();
    }

private:
    void end() { std::exchange(callback_, {})(); }

    Callback<void()> callback_;
    Tween tween_;
};
