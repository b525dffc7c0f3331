// Plays the program as a person does: with the fingers, keys and clock of the device.
#pragma once

#include <filesystem>

namespace RealTime {

int play();  // returns the exit code

// The folder that the device gives a program for what it keeps.
std::filesystem::path documents();

}  // namespace RealTime
