// Plays the program as a person does: with the fingers, keys and clock of the device.
#pragma once

#include <filesystem>
#include <string>

namespace RealTime {

int play();  // returns the exit code

// The folder that the device gives the program of this title for what it keeps.
std::filesystem::path documents(const std::string& title);

// Says something to whoever has started the program, when it can't open its window.
void tell(const std::string& title, const std::string& message);

// Where the program itself lies.
std::filesystem::path programFolder();

}  // namespace RealTime
