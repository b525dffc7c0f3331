// What belongs to the maker of a build: identifiers and accounts.
#pragma once

#include <string_view>

inline constexpr std::string_view kPackageIdentifier = "com.rubblewick.game";
inline constexpr std::string_view kAnalyticsProperty = "rubblewick";

// Where the maker's server answers, as "https://..." without a slash at its end: it says which
// ads there are and how many players report. Left empty, the build asks nobody.
inline constexpr std::string_view kServer = "";

// The domain belongs to nobody.
inline constexpr std::string_view kMakerSite = "https://rubblewick.example";
inline constexpr std::string_view kStorePage = "https://rubblewick.example/rate";
inline constexpr std::string_view kFeedbackMail = "feedback@rubblewick.example";
inline constexpr std::string_view kMoreGamesPage = "https://rubblewick.example/?from=rubblewick";

// The maker's page on the social network: in its app, and in a browser where the app is missing.
inline constexpr std::string_view kSocialAppLink = "fb://page/rubblewick";
inline constexpr std::string_view kSocialPage = "https://rubblewick.example/friends";

// The application on the social network, and the short link that leads from a post to the game.
inline constexpr std::string_view kSocialAppId = "0000000000000000";
inline constexpr std::string_view kShareLink = "https://rubblewick.example/redirect-rubblewick";
