#include "zblibrary/ZBLibrary.h"

#include <utility>

#include "platform/Application.h"
#include "zblibrary/audio/ZBAudio.h"
#include "zblibrary/core/ZBBackKeyListeners.h"
#include "zblibrary/economy/ZBProducts.h"
#include "zblibrary/stores/ZBDB.h"
#include "zblibrary/stores/ZBSettings.h"
#include "zblibrary/stores/ZBTableToFile.h"
#include "zblibrary/stores/ZBTagsManager.h"

namespace ZBLibrary {

namespace {
Subscription suspend;
}

// Each service may use those above it.
void start(ZBConfig config) {
    ZBSettings::start(std::move(config.settings));
    ZBVersion::init(config.version);
    ZBTagsManager::start(config.tags);
    ZBBackKeyListeners::start();
    ZBCredits::start(config.credits);
    ZBAudio::start();
    ZBProducts::start(std::move(config.products));
    suspend = Application::on(Application::Event::kSuspend, ZBDB::keepCopy);
}

void stop() {
    suspend.end();
    ZBProducts::stop();
    ZBAudio::stop();
    ZBCredits::stop();
    ZBBackKeyListeners::stop();
    ZBTagsManager::stop();
    ZBDB::close();
    ZBSettings::stop();
    ZBTableToFile::stop();
}

}  // namespace ZBLibrary
