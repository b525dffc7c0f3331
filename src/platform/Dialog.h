// System dialogs and the busy indicator, above everything else on the screen.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Shape.h"

namespace Dialog {

struct Style {
    Gradient box{{0.98f, 0.92f, 0.77f}, {0.87f, 0.71f, 0.47f}};
    Color ink{0.23f, 0.11f, 0.16f};  // colour of texts and outlines
    Gradient button{{0.99f, 0.78f, 0.27f}, {0.85f, 0.53f, 0.13f}};
    Gradient secondaryButton = button;  // for the button that Params::secondaryButton selects
    std::string font{};
    Callback<void()> onOpen{};    // for a sound when a dialog opens
    Callback<void()> onAnswer{};  // for a sound when the player closes a dialog
};
void setStyle(Style style);

struct Params {
    std::string title;
    std::string message;
    std::vector<std::string> buttons;  // labels of the buttons, which are numbered from 1
    int secondaryButton = 0;           // number of a button with other colours, such as "Cancel"; 0: none
    // Called when the dialog closes, at the end of the frame. Receives the number of the tapped button, or 0
    // for the back key.
    Callback<void(int)> onClose;
};

// Returns at once. The new dialog opens when all earlier dialogs are closed.
void show(Params params);
const Params* current();  // returns the open dialog, or null

// Closes the open dialog as if the player had tapped this button: 1 is the first button, 0 the back key.
void answer(int button);

// Covers the screen with a busy indicator until all returned `BusyIndicator`s are destroyed.
using BusyIndicator = std::shared_ptr<void>;
[[nodiscard]] BusyIndicator showBusyIndicator();
bool isBusy();

// Opens a URL in the browser or another program. Returns false if xdg-open isn't installed, or if the URL's
// scheme isn't allowed: https and mailto are, file isn't. Returns true even if no program supports the URL.
bool openUrl(const std::string& url);

}  // namespace Dialog
