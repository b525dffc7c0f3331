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

// The pages behind two buttons of the title: the maker's other games, as "https://.../?from=rubblewick", and
// his page on the social network, in its app and in a browser where the app is missing. Left empty, a tap
// says that there is none.
inline constexpr std::string_view kMoreGamesPage = "";
inline constexpr std::string_view kSocialAppLink = "";
inline constexpr std::string_view kSocialPage = "";

// The application on the social network, and the short link that leads from a post to the game.
inline constexpr std::string_view kSocialAppId = "0000000000000000";
inline constexpr std::string_view kShareLink = "https://rubblewick.example/redirect-rubblewick";
