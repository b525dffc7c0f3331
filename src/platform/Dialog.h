// System dialogs and the busy indicator, above everything else on the screen.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Shape.h"

namespace Dialog {

// How dialogs look in this game.
struct Style {
    Gradient box{{0.98f, 0.92f, 0.77f}, {0.87f, 0.71f, 0.47f}};
    Color ink{0.23f, 0.11f, 0.16f};  // of texts and outlines
    Gradient button{{0.99f, 0.78f, 0.27f}, {0.85f, 0.53f, 0.13f}};
    Gradient secondaryButton = button;  // of the secondary button, such as "Cancel" or "Quit"
    std::string font{};
    Callback<void()> onOpen{};  // for sounds
    Callback<void()> onAnswer{};
};
void setStyle(Style style);

struct Params {
    std::string title;
    std::string message;
    std::vector<std::string> buttons;  // numbered from 1; the back key sends 0
    int secondaryButton = 0;           // number of the secondary button, such as "Cancel" or "Quit"; 0: none
    Callback<void(int)> onClose;       // called at the end of the frame
};

// Returns at once. The new dialog opens when all earlier dialogs are closed.
void show(Params params);
const Params* current();  // null when none is shown

// Closes the current dialog like a tap on this button.
void answer(int button);

// Covers the screen with a busy indicator until all returned `Cover`s are destroyed.
using BusyIndicator = std::shared_ptr<void>;
[[nodiscard]] BusyIndicator showBusyIndicator();
bool isBusy();  // whether the busy indicator is shown

// Opens a URL in the browser or another program. Returns false if there is no such program, or if the URL
// isn't for the web, mail, a store or the social network.
bool openUrl(const std::string& url);

}  // namespace Dialog
