// What has happened (sounds, new scenes, opened addresses, warnings), for scripts that play the program and
// want to know.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Journal {

void keep();  // from now on; before, notes are forgotten at once
void note(std::string_view what);
void print(std::string_view what);  // on the console as well; one that takes nothing is no error
std::vector<std::string> take();    // everything since the last time, each with its time in seconds

}  // namespace Journal
