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
#include "zblibrary/device/LocalPhoneHost.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/device/ZBInterAppCommunication.h"
#include "zblibrary/device/ZBInternet.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBProductsDB.h"
#include "zblibrary/economy/ZBPromo.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/stores/StoreOfBuild.h"
#include "zblibrary/economy/stores/ZBDummyStore.h"
#include "zblibrary/prompts/ZBAlert.h"
#include "zblibrary/social/ZBGooglePlus.h"
#include "zblibrary/social/ZBRegister.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"
#include "zblibrary/stores/ZBTagsManager.h"

namespace ZBLibrary {

namespace {

RunningServices running;
Subscription suspend, leave;
std::optional<LocalPhoneHost> phoneHost;

void startProducts(const ZBConfig& config) {
    if (!config.productsInDatabase) return ZBProducts::start(config.products);
    ZBProductsDB::start();
    ZBProductsDB::createDB(config.products);
}

void startShop(const ZBConfig& config) {
    ZBShop::start(
        isDebugBuild && config.dummystore ? std::make_shared<ZBDummyStore>() : storeOfBuild(config.store),
        {.store = config.store, .bypassOnlineProducts = config.bypassOnlineProducts});
}

ZBTagsManager::Container publishedTags() {
    return ZBGTM::hasLoaded() ? ZBGTM::getLike : ZBTagsManager::Container();
}

// Where the network can't be reached, whoever tries out the placeholders can try sharing, too.
ZBFBConfig socialConfig(ZBFBConfig config) {
    if (ZBDevices::platform().simulator || ZBSettings::isOn(ZBAds::kDummyAdsSetting, false))
        config.asksInstead = true;
    return config;
}

}  // namespace

// Each service may use those above it.
void start(ZBConfig config) {
    stop();  // a game may begin anew without having ended
    running.start([] {}, ZBTableToFile::stop);
    Subscription errors = Errors::onUnhandled(ZBAnalytics::sendErrorHit);  // of damaged settings, say
    running.start([&] { ZBSettings::start(std::move(config.settings)); }, ZBSettings::stop);
    running.start(
        [&] {
            if (!ZBDevices::platform().winphone) phoneHost.emplace(config.rating.storePage);
        },
        [] { phoneHost.reset(); });
    running.start([&] { ZBInternet::start(config.onlineProbe); }, ZBInternet::stop);
    running.start([&] { ZBInterAppCommunication::start(std::move(config.openingHost)); },
                  ZBInterAppCommunication::stop);
    errors.end();  // the analytics listen by themselves from here on
    running.start([&] { ZBAnalytics::start(config.analytics, config.store); }, ZBAnalytics::stop);
    ZBDB::setNeeds(std::move(config.databaseNeeds));
    running.start([&] { ZBVersion::init(config.version); }, ZBDB::close);
    running.start([&] { ZBGTM::start(config.tagContainers, config.store); }, ZBGTM::stop);
    running.start([&] { ZBTagsManager::start(config.tags, publishedTags()); }, ZBTagsManager::stop);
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
    running.start([&] { ZBBitmapText::start(std::move(config.bitmapLabel)); }, ZBBitmapText::stop);
    running.start(ZBAudio::start, ZBAudio::stop);
    running.start([&] { ZBFB::start(socialConfig(config.social)); }, ZBFB::stop);
    running.start([&] { ZBFBService::start(std::move(config.socialService)); }, ZBFBService::stop);
    running.start([&] { ZBGameNetwork::start(std::move(config.gameNetwork)); }, ZBGameNetwork::stop);
    ZBRegister::registerInstall(config.social.appId);
    ZBAppTracker::start(config.appTracker);
    running.start([&] { startProducts(config); }, ZBProducts::stop);
    running.start([&] { startShop(config); }, ZBShop::stop);
    running.start([&] { ZBPromo::start(config.promotions); }, ZBPromo::stop);
    suspend = Application::on(Application::Event::kSuspend, ZBDB::keepCopy);
    leave = Application::on(Application::Event::kExit, ZBDB::keepCopy);
}

void stop() {
    leave.end();
    suspend.end();
    running.stopAll();
}

}  // namespace ZBLibrary
