// A button: presses, releases and cancels as a thumb expects.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "platform/Callback.h"
#include "platform/Node.h"
#include "zblibrary/style/ButtonStyle.h"
#include "zblibrary/widgets/StyledText.h"

// What to do at a touch. Whoever doesn't care which one it was takes no parameter.
class TouchAction : public Callback<void(const Touch&)> {
public:
    using Callback::Callback;
    template <std::invocable Action>
    TouchAction(Action action) : Callback(forAny(std::move(action))) {}

private:
    template <class Action>
    static Callback forAny(Action action) {
        if constexpr (std::same_as<Action, ::Callback<void()>>)
            if (!action) return {};
        return [action = std::move(action)](const Touch&) { action(); };
    }
};

class ButtonWidget : public AnchoredGroup {
public:
    struct Params {
        ButtonStyle style;
        std::string name;  // for scripts
        std::string label;
        Point position;
        bool isEnabled = true;

        // Only for a touch that began on the button.
        TouchAction onPress;
        TouchAction onRelease;  // ended on the button
        Callback<void(const Touch&, bool isInside)> onDrag;

        // Instead of these: every touch event that reaches the button, also the end of a touch that began
        // elsewhere. One that leaves the button and ends there is cancelled. Together with `onPress` or
        // `onRelease` none of them all is called.
        Callback<void(const Touch&)> onEvent;
    };
    explicit ButtonWidget(Params params);

    void setLabel(std::string_view text) { label_->setText(text); }
    const std::string& getLabel() const { return label_->text(); }
    void setFillColor(const Color& color);
    void setStrokeColor(const Color& color);  // of a shape

    // A disabled button looks the same and still keeps touches from what lies beneath.
    void setEnabled(bool isEnabled);
    bool isEnabled() const { return isEnabled_; }

    // Back to rest, and deaf to the rest of the touch that holds it.
    void loseFocus();

    // Drawn over the middle of the button; while it is pressed, the second takes the place of the first if
    // there is anything in it.
    Group& extraContent() { return *content_; }
    Group& extraOverContent() { return *overContent_; }

    Rect box() const override;  // of what it shows at rest: it stands still while it is pressed
    std::string_view kind() const override { return "button"; }
    std::string_view caption() const override { return getLabel(); }

private:
    bool handle(const Touch& touch);
    void trackTouch(const Touch& touch);
    bool isInside(const Touch& touch) const;
    void show(bool isOver);

    Params params_;
    Node* normal_ = nullptr;  // null where there is only the label
    Node* over_ = nullptr;
    StyledText* label_;
    Group* content_;
    Group* overContent_;
    bool isEnabled_;
    std::int64_t touchId_ = 0;  // that began on it and goes on
};
