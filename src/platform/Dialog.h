// What the device itself says to the player, above everything of the program's own.
#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Dialog {

struct Params {
    std::string title;
    std::string message;
    std::vector<std::string> buttons;  // 1 is the first; the back key answers 0
    std::function<void(int)> onClose;  // later, never inside the call
};

// Never blocks; several wait for each other.
void show(Params params);
const Params* current();  // null when none is shown

// Answers the alert that is shown, as a tap on one of its buttons would.
void answer(int button);

// Covers the screen while the player must wait for somebody else.
void setBusy(bool busy);
bool isBusy();

// In the browser or whatever else the device has for it; false when there is nothing. Only for addresses of
// the web, of mail and of the stores.
bool openAddress(const std::string& address);

}  // namespace Dialog
