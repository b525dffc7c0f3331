#include "zblibrary/ads/networks/PluginNetwork.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <utility>

#include "platform/Screen.h"
#include "zblibrary/ads/networks/DeviceUnits.h"
#include "zblibrary/core/AdNotifications.h"
#include "zblibrary/device/NativePlugin.h"

namespace {

constexpr Size kPhoneBanner{320, 50};

bool isOnPhone() { return !ZBDevices::platform().tablet; }

std::string lowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

}  // namespace

PluginNetwork::PluginNetwork(const Definition& definition, const ZBAdsConfig& config)
    : definition_(definition), config_(config) {
    findPlugin();
}

void PluginNetwork::findPlugin() {
    const bool isProvided = definition_.hasInstances
                                ? NativePlugin<AdPluginFactory>::exists(definition_.plugin)
                                : NativePlugin<AdPlugin>::exists(definition_.plugin);
    if (!isProvided && definition_.createBridgePlugin && ZBDevices::platform().winphone) {
        ownedPlugin_ = definition_.createBridgePlugin();
    } else if (definition_.hasInstances) {
        if (auto* factory = NativePlugin<AdPluginFactory>::find(definition_.plugin))
            ownedPlugin_ = factory->make();
    } else {
        plugin_ = NativePlugin<AdPlugin>::find(definition_.plugin);
    }
    if (ownedPlugin_) plugin_ = ownedPlugin_.get();
}

bool PluginNetwork::init(const Json& params, const Callbacks& callbacks) {
    if (plugin_) registerCallbacks(callbacks);
    if (isStarted_) return true;
    readParams(params);
    if (plugin_) startPlugin();
    return isStarted_ = plugin_;
}

void PluginNetwork::registerCallbacks(const Callbacks& callbacks) {
    if (callbacks.blockUI) plugin_->registerBlockInterface(callbacks.blockUI);
    if (callbacks.close) plugin_->registerInterstitialClosedCallback(callbacks.close);
    if (callbacks.invalidate) invalidate_ = callbacks.invalidate;
}

void PluginNetwork::readParams(const Json& params) {
    params_ = params.is_object() ? params : Json::object();
    std::erase_if(params_.get_ref<Json::object_t&>(),
                  [](const auto& entry) { return entry.second.is_null(); });
    const auto isPresent = [this](const char* name) { return hasId(name); };
    if (!definition_.required.empty() &&
        !(definition_.anyRequiredSuffices ? std::ranges::any_of(definition_.required, isPresent)
                                          : std::ranges::all_of(definition_.required, isPresent)))
        throw std::invalid_argument(definition_.missingIdError);

    const bool onPhone = isOnPhone();
    if (definition_.hasIdsByDevice)
        for (const std::string kind : {"BannerId", "InterstitialId"})
            if (const auto id = params_.find((onPhone ? "phone" : "tablet") + kind); id != params_.end())
                params_[kind == "BannerId" ? "bannerId" : "interstitialId"] = Json(*id);
    if (config_.smaatoPublisherId != 0) params_["publisherId"] = config_.smaatoPublisherId;
    if (!config_.appstoreID.empty()) params_["appstoreID"] = config_.appstoreID;

    if (!definition_.banners) return;
    if (const Json& size = fieldIn(params_, "tabletBannerSize"); size.is_string()) tabletSize_ = size;
    const bool isSmall = tabletSize_ == "smallBanner";
    if (onPhone || (definition_.banners->rejectsUnknownSizes && tabletSize_ == "phone"))
        bannerSize_ = kPhoneBanner;
    else if (definition_.banners->rejectsUnknownSizes && !isSmall && tabletSize_ != "largeBanner")
        throw std::invalid_argument(
            fmt::format("ZBAds :: Error :: ZBInMobi received unknown bannerSize: {0} (tablet: true, "
                        "info.tabletBannerSize: {0})",
                        tabletSize_));
    else
        bannerSize_ = isSmall ? definition_.banners->smallBanner : definition_.banners->largeBanner;
}

void PluginNetwork::startPlugin() {
    Json ids = Json::object();
    for (const char* id : definition_.ids)
        if (hasId(id)) ids[id] = params_[id];
    if (!definition_.idRequiredToStart || hasId(definition_.idRequiredToStart)) plugin_->init(ids);

    // The plug-in may keep these callbacks longer than this object exists.
    const WeakRef<PluginNetwork> self(this);
    if (definition_.banners) {
        plugin_->setAutorefresh(fieldIn(params_, "autorefresh") == true);
        plugin_->registerBannerLoadedCallback([self](bool isShown) {
            if (self) self->onBanner_(isShown);
        });
    }
    if (definition_.interstitials)
        plugin_->registerInterstitialLoadedCallback([self](bool isLoaded, const std::string& placement) {
            if (self) self->onInterstitial(isLoaded, placement);
        });
    if (!definition_.videos) return;
    if (definition_.placements == Placements::kNone)
        plugin_->registerIncentivizedVideoCallback(videoListener());
    plugin_->registerVideoCallbacks([] { ZBNotification::announce(kZBAdsWillStartVideo); },
                                    [] { ZBNotification::announce(kZBAdsDidStopVideo); });
}

bool PluginNetwork::hasId(const char* name) const { return params_.contains(name); }

