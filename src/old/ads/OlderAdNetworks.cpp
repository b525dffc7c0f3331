#include "old/ads/OlderAdNetworks.h"

#include <stdexcept>
#include <utility>

#include "platform/Listeners.h"
#include "platform/Screen.h"
#include "zblibrary/ads/networks/DeviceUnits.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/device/NativePlugin.h"

namespace old::ads {

namespace {

OlderAdPlugin* findPlugin(const char* name) { return NativePlugin<OlderAdPlugin>::find(name); }

bool flagIn(const Json& info, const char* name) { return fieldIn(info, name) == true; }

// Returns the top left corner of a banner in the units that the device expects; see DeviceUnits.h.
Point toDevicePosition(const BannerLayout& layout, Size banner) {
    const auto units = DeviceUnits::of(ZBDevices::platform());
    const Rect screen = Screen::geometry().visible;
    const Point corner =
        layout.position -
        Point{layout.anchor.x * banner.width, layout.anchor.y * banner.height} * units.contentUnitsPerPoint;
    return (corner - Point{screen.x, screen.y}) * units.positionUnitsPerContentUnit;
}

}  // namespace

void ZBFlurryAds::init(const Json& info, Callback<void()> onClick, Callback<void()> onClose) {
    OlderAdPlugin* const native = findPlugin("ZBNFlurryAds");
    // Don't pass these callbacks to the plug-in: it may call them after this network was destroyed.
    if (onClick) onClick_ = std::move(onClick);
    if (onClose) onClose_ = std::move(onClose);
    if (native) {
        native->registerDidClickCallback([self = WeakRef<ZBFlurryAds>(this)] {
            if (self) self->onClick_();
        });
        native->registerDidCloseCallback([self = WeakRef<ZBFlurryAds>(this)] {
            if (self) self->onClose_();
        });
    }
    if (isStarted_) return;
    bannerId_ = fieldIn(info, "bannerId");
    interstitialId_ = fieldIn(info, "interstitialId");
    if (bannerId_.is_null() && interstitialId_.is_null())
        throw std::runtime_error(
            "ZBAds :: Error :: ZBFlurryAds requires at least a bannerId or an interstitialId");
    if (const Json& position = fieldIn(info, "bannerPosition"); position.is_string())
        bannerPosition_ = position;
    isStarted_ = true;
    if (!native) return;
    native->init({{"bannerId", bannerId_},
                  {"interstitialId", interstitialId_},
                  {"testMode", flagIn(info, "testMode")}});
    native->registerAdsLoadedCallback(
        [self = WeakRef<ZBFlurryAds>(this)](bool isLoaded, const std::string& type) {
            if (self && type == "banner") self->onBannerLoaded_(isLoaded);
            if (self && type == "interstitial") self->onInterstitialLoaded_(isLoaded);
        });
    native->setAutorefresh(flagIn(info, "autorefresh"));
}

void ZBFlurryAds::showInterstitial(const std::string& screen, Callback<void(bool)> onLoaded) {
    OlderAdPlugin* const native = findPlugin("ZBNFlurryAds");
    if (!native) return;
    onInterstitialLoaded_ = std::move(onLoaded);
    if (interstitialId_.is_null()) return onInterstitialLoaded_(false);
    native->showInterstitial(screen);
}

void ZBFlurryAds::cacheScreen(const std::string& screen) {
    OlderAdPlugin* const native = findPlugin("ZBNFlurryAds");
    if (native && !interstitialId_.is_null()) native->cacheInterstitial(screen);
}

void ZBFlurryAds::interstitialEnabled(bool isEnabled) {
    if (OlderAdPlugin* const native = findPlugin("ZBNFlurryAds")) native->interstitialEnabled(isEnabled);
}

void ZBFlurryAds::showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) {
    OlderAdPlugin* const native = findPlugin("ZBNFlurryAds");
    if (!native) return;
    if (onLoaded) onBannerLoaded_ = std::move(onLoaded);
    if (bannerId_.is_null()) return onBannerLoaded_(false);
    const Size banner{0, ZBDevices::platform().tablet ? 90.0 : 50.0};
    native->showBanner({.position = {0, toDevicePosition(layout, banner).y},
                        .id = bannerId_,
                        .positionName = bannerPosition_});
}

void ZBFlurryAds::hideBanner() {
    if (OlderAdPlugin* const native = findPlugin("ZBNFlurryAds")) native->hideBanner();
}

void ZBLeadbolt::init(const Json& info, Callback<void()>, Callback<void()>) {
    if (std::exchange(isStarted_, true)) return;
    OlderAdPlugin* const native = findPlugin("ZBNLeadbolt");
    if (!native) return;
    if (fieldIn(info, "appId").is_null())
        throw std::runtime_error("ZBAds :: Error :: ZBLeadbolt requires appId");
    native->init({{"appId", fieldIn(info, "appId")}});
    native->registerAdsLoadedCallback(
        [self = WeakRef<ZBLeadbolt>(this)](bool isLoaded, const std::string& type) {
            if (self && type == "interstitial") self->onInterstitialLoaded_(isLoaded);
        });
    native->registerBlockInterface([] { ZBNotification::announce(kZBWillBlockUI); });
}

void ZBLeadbolt::showInterstitial(const std::string& screen, Callback<void(bool)> onLoaded) {
    OlderAdPlugin* const native = findPlugin("ZBNLeadbolt");
    if (!native) return;
    onInterstitialLoaded_ = std::move(onLoaded);
    native->showInterstitial(screen);
}

void ZBLeadbolt::cacheScreen(const std::string& screen) {
    if (OlderAdPlugin* const native = findPlugin("ZBNLeadbolt")) native->cacheInterstitial(screen);
}

void ZBLeadbolt::interstitialEnabled(bool isEnabled) {
    if (OlderAdPlugin* const native = findPlugin("ZBNLeadbolt")) native->interstitialEnabled(isEnabled);
}

void ZBMobclix::init(const Json& info, Callback<void()>, Callback<void()>) {
    OlderAdPlugin* const native = findPlugin("ZBNMobclix");
    if (!native) return;
    const Platform device = ZBDevices::platform();
    Json ids{{"applicationId", fieldIn(info, "applicationId")}};
    Json size = fieldIn(info, "ipadBannerSize");
    if (size.is_null()) size = fieldIn(info, "tabletBannerSize");
    if (device.iPad) banner_ = {468, 60};
    if (device.tablet && !size.is_null()) {
        ids["bannerSize"] = size;
        if (size == "largeBanner") banner_ = {728, 90};
    }
    native->init(ids);
    native->registerAdsLoadedCallback([self = WeakRef<ZBMobclix>(this)](bool isShown, const std::string&) {
        if (self) self->onBannerLoaded_(isShown);
    });
    native->setAutorefresh(flagIn(info, "autorefresh"));
}

void ZBMobclix::showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) {
    OlderAdPlugin* const native = findPlugin("ZBNMobclix");
    if (!native) return;
    if (onLoaded) onBannerLoaded_ = std::move(onLoaded);
    native->showBanner({.position = toDevicePosition(layout, banner_), .size = banner_});
}

void ZBMobclix::hideBanner() {
    if (OlderAdPlugin* const native = findPlugin("ZBNMobclix")) native->hideBanner();
}

}  // namespace old::ads
