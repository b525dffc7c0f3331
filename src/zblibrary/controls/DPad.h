// A pad with four directions under the thumb.
//
//     add<DPad>({.sheet = "assets/pad-sheet.png",
//                .left = {"left", "left_pressed", {-40, 0}}, .up = ..., .right = ..., .down = ...});
//
//     listening_ = ZBNotification::listen(kDPadEvent, [this](const DPadEvent& event) {
//         if (event.phase == DPadEvent::Phase::kReleased) stand();
//         if (event.phase == DPadEvent::Phase::kPressed && event.button) walk(*event.button);
//     });
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "platform/Optional.h"
#include "platform/Screen.h"
#include "platform/Timer.h"
#include "platform/Touch.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/motion/Tasks.h"
#include "zblibrary/style/Image.h"

class DPad;

struct DPadEvent {
    enum class Phase { kPressed, kMoved, kReleased };
    enum class Direction { kUp, kRight, kDown, kLeft };
    Phase phase;
    const DPad* target;
    std::optional<Direction> button;  // none for a press outside every direction
};
inline const Notification<DPadEvent> kDPadEvent{"dPad"};

class DPad : public AnchoredGroup {
public:
    using Direction = DPadEvent::Direction;
    struct Button {
        std::string defaultFrame;
        std::string overFrame;  // while it is pressed
        Point offset;           // of its middle from the pad's
        std::string sheet;      // left out: the pad's
    };
    struct Params {
        Optional<Point> position;  // left out: left of the middle, and below it
        std::string sheet;
        Button left, up, right, down;  // one without frames isn't there, and nothing answers in its place
        std::optional<ImageParams> center{};
        double padding = 0;  // around the pictures, where a finger still counts
        // A held button is told again and again: for the first time a period after the delay.
        std::optional<double> holdDelayTime{};  // ms; left out: never
        double holdRefreshTime = 75;
    };
    explicit DPad(const Params& params);

    // Still the one that is being released while that is told.
    std::optional<Direction> pressedButton() const { return pressed_; }

    // Or none. Tells nobody, apart from what a held button repeats.
    void pressButton(std::optional<Direction> button);
    void releaseAllButtons() { pressButton({}); }

private:
    struct ButtonImages {
        Image* released = nullptr;
        Image* pressed = nullptr;
    };
    std::optional<Direction> buttonAt(Point content) const;
    void handle(const Touch& touch);
    void announce(DPadEvent::Phase phase, std::optional<Direction> button);

    std::array<ButtonImages, 4> buttons_;  // by their direction
    std::vector<Touch> touches_;  // the latest one steers, and gives way to the one before when it lifts
    std::optional<double> holdDelayTime_;
    double holdRefreshTime_;
    std::optional<Direction> pressed_;
    bool isPressAnnounced_ = false;  // that it is pressed, and so of its release
    Timer repeatTimer_;
};
