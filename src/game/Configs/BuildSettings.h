// What belongs to the maker of a build: identifiers and accounts.
#pragma once

#include <string_view>

#include "zblibrary/device/ZBStore.h"

inline constexpr std::string_view kPackageIdentifier = "com.rubblewick.game";

// The store that the build is made for. It takes what the maker has there, and does without what is empty.
inline constexpr ZBStore kStore = ZBStore::kMicrosoft;
inline const PerStoreString kAnalyticsProperty{
    .android = "", .iOS = "", .amazon = "", .microsoft = "rubblewick"};
inline const PerStoreString kEventLogKey{.android = "", .iOS = "", .amazon = ""};
inline const PerStoreString kTagContainer{.android = "", .iOS = "", .amazon = ""};

// The game's number in Apple's store, and the page in Amazon's, up to the package identifier.
inline constexpr std::string_view kAppleStoreId = "";
inline constexpr std::string_view kAmazonPage = "";

// The maker's account with the advertising network Smaato; 0: none.
inline constexpr int kSmaatoPublisherId = 0;

// The key of the install tracker is a secret and in no source: cmake -DINSTALL_TRACKER_KEY=... build/release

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
