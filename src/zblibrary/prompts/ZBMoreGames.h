// The maker's other games.
#pragma once

#include <string>

namespace ZBMoreGames {

// Shows the catalogue at that address in the device's browser.
void open(const std::string& url);

}  // namespace ZBMoreGames
