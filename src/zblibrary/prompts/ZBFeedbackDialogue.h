// A dialog with a message and buttons that run actions. For example, it thanks the player for feedback.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/Callback.h"
#include "platform/Dialog.h"

struct ZBFeedbackDialogue {
    struct Action {
        std::string buttonLabel;
        Callback<void()> action;
    };
    std::string title;
    std::string message;
    std::vector<Action> actions;
    Callback<void()> cancel{};  // called if the player closes the dialog without pressing a button

    void show() const {
        std::vector<std::string> buttons;
        for (const Action& action : actions) buttons.push_back(action.buttonLabel);
        Dialog::show({.title = title,
                      .message = message,
                      .buttons = std::move(buttons),
                      .onClose = [actions = actions, cancel = cancel](int button) {
                          (button > 0 ? actions[static_cast<size_t>(button) - 1].action : cancel)();
                      }});
    }
};
