// A directional pad with up to four buttons.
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
    std::optional<Direction> button;  // nullopt if a touch begins where there is no button
};
inline const Notification<DPadEvent> kDPadEvent{"dPad"};

class DPad : public AnchoredGroup {
public:
    using Direction = DPadEvent::Direction;
    struct Button {
        std::string defaultFrame;
        std::string overFrame;  // shown while the button is pressed
        Point offset;           // centre of the button; {0, 0} is between the buttons
        std::string sheet;      // default: the sheet of the pad
    };
    struct Params {
        Optional<Point> position;  // default: in the bottom left part of the screen
        std::string sheet;
        // Buttons without `defaultFrame` aren't created.
        Button left, up, right, down;
        std::optional<ImageParams> center{};
        double padding = 0;  // touchable margin around the images
        // If `holdDelayTime` is set, a held button sends kPressed again every `holdRefreshTime` ms. The first
        // repeat comes after the sum of both times.
        std::optional<double> holdDelayTime{};  // ms
        double holdRefreshTime = 75;
    };
    explicit DPad(const Params& params);

    // Returns nullopt if no button is pressed. While kReleased is sent, still returns the released button.
    std::optional<Direction> pressedButton() const { return pressed_; }

    // Presses a button without a touch; nullopt releases it. Sends no events, except for the repeated
    // kPressed events if `holdDelayTime` is set.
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

    std::array<ButtonImages, 4> buttons_;  // indexed by Direction
    std::vector<Touch> touches_;           // oldest first; only the latest touch presses a button
    std::optional<double> holdDelayTime_;
    double holdRefreshTime_;
    std::optional<Direction> pressed_;
    bool isPressAnnounced_ = false;  // an event for `pressed_` was sent, so kReleased must follow
    Timer repeatTimer_;
};
