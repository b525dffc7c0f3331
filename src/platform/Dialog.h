// What the device itself says to the player, above everything of the program's own.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "platform/Callback.h"
#include "platform/Shape.h"

namespace Dialog {

// How dialogs look in this game.
struct Look {
    Gradient box{{0.98f, 0.92f, 0.77f}, {0.87f, 0.71f, 0.47f}};
    Color ink{0.23f, 0.11f, 0.16f};  // of texts and outlines
    Gradient button{{0.99f, 0.78f, 0.27f}, {0.85f, 0.53f, 0.13f}};
    Gradient refusal = button;  // of the button that says no or ends something
    std::string font{};
    Callback<void()> onOpen{};  // for sounds
    Callback<void()> onAnswer{};
};
void setLook(Look look);

struct Params {
    std::string title;
    std::string message;
    std::vector<std::string> buttons;  // 1 is the first; the back key answers 0
    int refusal = 0;                   // the one that says no or ends something; 0: none
    Callback<void(int)> onClose;       // later, never inside the call
};

// Never blocks; several wait for each other.
void show(Params params);
const Params* current();  // null when none is shown

// Answers the alert that is shown, as a tap on one of its buttons would.
void answer(int button);

// Covers the screen while the player must wait for somebody else: until nobody keeps such a cover any longer.
using Cover = std::shared_ptr<void>;
[[nodiscard]] Cover cover();
bool isBusy();  // whether anybody does

// In the browser or whatever else the device has for it; false when there is nothing. Only for addresses of
// the web, of mail, of the stores and of the social network.
bool openAddress(const std::string& address);

}  // namespace Dialog
