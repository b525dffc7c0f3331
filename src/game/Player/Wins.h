// What the player has won and hasn't read of yet: a new level, a found blueprint, what lay in a chest. It is
// written down together with the win and struck off when its window has been closed, so nothing that comes
// between, neither death nor the end of the program, lets it pass without a word.
#pragma once

#include <string>
#include <utility>
#include <vector>

// What it is, and which level or blueprint; as the settings keep it.
using Win = std::pair<std::string, int>;

namespace Wins {

inline constexpr const char *kLevel = "level", *kBlueprint = "blueprint";  // else the content of a chest

void add(const Win& win);
void strikeOff(const Win& win);
std::vector<Win> unread();  // the oldest first

}  // namespace Wins