void PluginNetwork::showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) {
    if (!plugin_ || (definition_.hasIdsByAd && !hasId("bannerId"))) return onLoaded(false);
    const auto units = DeviceUnits::of(ZBDevices::platform());
    const double unit = definition_.banners->sizesInContentUnits ? 1 : units.contentUnitsPerPoint;
    Point corner = layout.position -
                   Point{layout.anchor.x * bannerSize_.width, layout.anchor.y * bannerSize_.height} * unit;
    if (!definition_.banners->positionInContentUnits) {
        const Rect& screen = Screen::geometry().visible;
        corner = (corner - Point{screen.x, screen.y}) * units.positionUnitsPerContentUnit;
    }
    onBanner_ = std::move(onLoaded);
    plugin_->showBanner({.position = corner,
                         .onPhone = isOnPhone(),
                         .tabletSize = tabletSize_,
                         .size = bannerSize_,
                         .id = definition_.hasIdsByAd ? params_["bannerId"] : Json()});
}

void PluginNetwork::hideBanner() {
    if (plugin_) plugin_->hideBanner();
}

std::string PluginNetwork::keyFor(const std::string& screen) const {
    return definition_.placements == Placements::kNone ? "" : screen;
}

std::string PluginNetwork::placementOf(const std::string& screen) const {
    switch (definition_.placements) {
        case Placements::kScreens: return screen;
        case Placements::kLowerCaseScreens: return lowerCase(screen);
        case Placements::kNone: break;
    }
    return "";
}

void PluginNetwork::prepareInterstitial(const std::string& screen, OnPrepared onPrepared) {
    if (const Ad ready = prepared_[keyFor(screen)]) return onPrepared(ready);
    if (!plugin_ || (definition_.hasIdsByAd && !hasId("interstitialId"))) return onPrepared(nullptr);
    onPrepared_ = std::move(onPrepared);
    const std::string placement = placementOf(screen);
    screens_[placement] = screen;
    plugin_->cacheInterstitial(placement);
}

void PluginNetwork::onInterstitial(bool isLoaded, const std::string& placement) {
    std::string screen = keyFor(placement);
    if (definition_.placements == Placements::kLowerCaseScreens) {
        const auto requested = screens_.find(placement);
        if (requested == screens_.end()) return;  // no screen has requested this ad
        screen = requested->second;
    }
    Ad ad;
    if (isLoaded) prepared_[screen] = ad = std::make_shared<Interstitial>(Interstitial{screen});
    onPrepared_(ad);
}

void PluginNetwork::displayInterstitial(const Ad& ad, const std::string& screen) {
    if (!plugin_ || !ad) return;
    const Ad stored = std::exchange(prepared_[ad->screen], nullptr);
    // `stored` can be a newer ad than `ad`. Networks with separate ads for each screen show the newer ad.
    // Other networks show nothing and keep the newer ad for the next request.
    if (definition_.placements == Placements::kNone && stored != ad)
        prepared_[ad->screen] = stored;
    else if (stored)
        plugin_->showInterstitial(definition_.showsVideosAsInterstitials ? screen : placementOf(ad->screen));
}

InterstitialNetwork::Ad PluginNetwork::getPreparedInterstitial(const std::string& screen) {
    Ad& ad = prepared_[keyFor(screen)];
    if (!ad && definition_.showsVideosAsInterstitials && hasOfferAvailable())
        ad = std::make_shared<Interstitial>();
    return ad;
}

bool PluginNetwork::validateCache(const Ad& ad) {
    if (!plugin_ || !ad || plugin_->hasInterstitialReady(placementOf(ad->screen))) return true;
    prepared_.erase(ad->screen);
    return false;
}

void PluginNetwork::additionalIncentivizedSetup(const Json& params) {
    if (!plugin_ || definition_.showsVideosAsInterstitials) return;
    std::string placement;
    if (definition_.placements != Placements::kNone) {
        plugin_->registerIncentivizedVideoCallback(videoListener());
        const Json& location = fieldIn(params, "location");
        placement = location.is_string() ? location : Json("RewardedVideo");
    }
    plugin_->setupIncentivizedVideo(placement);
}

bool PluginNetwork::hasOfferAvailable() const { return plugin_ && plugin_->hasOfferAvailable(); }

void PluginNetwork::showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) {
    if (!plugin_) return;
    onVideoClose_ = std::move(onClose);
    const bool hasPlacements = definition_.placements != Placements::kNone;
    const WeakRef<PluginNetwork> self(this);
    if (!hasPlacements) ZBNotification::announce(kZBWillBlockUI);
    if (self)
        plugin_->showIncentivizedInterstitial(showCloseButton, hasPlacements ? videoListener() : nullptr);
}

AdPlugin::OnVideoEnd PluginNetwork::videoListener() {
    return [self = WeakRef<PluginNetwork>(this)](bool giveReward) {
        if (self) self->onVideoEnd(giveReward);
    };
}

void PluginNetwork::onVideoEnd(bool giveReward) {
    const WeakRef<PluginNetwork> self(this);
    std::exchange(onVideoClose_, {})(giveReward);
    if (!self) return;
    if (!definition_.showsVideosAsInterstitials || hasOfferAvailable()) return;
    if (const Ad expired = std::exchange(prepared_[""], nullptr); expired) invalidate_(expired);
}

void PluginNetwork::registerMoreGamesClosedListener(Callback<void()> listener) {
    if (plugin_) plugin_->registerMoreGamesClosedCallback(std::move(listener));
}

void PluginNetwork::showMoreGames() {
    if (plugin_) plugin_->showMoreGames();
}
