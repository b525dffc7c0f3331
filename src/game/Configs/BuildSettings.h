// Identifiers and accounts of the publisher of this build.
#pragma once

#include <string_view>

#include "zblibrary/device/ZBStore.h"

inline constexpr std::string_view kPackageIdentifier = "com.rubblewick.game";

// The app store that the build is made for. Services without an identifier for this store aren't set up.
inline constexpr ZBStore kStore = ZBStore::kMicrosoft;
inline const PerStoreString kAnalyticsProperty{
    .android = "", .iOS = "", .amazon = "", .microsoft = "rubblewick"};
inline const PerStoreString kEventLogKey{.android = "", .iOS = "", .amazon = ""};
inline const PerStoreString kTagContainer{.android = "", .iOS = "", .amazon = ""};

inline constexpr std::string_view kAppleStoreId = "";
// The URL of the game's page in Amazon's store, without the package identifier at its end.
inline constexpr std::string_view kAmazonPage = "";

// The publisher's account number at the ad network Smaato; 0 if there is none.
inline constexpr int kSmaatoPublisherId = 0;

// The key of the install tracker is secret, so it isn't in the source code. Pass it to CMake:
// cmake -DINSTALL_TRACKER_KEY=... build/release

// URL of the publisher's server, such as "https://example.com", without a slash at the end. Its files
// configure the ads and the percentage of players who send analytics. If the URL is empty, the game doesn't
// request these files.
inline constexpr std::string_view kServer = "";

// Placeholders for the publisher's real URLs and mail address. Domains that end with `.example` never exist.
inline constexpr std::string_view kMakerSite = "https://rubblewick.example";
inline constexpr std::string_view kStorePage = "https://rubblewick.example/rate";
inline constexpr std::string_view kFeedbackMail = "feedback@rubblewick.example";

// The page with the publisher's other games, such as "https://.../?from=rubblewick". A button of the title
// screen opens it. If there is no page, the button shows a message.
inline constexpr std::string_view kMoreGamesPage = "";
// The publisher's page on the social network. A button of the title screen opens this page in the network's
// app, or else in the browser. If there is no page, the button shows a message.
inline constexpr std::string_view kSocialAppLink = "";
inline constexpr std::string_view kSocialPage = "";  // URL for the browser

inline constexpr std::string_view kSocialAppId = "0000000000000000";
// When the player posts about the game, the post contains this link.
inline constexpr std::string_view kShareLink = "https://rubblewick.example/redirect-rubblewick";
