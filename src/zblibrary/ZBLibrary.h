// The library as a whole: its services start together, stop together, and may then start again.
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

// What the game tells the services.
struct ZBConfig {
    ZBStore store = ZBStore::kMicrosoft;
    ZBAnalyticsConfig analytics;  // .propertyId: without one the console says that nobody counts
    ZBRatingConfig rating;
    ZBInteractionManager::Entries interactions;  // further prompts
    ZBAdsConfig ads;
    ZBMoreGamesConfig moreGames;
    ZBFBConfig social;
    ZBFBServiceConfig socialService;
    ZBGameNetworkConfig gameNetwork;
    ZBPushConfig push;
    ZBAppTrackerConfig appTracker;
    ZBBitmapText::Spacings bitmapFontSpacings;       // of letters, for bitmap fonts that need another one
    Json settings;                                   // defaults of the settings: {{"name", value}, ...}
    ZBCredits::Amounts credits;                      // starting amounts
    ZBVersionConfig version;                         // of the player's data
    std::vector<ZBDB::Sql> databaseIntegrityChecks;  // see ZBDB::setIntegrityChecks
    std::vector<std::string> tagDefaultFiles;        // files with the defaults of remote values
    PerStoreString tagContainers;                    // where those are published; see ZBGTM
    std::vector<Product> products;                   // the catalogue
    bool productsInDatabase = false;    // keeps it there from the first start on; see ZBProductsDB
    std::string connectivityCheckUrl;   // address that tells whether the web is there; see ZBInternet
    std::string deepLinkHost;           // see ZBInterAppCommunication
    std::string promotionsUrl;          // https address of special offers; see ZBPromo
    bool dummystore = false;            // for trying purchases out: debug builds sell through ZBDummyStore
    bool bypassOnlineProducts = false;  // likewise: asks the store also for what it doesn't list
};

namespace ZBLibrary {

// Reads what the player has saved; an empty documents folder is a first start.
void start(ZBConfig config);

// Saves nothing by itself: the exit event comes first.
void stop();

}  // namespace ZBLibrary
