#include "zblibrary/ZBLibrary.h"

#include <memory>
#include <optional>
#include <utility>

#include "platform/Application.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/device/ZBBackKeyListeners.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/economy/stores/LocalStoreHost.h"
#include "zblibrary/economy/stores/ZBDummyStore.h"
#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"
#include "zblibrary/stores/ZBTagsManager.h"

namespace ZBLibrary {

namespace {

Subscription suspend, leave;
std::optional<LocalStoreHost> storeHost;

std::unique_ptr<StoreAdapter> makeStore(bool dummystore) {
    if (dummystore) return std::make_unique<ZBDummyStore>();
    if (!ZBDevices::platform().winphone) storeHost.emplace();
    return std::make_unique<ZBWindowsPhoneIAP>();
}

}  // namespace

// Each service may use those above it.
void start(ZBConfig config) {
    ZBSettings::start(std::move(config.settings));
    ZBAnalytics::start(config.analytics, config.store);
    ZBVersion::init(config.version);
    ZBTagsManager::start(config.tags);
    ZBBackKeyListeners::start();
    ZBCredits::start(config.credits);
    ZBInteractionManager::start(std::move(config.interactions));
    ZBRating::start(std::move(config.rating));
    ZBAds::start(config.ads);
    ZBAudio::start();
    ZBProducts::start(std::move(config.products));
    ZBShop::start(makeStore(config.dummystore));
    suspend = Application::on(Application::Event::kSuspend, ZBDB::keepCopy);
    leave = Application::on(Application::Event::kExit, ZBDB::keepCopy);
}

void stop() {
    leave.end();
    suspend.end();
    ZBShop::stop();
    storeHost.reset();
    ZBProducts::stop();
    ZBAudio::stop();
    ZBAds::stop();
    ZBRating::stop();
    ZBInteractionManager::stop();
    ZBCredits::stop();
    ZBBackKeyListeners::stop();
    ZBTagsManager::stop();
    ZBDB::close();
    ZBAnalytics::stop();
    ZBSettings::stop();
    ZBTableToFile::stop();
}

}  // namespace ZBLibrary
