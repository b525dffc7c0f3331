// The button of the maker's first games. It differs from ButtonWidget: a touch that its callbacks don't keep
// goes on to what lies beneath, and a selected button shows its pressed picture at rest.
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
        Point position;  // of the finger, from the top left corner of the button
        LegacyButton& target;
    };
    struct Params {
        // Pictures, or whatever else is to be seen. Both are needed.
        std::unique_ptr<Node> defaultSrc;
        std::unique_ptr<Node> overSrc;  // pressed
        std::string text;
        std::string font;
        double size = 20;
        Color textColor;
        Point offset;  // of the text
        bool emboss = false;
        Point position;
        std::string name;

        // They answer whether they keep the touch. `onEvent` stands for both of the others.
        Callback<bool(const Touch&)> onPress;
        Callback<bool(const Touch&)> onRelease;
        Callback<bool(const Event&)> onEvent;
    };
    explicit LegacyButton(Params params);

    bool isActive = true;  // hears touches; free to change at any time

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
    std::int64_t touchId_ = 0;  // that began on it and goes on
};
