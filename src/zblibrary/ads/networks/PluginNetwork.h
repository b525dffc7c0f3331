// Every network whose own software is a plug-in of the phone. What distinguishes them stands in a row of
// All.cpp; without its plug-in a network refuses whatever it is asked for.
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
    // In the device's points. On phones every banner has the same size.
    struct BannerSizes {
        Size smallBanner;  // on tablets, unless the document asks for another
        Size largeBanner;
        bool rejectsUnknownSizes = false;     // knows "phone", "smallBanner" and "largeBanner" only
        bool sizesInContentUnits = false;     // the sizes
        bool positionInContentUnits = false;  // the position
    };

    // What an ad is loaded for.
    enum class Placements {
        kNone,  // for any screen
        kScreens,
        kLowerCaseScreens,
    };

    // Names of parameters of the ads document.
    struct Definition {
        std::string_view name;    // in the ads document
        std::string_view plugin;  // on the phone
        // In place of the plug-in where the software lives in the phone's host.
        std::unique_ptr<AdPlugin> (*createHostPlugin)() = nullptr;
        bool hasInstances = false;  // "adx-1" and "adx-2" are then two networks, and the plug-in a factory

        std::optional<BannerSizes> banners{};
        bool interstitials = true;
        bool videos = false;
        bool moreGames = false;
        Placements placements = Placements::kNone;
        bool showsVideosAsInterstitials = false;  // the same ads serve both

        std::vector<const char*> ids{};  // that the plug-in is started with
        bool hasIdsByAd = false;         // banners need "bannerId", interstitials "interstitialId"
        bool hasIdsByDevice = false;     // these two are then called "phoneBannerId", "tabletBannerId"...
        const char* idRequiredToStart = nullptr;  // else the plug-in is used without having been started

        std::vector<const char*> required{};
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

    std::string keyFor(const std::string& screen) const;       // in `prepared_`
    std::string placementOf(const std::string& screen) const;  // for the plug-in
    void onInterstitial(bool isLoaded, const std::string& placement);
    void onVideoEnd(bool giveReward);
    AdPlugin::OnVideoEnd videoListener();

    const Definition& definition_;
    const ZBAdsConfig config_;
    std::unique_ptr<AdPlugin> ownedPlugin_;  // when the plug-in was made for this network
    AdPlugin* plugin_ = nullptr;
    bool isStarted_ = false;

    Json params_;  // and what else the plug-in may ask for
    std::string tabletSize_ = "smallBanner";
    Size bannerSize_;  // in its own points

    // The latest request of each kind; a late answer reaches it too.
    Callback<void(bool)> onBanner_;
    OnPrepared onPrepared_;
    Callback<void(bool)> onVideoClose_;

    std::map<std::string, Ad> prepared_;          // by screen; under "" when it is for any
    std::map<std::string, std::string> screens_;  // by the placement that was asked for last
    Callback<void(const Ad&)> invalidate_;
};
