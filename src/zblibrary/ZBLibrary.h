// Starts and stops the services of the library. They can be started again after a stop.
#pragma once

#include <string>
#include <vector>

#include "platform/Json.h"
#include "zblibrary/ads/ZBAds.h"
#include "zblibrary/analytics/ZBAnalytics.h"
#include "zblibrary/analytics/ZBAppTracker.h"
#include "zblibrary/device/ZBStore.h"
#include "zblibrary/economy/Product.h"
#include "zblibrary/prompts/ZBInteractionManager.h"
#include "zblibrary/prompts/ZBMoreGames.h"
#include "zblibrary/prompts/ZBPush.h"
#include "zblibrary/prompts/ZBRating.h"
#include "zblibrary/social/ZBFBService.h"
#include "zblibrary/social/ZBGameNetwork.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBVersion.h"
#include "zblibrary/style/ZBBitmapText.h"

// Parameters of `ZBLibrary::start`. A game sets only the members that it needs.
struct ZBConfig {
    ZBStore store = ZBStore::kMicrosoft;
    ZBAnalyticsConfig analytics;  // without a `propertyId`, the analytics tracker isn't set up
    ZBRatingConfig rating;
    ZBInteractionManager::Entries interactions;  // prompts that are shown only after certain events
    ZBAdsConfig ads;
    ZBMoreGamesConfig moreGames;
    ZBFBConfig social;
    ZBFBServiceConfig socialService;
    ZBGameNetworkConfig gameNetwork;
    ZBPushConfig push;
    ZBAppTrackerConfig appTracker;
    ZBBitmapText::Spacings bitmapFontSpacings;       // for bitmap fonts that need a different letter spacing
    Json settings;                                   // default values: {{"name", value}, ...}
    ZBCredits::Amounts credits;                      // starting amounts of coins and other credits
    ZBVersionConfig version;                         // version of the saved data, and steps to update it
    std::vector<ZBDB::Sql> databaseIntegrityChecks;  // if a query finds nothing, the database is damaged
    std::vector<std::string> tagDefaultFiles;        // files with the default values of ZBTagsManager
    PerStoreString tagContainers;                    // id of a set of values on the web; see ZBGTM.h
    std::vector<Product> products;
    bool productsInDatabase = false;    // keeps the products in the database; see ZBProductsDB
    std::string connectivityCheckUrl;   // requested to check whether the device is online; see ZBInternet
    std::string deepLinkHost;           // host name in links to other programs; see ZBInterAppCommunication
    std::string promotionsUrl;          // https URL of special offers; see ZBPromo
    bool dummystore = false;            // for testing: debug builds use ZBDummyStore
    bool bypassOnlineProducts = false;  // for testing: also orders products that the store doesn't list
};

namespace ZBLibrary {

// Starts the services and loads the saved data. A game with local notifications must also call
// ZBLocalNotifications::start, which asks the player for permission.
void start(ZBConfig config);

// Before `stop`, emit Application::Event::kExit, so that the services save their data. `stop` only repeats
// writes that have failed.
void stop();

}  // namespace ZBLibrary
