#include "game/Configs/LibraryConfig.h"

#include "game/Configs/BuildSettings.h"
#include "game/Configs/CreditsConfig.h"
#include "game/Configs/ProductsConfig.h"
#include "game/Configs/SettingsConfig.h"
#include "game/UpdateFiles/UpdateToCraftAndPower.h"
#include "zblibrary/stores/ZBDB.h"

ZBConfig libraryConfig() {
    return {
        .analytics = {.propertyId = std::string(kAnalyticsProperty)},
        .settings = settingsDefaults(),
        .credits = startingCredits(),
        .version = {.version = 2,
                    .initialSetup = {ZBDB::prepare},
                    .fixtures = {{2, UpdateToCraftAndPower::updateItems}}},
        .tags = {"DefaultTagsData/UpgradablesConfig.json"},
        .products = productCatalogue(),
    };
}
