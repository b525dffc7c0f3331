#include <gtest/gtest.h>

#include <fstream>

#include "platform/Application.h"
#include "platform/Device.h"
#include "platform/Dialog.h"
#include "platform/Frame.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/ZBLibrary.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBInterAppCommunication.h"
#include "zblibrary/device/ZBInternet.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/stores/StoreAdapterFactory.h"
#include "zblibrary/economy/stores/ZBDummyStore.h"
#include "zblibrary/prompts/ZBAlert.h"
#include "zblibrary/social/ZBGooglePlus.h"
#include "zblibrary/storage/ZBSettings.h"

namespace {

TEST(ZBLibrary, StartsWithAndWithoutSavedData) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    int setups = 0;
    const auto start = [&] {
        ZBLibrary::start({.settings = {{"firstPlay", true}},
                          .credits = {{"Coins", 3}},
                          .version = {.version = 2, .initialSetup = {[&] { return ++setups; }}},
                          .products = {{.name = "Pick", .chargeCredits = CreditList{{"Coins", 2}}}}});
    };
    start();
    ZBSettings::write("firstPlay", false, Saving::kLater);
    ZBProducts::buyProduct(*ZBProducts::getProduct("Pick"));
    Application::emit(Application::Event::kExit);
    ZBLibrary::stop();

    start();
    EXPECT_EQ(setups, 1);
    EXPECT_FALSE(ZBSettings::read<bool>("firstPlay"));
    EXPECT_EQ(ZBCredits::getCredits("Coins"), 1);
    EXPECT_TRUE(ZBProducts::getProduct("Pick")->alreadyBoughtProduct());

    Files::setFolder(Files::Folder::kResources, kTestData);
    const SoundInfo music{.file = "tone.ogg", .loops = Sound::kForever};
    const int channel = ZBAudio::playSound(music);
    EXPECT_TRUE(Sound::isPlaying(channel));
    start();  // the game restarts without `stop`
    EXPECT_FALSE(Sound::isPlaying(channel));
    ZBLibrary::stop();
}

TEST(ZBLibrary, ReportsDamagedSettingsToAnalytics) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    std::ofstream(documents.path() / "ZBSettingsFile.json") << "{";
    struct : AnalyticsTracker {
        void sendErrorHit(std::string_view description) override { receivedErrors += description; }
        std::string receivedErrors;
    } tracker;
    ZBLibrary::start({.analytics = {.tracker = [&](ZBStore) -> AnalyticsTracker& { return tracker; }}});
    EXPECT_EQ(tracker.receivedErrors, "ZBTableToFile: File 'ZBSettingsFile.json' is not a JSON file.");
    Dialog::answer(0);  // closes the dialog about the damaged file
    ZBLibrary::stop();
}

// Simulates a phone whose store is only accessible through events of NativeBridge.h.
class ScriptedHost {
    static Json sell(const Json& fields) {
        for (const char* state : {"purchased", "consumed"})
            NativeBridge::emit(
                "WP8IAP-transactionEvent",
                {{"transaction", {{"state", state}, {"productIdentifier", fields.at("productId")}}}});
        return {};
    }
    static Json list(const Json&) {
        NativeBridge::emit("WP8IAP-loadedProductsEvent",
                           {{"products", {{{"productIdentifier", "coins1"}, {"localizedPrice", "$1"}}}}});
        return {};
    }
    Subscription list_ = NativeBridge::registerHandler("WP8IAP-callLoadOnlineProducts", list),
                 sell_ = NativeBridge::registerHandler("WP8IAP-callPurchaseProduct", sell);
};

TEST(ZBLibrary, SellsThroughTheStoreOfTheDevice) {
    const ScriptedHost host;
    const struct {
        const char* system;
        ZBStore store;
        bool hasPlugin;
        const char* dialogTitle;
        double coins;
    } cases[] = {
        {"winphone", ZBStore::kMicrosoft, false, "", 300},
        {"Linux", ZBStore::kMicrosoft, false, "Buy this item?", 300},
        {"android", ZBStore::kGoogle, false, "Error", 0},
        {"android", ZBStore::kGoogle, true, "ZBDummyStore", 0},
    };
    const bool wasDebugBuild = std::exchange(isDebugBuild, false);
    for (const auto& each : cases) {
        const TemporaryFolder documents(Files::Folder::kDocuments);
        deviceInfo.system = each.system;
        if (each.hasPlugin)
            NativePlugin<StoreAdapter>::provide(kStorePlugin, std::make_shared<ZBDummyStore>());
        ZBLibrary::start({.store = each.store,
                          .products = {{.name = "Coins",
                                        .purchaseCredits = {{"coins", 300}},
                                        .productId = "coins1",
                                        .consumable = true}},
                          .dummystore = true});  // must have no effect in release builds
        Frame::advanceFor(2000);
        ZBShop::buy(ZBProducts::getProduct("Coins"), ZBShop::Payment::kStore);
        Frame::advanceFor(2000);
        EXPECT_EQ(Dialog::current() ? Dialog::current()->title : "", each.dialogTitle) << each.system;
        Dialog::answer(2);
        Frame::advance();
        EXPECT_EQ(ZBCredits::getCredits("coins"), each.coins) << each.system;
        EXPECT_FALSE(Dialog::isBusy());
        ZBLibrary::stop();
        NativePlugin<StoreAdapter>::withdraw(kStorePlugin);
    }
    isDebugBuild = wasDebugBuild;
    deviceInfo = {};
}

TEST(ZBLibrary, StartsServicesWithTheSettingsOfTheGame) {
    const TemporaryFolder documents(Files::Folder::kDocuments);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    ZBLibrary::start({.gameNetwork = {.achievements = {{"mole", "com.game.mole"}}},
                      .settings = {{"kZBBgmEnabled", false}, {ZBAds::kDummyAdsSetting, true}},
                      .deepLinkHost = "open.example"});
    EXPECT_FALSE(ZBAudio::getEnableBgm());
    EXPECT_TRUE(ZBAudio::getEnableSfx());
    EXPECT_TRUE(ZBAds::hasIncentivizedOfferAvailable());

    ZBAlert::addAlert({.title = "New caves", .buttons = {"Ok"}});
    EXPECT_TRUE(ZBAlert::displayAlert("New caves"));
    Dialog::answer(1);
    EXPECT_EQ(ZBInternet::executeIfInternet({}, {}), true);
    EXPECT_EQ(ZBInterAppCommunication::buildURL("abc"), "abc://open.example/json;%7B%7D");
    ZBGameNetwork::unlockAchievement("mole");
    EXPECT_TRUE(ZBGameNetwork::isAchievUnlocked("mole"));
    EXPECT_EQ(ZBGooglePlus::isVisible(), isDebugBuild);
    ZBPush::receivedNotification({.alert = "Good morning"});
    ZBLibrary::stop();
}

}  // namespace
