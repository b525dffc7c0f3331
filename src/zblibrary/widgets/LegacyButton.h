// The button of older games. Use ButtonWidget in new code. Difference: the nodes below a LegacyButton receive
// the touch, too, unless a callback returns true. A selected button swaps its images: it shows `overSrc`, but
// `defaultSrc` while it is pressed.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/widgets/StyledText.h"

class LegacyButton : public Group {
public:
    struct Event {
        enum class Phase { kPress, kRelease };
        Phase phase;
        Point position;  // of the finger, relative to the top left corner of the button
        LegacyButton& target;
    };
    struct Params {
        // Images or any other nodes. `defaultSrc` and `overSrc` are both required.
        std::unique_ptr<Node> defaultSrc;
        std::unique_ptr<Node> overSrc;  // shown while the button is pressed
        std::string text;
        std::string font;
        double size = 20;
        Color textColor;
        Point offset;  // from `position` to the centre of the text
        bool emboss = false;
        Point position;
        std::string name;

        // Return true to stop the touch from reaching the nodes below. If `onEvent` is set, `onPress` and
        // `onRelease` aren't called.
        Callback<bool(const Touch&)> onPress;
        Callback<bool(const Touch&)> onRelease;
        Callback<bool(const Event&)> onEvent;
    };
    explicit LegacyButton(Params params);

    bool isActive = true;  // false: ignores touches; can be changed at any time

    void setText(std::string_view text) { label_->setText(text); }
    void setPressed(bool isPressed);
    void setSelected(bool isSelected);
    bool isSelected() const { return isSelected_; }

private:
    bool handle(const Touch& touch);
    bool notify(Event::Phase phase, const Touch& touch);

    Params params_;
    Node* default_;
    Node* over_;
    StyledText* label_;
    bool isSelected_ = false;
    std::int64_t touchId_ = 0;  // the touch that began on the button; 0 if there is none
};
