// Plays the program as a person does: with the fingers, keys and clock of the device.
#pragma once

#include <string>

namespace RealTime {

int play();  // returns the exit code

// Says something to whoever has started the program, when it can't play.
void tell(const std::string& title, const std::string& message);

}  // namespace RealTime
