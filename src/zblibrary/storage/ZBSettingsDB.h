// Settings as texts in the game's database, in a table of their own. ZBSettings is the usual place.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ZBSettingsDB {

using Defaults = std::vector<std::pair<std::string, std::string>>;

// Makes the table and what is missing in it; a value that is there stays.
void init(const Defaults& defaults);

// Only what `init` has put there can be changed.
void save(std::string_view key, std::string_view value);

// Nothing, after one line on the console, for a key that isn't there.
std::optional<std::string> load(std::string_view key);

}  // namespace ZBSettingsDB
