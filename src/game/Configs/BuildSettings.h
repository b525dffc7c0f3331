// What belongs to the maker of a build: identifiers and accounts.
#pragma once

#include <string_view>

inline constexpr std::string_view kPackageIdentifier = "com.rubblewick.game";

// The maker's page on the social network: in its app, and in a browser where the app is missing. The domain
// belongs to nobody.
inline constexpr std::string_view kSocialAppLink = "fb://page/rubblewick";
inline constexpr std::string_view kSocialPage = "https://rubblewick.example/friends";
