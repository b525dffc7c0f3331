// The main loop: handles the input of the device and runs the frames in real time.
#pragma once

#include <string>

namespace MainLoop {

int run();  // returns the exit code

// For errors at the start: logs the message and shows it in a message box.
void showError(const std::string& title, const std::string& message);

}  // namespace MainLoop
