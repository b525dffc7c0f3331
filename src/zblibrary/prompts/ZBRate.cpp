#include "zblibrary/prompts/ZBRate.h"

#include "platform/Dialog.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBDevices.h"

namespace {

constexpr auto kPlugin = "rate";

}  // namespace

bool ZBRate::canRate(const ZBRatingConfig& config) {
    return isDebugBuild || NativePlugin<RatePlugin>::exists(kPlugin) || ZBDevices::platform().winphone ||
           !config.storePage.empty();
}

bool ZBRate::rate(const ZBRatingConfig& config) {
    if (!canRate(config)) return false;
    RatePlugin* const plugin = NativePlugin<RatePlugin>::tryFind(kPlugin);
    if (!plugin) return NativeBridge::ask("WP8-rateApp") == true;
    if (!plugin->show(config) && config.store == ZBStore::kAmazon)
        Dialog::openUrl(config.amazonPage + config.androidBundle);
    return true;
}
