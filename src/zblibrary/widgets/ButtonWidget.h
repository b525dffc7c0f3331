// A button. It calls `onRelease` only if a touch begins and ends on it.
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

// A callback for touches. The function can take the touch or no parameter.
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
        std::string name;  // scripts (see ScriptPlayer.h) can find the button by this name
        std::string label;
        Point position;
        bool isEnabled = true;

        // These three callbacks are only called for touches that began on the button.
        TouchAction onPress;
        TouchAction onRelease;  // only called if the touch also ends on the button
        Callback<void(const Touch&, bool isInside)> onDrag;

        // Use either `onEvent` or the callbacks above, never both. Called for every touch event that reaches
        // the enabled button. If a touch ends outside the button, its phase is kCancelled.
        Callback<void(const Touch&)> onEvent;
    };
    explicit ButtonWidget(Params params);

    void setLabel(std::string_view text) { label_->setText(text); }
    const std::string& getLabel() const { return label_->text(); }
    void setFillColor(const Color& color);
    void setStrokeColor(const Color& color);  // only for buttons with the look ButtonStyle::VectorShape

    // A disabled button looks the same and still blocks touches on the nodes below it.
    void setEnabled(bool isEnabled);
    bool isEnabled() const { return isEnabled_; }

    // Shows the button as released. If a finger still presses it, `onRelease` isn't called for this touch.
    void loseFocus();

    // Groups at the centre of the button, to which you can add nodes. While the button is pressed,
    // `extraOverContent` is shown instead of `extraContent`, but only if it has children.
    Group& extraContent() { return *content_; }
    Group& extraOverContent() { return *overContent_; }

    // Excludes the image of the pressed button. The button is positioned by its box, so a larger image could
    // shift the button, even while the image is hidden.
    Rect box() const override;
    std::string_view kind() const override { return "button"; }
    std::string_view caption() const override { return getLabel(); }

private:
    bool handle(const Touch& touch);
    void trackTouch(const Touch& touch);
    bool isInside(const Touch& touch) const;
    void show(bool isPressed);

    Params params_;
    Node* normal_ = nullptr;  // `normal_` and `over_` are null if the look is TextOnly
    Node* over_ = nullptr;
    StyledText* label_;
    Group* content_;
    Group* overContent_;
    bool isEnabled_;
    std::int64_t touchId_ = 0;  // the touch that began on the button; 0 if there is none
};
