// An ad network whose ads come from an AdPlugin: native code in the phone version of the game. The table in
// AdNetworks.cpp describes each network. Without its plug-in, a network has no ads.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/WeakRef.h"
#include "zblibrary/ads/AdNetwork.h"
#include "zblibrary/ads/ZBAdsConfig.h"
#include "zblibrary/ads/networks/AdPlugin.h"

class PluginNetwork : public AdNetwork,
                      public Referable,
                      private BannerNetwork,
                      private InterstitialNetwork,
                      private IncentivizedNetwork,
                      private MoreGamesNetwork {
public:
    // Sizes of banners on tablets, in the device's points unless `sizesInContentUnits` is set. On phones, all
    // networks use the same size.
    struct BannerSizes {
        Size smallBanner;  // default; the ads document can choose `largeBanner`
        Size largeBanner;
        // If true, "tabletBannerSize" in the ads document (AdsDocument.h) must be "smallBanner",
        // "largeBanner" or "phone". "phone" means that tablets use the same size as phones.
        bool rejectsUnknownSizes = false;
        bool sizesInContentUnits = false;
        bool positionInContentUnits = false;  // on all devices; (0, 0) is the top left of the game's content
    };

    // Whether the network has separate ads for each screen. Some networks need lower-case screen names.
    enum class Placements {
        kNone,  // every ad can be shown on every screen
        kScreens,
        kLowerCaseScreens,
    };

    // Fixed properties of a network. The game's ids, such as "appId", are in the ads document or ZBAdsConfig.
    struct Definition {
        std::string_view name;    // in the ads document
        std::string_view plugin;  // such as "ZBNInMobi"; see NativePlugin.h
        // Creates a replacement if the native plug-in is missing on a Windows phone. The replacement uses the
        // SDK of the native phone app that contains the game; see NativeBridgeAdPlugin.h.
        std::unique_ptr<AdPlugin> (*createBridgePlugin)() = nullptr;
        // If true, names such as "adx-1" and "adx-2" mean separate networks. `plugin` is then the name of an
        // AdPluginFactory, which creates an AdPlugin for each of them.
        bool hasInstances = false;

        std::optional<BannerSizes> banners{};
        bool interstitials = true;
        bool videos = false;
        bool moreGames = false;
        Placements placements = Placements::kNone;
        bool showsVideosAsInterstitials = false;

        std::vector<const char*> ids{};  // names of the identifiers for AdPlugin::init
        bool hasIdsByAd = false;         // banners need the id "bannerId", interstitials "interstitialId"
        bool hasIdsByDevice = false;     // phones use "phoneBannerId", tablets "tabletBannerId" and so on
        const char* idRequiredToStart = nullptr;  // without this id, AdPlugin::init isn't called

        std::vector<const char*> required{};  // identifiers that the ads document must contain
        bool anyRequiredSuffices = false;
        const char* missingIdError = "";
    };

    PluginNetwork(const Definition& definition, const ZBAdsConfig& config);

    bool init(const Json& params, const Callbacks& callbacks) override;
    BannerNetwork* banners() override { return definition_.banners ? this : nullptr; }
    InterstitialNetwork* interstitials() override { return definition_.interstitials ? this : nullptr; }
    IncentivizedNetwork* videos() override { return definition_.videos ? this : nullptr; }
    MoreGamesNetwork* moreGames() override { return definition_.moreGames ? this : nullptr; }

private:
    void showBanner(const BannerLayout& layout, Callback<void(bool)> onLoaded) override;
    void hideBanner() override;

    void prepareInterstitial(const std::string& screen, OnPrepared onPrepared) override;
    void displayInterstitial(const Ad& ad, const std::string& screen) override;
    Ad getPreparedInterstitial(const std::string& screen) override;
    bool validateCache(const Ad& ad) override;

    void additionalIncentivizedSetup(const Json& params) override;
    bool hasOfferAvailable() const override;
    void showIncentivizedInterstitial(Callback<void(bool)> onClose, bool showCloseButton) override;

    void registerMoreGamesClosedListener(Callback<void()> listener) override;
    void showMoreGames() override;

    void findPlugin();
    void registerCallbacks(const Callbacks& callbacks);
    void readParams(const Json& params);
    void startPlugin();
    bool hasId(const char* name) const;

    std::string keyFor(const std::string& screen) const;       // key in `prepared_`
    std::string placementOf(const std::string& screen) const;  // the plug-in's name for the screen
    void onInterstitial(bool isLoaded, const std::string& placement);
    void onVideoEnd(bool giveReward);
    AdPlugin::OnVideoEnd videoListener();

    const Definition& definition_;
    const ZBAdsConfig config_;
    std::unique_ptr<AdPlugin> ownedPlugin_;  // owns `plugin_`; null if NativePlugin owns it
    AdPlugin* plugin_ = nullptr;
    bool isStarted_ = false;

    Json params_;  // see `AdsDocument::Network::params`; with additions from `config_`
    std::string tabletSize_ = "smallBanner";
    Size bannerSize_;  // in the device's points, unless `sizesInContentUnits` is set

    // Callbacks of the latest request of each kind. Late responses to earlier requests call them, too.
    Callback<void(bool)> onBanner_;
    OnPrepared onPrepared_;
    Callback<void(bool)> onVideoClose_;

    std::map<std::string, Ad> prepared_;          // by screen; "": for any screen
    std::map<std::string, std::string> screens_;  // maps the plug-in's name of a screen to the game's name
    Callback<void(const Ad&)> invalidate_;
};
