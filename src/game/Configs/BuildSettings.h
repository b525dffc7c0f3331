// What belongs to the maker of a build: identifiers and accounts.
#pragma once

#include <string_view>

inline constexpr std::string_view kPackageIdentifier = "com.rubblewick.game";
