#include "game/Configs/LibraryConfig.h"

#include <InstallTrackerKey.h>

#include "game/Configs/BuildSettings.h"
#include "game/Configs/Credits.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/ProductsConfig.h"
#include "game/Configs/SettingsConfig.h"
#include "game/Configs/UpdateToCraftAndPower.h"
#include "zblibrary/storage/ZBDB.h"

namespace {

std::string serverUrl(std::string_view path) {
    return kServer.empty() ? "" : std::string(kServer).append(path);
}

}  // namespace

ZBConfig libraryConfig() {
    return {
        .store = kStore,
        .analytics = {.propertyId = kAnalyticsProperty,
                      .flurry = kEventLogKey,
                      .url = serverUrl("/json/rubblewick.json")},
        .rating = {.title = "Rate Rubblewick",
                   .message =
                       "If you enjoy playing Rubblewick please support us by taking a minute to rate it. "
                       "Thanks!",
                   .rateButton = "Lets do it!",
                   .rateCancelButton = "No, thanks.",
                   .mailTo = std::string(kFeedbackMail),
                   .storePage = std::string(kStorePage),
                   .amazonPage = std::string(kAmazonPage),
                   .appstoreID = std::string(kAppleStoreId),
                   .androidBundle = std::string(kPackageIdentifier),
                   // The rating dialog never appears, because it waits for the event "show", which the game
                   // never sends.
                   .customEvents = {{"show", {1}}}},
        .ads = {.urlAndroid = serverUrl("/ads/rubblewick-ads-and.json"),
                .urliOS = serverUrl("/ads/rubblewick-ads-ios.json"),
                .urlAmazon = serverUrl("/ads/rubblewick-ads-amz.json"),
                .urlMicrosoft = serverUrl("/ads/rubblewick-ads-wp.json"),
                .noAdsCredit = std::string(kCreditNoAds),
                .placeholderUrl = std::string(kMakerSite),
                .smaatoPublisherId = kSmaatoPublisherId,
                .appstoreID = std::string(kAppleStoreId)},
        .moreGames = {.url = std::string(kMoreGamesPage)},
        .social = {.appId = std::string(kSocialAppId),
                   .pageAppLink = std::string(kSocialAppLink),
                   .pageUrl = std::string(kSocialPage)},
        .appTracker = {.developerKey = kInstallTrackerKey, .appstoreID = std::string(kAppleStoreId)},
        .settings = settingsDefaults(),
        .credits = startingCredits(),
        .version = {.version = 4,  // versions 3 and 4 need no `fixtures`: UpdateTables runs at every start
                    .initialSetup = {ZBDB::ensureOpen},
                    .fixtures = {{2, UpdateToCraftAndPower::updateItems}}},
        .databaseIntegrityChecks =
            {"SELECT pick_id, weapon_id, armor_id FROM player WHERE id = 1",
             "SELECT id, name, description, image_name, have_modifier, power, locked, equip_type FROM equip",
             "SELECT id, equip_id, craft_time, min_level, product, craft_type, available FROM blueprint",
             "SELECT id, name, reward_type, reward_amount, completed, claimed FROM relicgroup",
             "SELECT id, relicgroup_id, name, description, image_name, collected FROM relic",
             "SELECT id, equip_id, block_id, bonus FROM bonusattack",
             "SELECT id, equip_id, collectible_id, amount, bonus FROM bonuscollectible",
             "SELECT id, char, dialogue, step FROM dialogue"},
        .tagDefaultFiles = {"DefaultTagsData/UpgradablesConfig.json"},
        .tagContainers = kTagContainer,
        .products = productCatalogue(),
    };
}
