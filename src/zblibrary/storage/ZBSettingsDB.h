// Settings as texts in a table of the game's database. In new code, use ZBSettings instead.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace ZBSettingsDB {

using Defaults = std::vector<std::pair<std::string, std::string>>;

// Creates the table if it doesn't exist, and adds missing settings. Existing values stay.
void init(const Defaults& defaults);

// Ignores keys that `init` hasn't created.
void save(std::string_view key, std::string_view value);

// Returns nullopt and prints a warning if the key doesn't exist.
std::optional<std::string> load(std::string_view key);

}  // namespace ZBSettingsDB
