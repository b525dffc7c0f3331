#include "zblibrary/ZBLibrary.h"

#include <memory>
#include <optional>
#include <utility>

#include "platform/Application.h"
#include "platform/Errors.h"
#include "zblibrary/analytics/ZBGTM.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/FallbackNativeBridge.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/device/ZBInterAppCommunication.h"
#include "zblibrary/device/ZBInternet.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBProductsDB.h"
#include "zblibrary/economy/ZBPromo.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/stores/StoreAdapterFactory.h"
#include "zblibrary/economy/stores/ZBDummyStore.h"
#include "zblibrary/prompts/ZBAlert.h"
#include "zblibrary/social/ZBGooglePlus.h"
#include "zblibrary/social/ZBRegister.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"
#include "zblibrary/storage/ZBTagsManager.h"

namespace ZBLibrary {

namespace {

RunningServices running;
Subscription suspendSubscription, exitSubscription;
std::optional<FallbackNativeBridge> fallbackBridge;

void startProducts(const ZBConfig& config) {
    if (!config.productsInDatabase) return ZBProducts::start(config.products);
    ZBProductsDB::start();
    ZBProductsDB::createDB(config.products);
}

void startShop(const ZBConfig& config) {
    ZBShop::start(isDebugBuild && config.dummystore ? std::make_shared<ZBDummyStore>()
                                                    : createStoreAdapter(config.store),
                  {.store = config.store, .bypassOnlineProducts = config.bypassOnlineProducts});
}

ZBTagsManager::Container publishedTags() {
    return ZBGTM::hasLoaded() ? ZBGTM::getOfSameType : ZBTagsManager::Container();
}

// Simulates posts to the social network in simulators, and in test runs with placeholder ads.
ZBFBConfig socialConfig(ZBFBConfig config) {
    if (ZBDevices::platform().simulator || ZBSettings::isOn(ZBAds::kDummyAdsSetting, false))
        config.simulatePosting = true;
    return config;
}

}  // namespace

// The order matters: each service may use those that start before it.
void start(ZBConfig config) {
    stop();  // a game may call `start` again without `stop`
    running.start([] {}, ZBTableToFile::stop);
    // ZBAnalytics stores errors that happen before its start, such as damaged settings, and sends them later.
    Subscription errors = Errors::onUnhandled(ZBAnalytics::sendErrorHit);
    running.start([&] { ZBSettings::start(std::move(config.settings)); }, ZBSettings::stop);
    running.start(
        [&] {
            if (!ZBDevices::platform().winphone) fallbackBridge.emplace(config.rating.storePage);
        },
        [] { fallbackBridge.reset(); });
    running.start([&] { ZBInternet::start(config.connectivityCheckUrl); }, ZBInternet::stop);
    running.start([&] { ZBInterAppCommunication::start(std::move(config.deepLinkHost)); },
                  ZBInterAppCommunication::stop);
    errors.cancel();  // otherwise errors are reported twice: ZBAnalytics::start adds its own listener
    running.start([&] { ZBAnalytics::start(config.analytics, config.store); }, ZBAnalytics::stop);
    ZBDB::setIntegrityChecks(std::move(config.databaseIntegrityChecks));
    running.start([&] { ZBVersion::init(config.version); }, ZBDB::close);
    running.start([&] { ZBGTM::start(config.tagContainers, config.store); }, ZBGTM::stop);
    running.start([&] { ZBTagsManager::start(config.tagDefaultFiles, publishedTags()); },
                  ZBTagsManager::stop);
    running.start(ZBBackKeyListeners::start, ZBBackKeyListeners::stop);
    running.start([&] { ZBCredits::start(config.credits); }, ZBCredits::stop);
    running.start([&] { ZBInteractionManager::start(std::move(config.interactions)); },
                  ZBInteractionManager::stop);
    running.start(ZBAlert::start, ZBAlert::stop);
    running.start([&] { ZBPush::start(std::move(config.push)); }, ZBPush::stop);
    running.start([&] { ZBGooglePlus::start(config.store, config.rating.androidBundle); },
                  ZBGooglePlus::stop);
    config.rating.store = config.store;
    running.start([&] { ZBRating::start(std::move(config.rating)); }, ZBRating::stop);
    running.start([&] { ZBAds::start(config.ads, config.store); }, ZBAds::stop);
    running.start([&] { ZBMoreGames::start(std::move(config.moreGames), config.store); }, ZBMoreGames::stop);
    running.start([&] { ZBBitmapText::start(std::move(config.bitmapFontSpacings)); }, ZBBitmapText::stop);
    running.start(ZBAudio::start, ZBAudio::stop);
    running.start([&] { ZBFB::start(socialConfig(config.social)); }, ZBFB::stop);
    running.start([&] { ZBFBService::start(std::move(config.socialService)); }, ZBFBService::stop);
    running.start([&] { ZBGameNetwork::start(std::move(config.gameNetwork)); }, ZBGameNetwork::stop);
    ZBRegister::registerInstall(config.social.appId);
    ZBAppTracker::start(config.appTracker);
    running.start([&] { startProducts(config); }, ZBProducts::stop);
    running.start([&] { startShop(config); }, ZBShop::stop);
    running.start([&] { ZBPromo::start(config.promotionsUrl); }, ZBPromo::stop);
    suspendSubscription = Application::on(Application::Event::kSuspend, ZBDB::createBackup);
    exitSubscription = Application::on(Application::Event::kExit, ZBDB::createBackup);
}

void stop() {
    exitSubscription.cancel();
    suspendSubscription.cancel();
    running.stopAll();
}

}  // namespace ZBLibrary
