// A log of events, such as sounds, scene changes and warnings, for scripts that play the game.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Journal {

void startRecording();  // only later notes are recorded
void note(std::string_view what);
void print(std::string_view what);     // like `note`, but also prints on the console, unless that would block
std::vector<std::string> takeNotes();  // returns the notes since the last call, each with its time in seconds

}  // namespace Journal
