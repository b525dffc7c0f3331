#include "zblibrary/ads/networks/AdNetworks.h"

#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "zblibrary/ads/networks/DummyAds.h"
#include "zblibrary/ads/networks/HtmlInterstitial.h"
#include "zblibrary/ads/networks/NativeBridgeAdPlugin.h"
#include "zblibrary/ads/networks/NativeXNetwork.h"
#include "zblibrary/ads/networks/PluginNetwork.h"

namespace {

using Placements = PluginNetwork::Placements;

constexpr Size kLeaderboard{728, 90};

const PluginNetwork::Definition kPluginNetworks[] = {
    {.name = "adx",
     .plugin = "ZBNAdXFactory",
     .createBridgePlugin = NativeBridgeAdPlugin::newAdExchange,
     .hasInstances = true,
     .banners = {{.smallBanner = {480, 60}, .largeBanner = kLeaderboard}},
     .ids = {"bannerId", "interstitialId"},
     .hasIdsByAd = true,
     .required = {"bannerId", "interstitialId"},
     .anyRequiredSuffices = true,
     .missingIdError = "ZBAds :: Error :: ZBAdX requires at least a bannerId or an interstitialId"},
    {.name = "amazon",
     .plugin = "ZBNAmazonAds",
     .banners = {{.smallBanner = {600, 90}, .largeBanner = kLeaderboard, .positionInContentUnits = true}},
     .interstitials = false,
     .ids = {"appId"},
     .required = {"appId"},
     .missingIdError = "ZBAds :: Error :: ZBAmazonAds requires appId"},
    {.name = "applovin",
     .plugin = "ZBNAppLovin",
     .banners = {{.smallBanner = {320, 50}, .largeBanner = {320, 50}, .sizesInContentUnits = true}},
     .videos = true},
    {.name = "chartboost",
     .plugin = "ZBNChartboost",
     .videos = true,
     .moreGames = true,
     .placements = Placements::kScreens,
     .ids = {"appId", "appSignature"},
     .required = {"appId", "appSignature"},
     .missingIdError = "ZBChartboost - missing app info"},
    {.name = "inmobi",
     .plugin = "ZBNInMobi",
     .createBridgePlugin = NativeBridgeAdPlugin::newInMobi,
     .banners = {{.smallBanner = {468, 60}, .largeBanner = kLeaderboard, .rejectsUnknownSizes = true}},
     .ids = {"appId"},
     .required = {"appId"},
     .missingIdError = "ZBAds :: Error :: ZBInMobi requires appId"},
    {.name = "mmedia",
     .plugin = "ZBNMMedia",
     .banners = {{.smallBanner = {480, 60}, .largeBanner = kLeaderboard}},
     .ids = {"bannerId", "interstitialId"},
     .hasIdsByAd = true,
     .required = {"bannerId", "interstitialId"},
     .anyRequiredSuffices = true,
     .missingIdError = "ZBAds :: Error :: ZBMMedia requires at least a bannerId or an interstitialId"},
    {.name = "mobilecore", .plugin = "ZBNMobileCore"},
    {.name = "mopub",
     .plugin = "ZBNMoPub",
     .banners = {{.smallBanner = kLeaderboard, .largeBanner = kLeaderboard}},
     .ids = {"interstitialId", "appstoreID"},
     .hasIdsByAd = true,
     .hasIdsByDevice = true,
     .idRequiredToStart = "interstitialId",
     .required = {"phoneBannerId", "phoneInterstitialId", "tabletBannerId", "tabletInterstitialId"},
     .anyRequiredSuffices = true,
     .missingIdError = "ZBAds :: Error :: ZBMoPub requires at least one bannerId or one interstitialId"},
    {.name = "playhaven",
     .plugin = "ZBNPlayhaven",
     .placements = Placements::kLowerCaseScreens,
     .ids = {"appToken", "appSecret"},
     .required = {"appToken", "appSecret"},
     .missingIdError = "ZBPlayhaven - missing appToken or appSecret"},
    {.name = "smaato",
     .plugin = "ZBNSmaato",
     .createBridgePlugin = NativeBridgeAdPlugin::newSmaato,
     .banners = {{.smallBanner = kLeaderboard, .largeBanner = kLeaderboard}},
     .ids = {"publisherId", "bannerId", "interstitialId"},
     .hasIdsByAd = true,
     .hasIdsByDevice = true,
     .required = {"phoneBannerId", "phoneInterstitialId", "tabletBannerId", "tabletInterstitialId"},
     .anyRequiredSuffices = true,
     .missingIdError = "ZBAds :: Error :: ZBSmaato requires at least one bannerId or one interstitialId"},
    {.name = "tapjoy",
     .plugin = "ZBNTapJoy",
     .videos = true,
     .placements = Placements::kScreens,
     .ids = {"appId", "secretKey"},
     .required = {"appId", "secretKey"},
     .anyRequiredSuffices = true,
     .missingIdError = "ZBTapJoy - missing appId or secretKey"},
    {.name = "vungle",
     .plugin = "ZBNVungle",
     .videos = true,
     .showsVideosAsInterstitials = true,
     .ids = {"appId"},
     .required = {"appId"},
     .missingIdError = "ZBVungle - missing app info"},
};

const PluginNetwork::Definition* definitionOf(std::string_view key) {
    const auto definition = std::ranges::find(kPluginNetworks, key, &PluginNetwork::Definition::name);
    return definition == std::end(kPluginNetworks) ? nullptr : definition;
}

// Returns true if names such as "adx-1" and "adx-2" mean separate networks, and false if both mean the same
// network.
bool hasInstances(std::string_view key) {
    const auto* definition = definitionOf(key);
    return key == "wphtml" || (definition && definition->hasInstances);
}

std::unique_ptr<AdNetwork> create(std::string_view key, const std::string& name, const ZBAdsConfig& config) {
    if (key == "dummyBanner") return std::make_unique<DummyBanner>(config.placeholderUrl);
    if (key == "dummyInterstitial") return std::make_unique<DummyInterstitial>(config.placeholderUrl);
    if (key == "dummyIncentivizedInterstitial") return std::make_unique<DummyIncentivizedInterstitial>();
    if (key == "nativex") return std::make_unique<NativeXNetwork>();
    if (key == "wphtml") return std::make_unique<HtmlInterstitial>(name);
    if (const auto* definition = definitionOf(key))
        return std::make_unique<PluginNetwork>(*definition, config);
    return nullptr;
}

}  // namespace

AdNetwork* AdNetworks::find(const std::string& name, const ZBAdsConfig& config) {
    std::string key = name;
    const size_t end = name.find_last_not_of("0123456789");
    if (end != std::string::npos && end + 1 < name.size() && name[end] == '-') key.resize(end);
    const std::string& instance = hasInstances(key) ? name : key;
    if (const auto found = networks_.find(instance); found != networks_.end()) return found->second.get();
    auto network = create(key, instance, config);
    return network ? (networks_[instance] = std::move(network)).get() : nullptr;
}
