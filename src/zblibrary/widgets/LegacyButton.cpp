#include "zblibrary/widgets/LegacyButton.h"

#include <utility>

#include "platform/Errors.h"
#include "platform/Touch.h"
#include "zblibrary/widgets/LegacyLabel.h"

LegacyButton::LegacyButton(Params params)
    : params_(std::move(params)),
      default_(&insert(std::move(params_.defaultSrc))),
      over_(&insert(std::move(params_.overSrc))) {
    name = params_.name;
    moveTo(params_.position);
    TextStyle style{.font = params_.font, .size = params_.size, .color = params_.textColor};
    if (params_.emboss) {
        const LegacyShades shades(params_.textColor);
        style.shadows = {{.offset = {-1, -1}, .color = shades.shadow},
                         {.offset = {1.5, 1.5}, .color = shades.highlight}};
    }
    label_ = &add<StyledText>({.style = style, .label = params_.text, .position = params_.offset});
    setPressed(false);
    onTouch = [this](const Touch& touch) { return handle(touch); };
}

void LegacyButton::setPressed(bool isPressed) {
    const bool isOver = isPressed != isSelected_;
    default_->visible = !isOver;
    over_->visible = isOver;
    label_->alpha = (isSelected_ ? over_ : default_)->alpha;
}

void LegacyButton::setSelected(bool isSelected) {
    isSelected_ = isSelected;
    setPressed(false);
}

bool LegacyButton::handle(const Touch& touch) {
    if (touch.phase == Touch::Phase::kBegan) {
        if (!isActive) return false;
        setPressed(true);
        touchId_ = touch.id;
        // `watch` instead of `setFocus`: if a map below takes the focus, this button still receives the
        // touch.
        Touches::watch(touch.id, *this);
        return notify(Event::Phase::kPress, touch);
    }
    if (touch.id != touchId_) return false;
    const bool isInside = isActive && contentBounds().contains(touch.position);
    if (touch.phase == Touch::Phase::kMoved) {
        setPressed(isInside);
        return false;
    }
    setPressed(false);
    touchId_ = 0;
    return touch.phase == Touch::Phase::kEnded && isInside && notify(Event::Phase::kRelease, touch);
}

// If the callback throws, the touch counts as not handled.
bool LegacyButton::notify(Event::Phase phase, const Touch& touch) {
    bool isHandled = false;
    Errors::protect([&] {
        const Rect bounds = contentBounds();
        const auto& callback = phase == Event::Phase::kPress ? params_.onPress : params_.onRelease;
        if (params_.onEvent)
            isHandled = params_.onEvent({phase, touch.position - Point{bounds.x, bounds.y}, *this});
        else if (callback)
            isHandled = callback(touch);
    });
    return isHandled;
}
