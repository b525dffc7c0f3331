// Shows one of several LegacyButtons. When the player releases it, the next button replaces it. Use
// StateButton in new code.
#pragma once

#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "zblibrary/widgets/LegacyButton.h"

class LegacyToggle : public Group {
public:
    struct Button {
        std::unique_ptr<Node> picture;
        std::unique_ptr<Node> pressed;
        Callback<void()> onPress{};
        Callback<void()> onRelease{};  // called when the next button is already visible
    };
    explicit LegacyToggle(std::vector<Button> buttons, size_t visibleButton = 0) {
        if (buttons.size() < 2) throw std::invalid_argument("LegacyToggle: needs at least two buttons");
        for (size_t i = 0; i < buttons.size(); ++i) {
            Button& each = buttons[i];
            const auto call = [](const Callback<void()>& action) {
                action();
                return false;
            };
            buttons_.push_back(&add<LegacyButton>(
                {.defaultSrc = std::move(each.picture),
                 .overSrc = std::move(each.pressed),
                 .onPress = [call, action = std::move(each.onPress)](const Touch&) { return call(action); },
                 .onRelease =
                     [this, i, call, action = std::move(each.onRelease)](const Touch&) {
                         show((i + 1) % buttons_.size());
                         return call(action);
                     }}));
        }
        show(visibleButton);
    }

    void show(size_t visibleButton) {
        for (size_t i = 0; i < buttons_.size(); ++i) buttons_[i]->visible = i == visibleButton;
    }

private:
    std::vector<LegacyButton*> buttons_;
};
