#include "zblibrary/ads/ZBAds.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/Application.h"
#include "platform/Files.h"
#include "platform/Web.h"
#include "zblibrary/ads/ZBAdsMoreGames.h"
#include "zblibrary/ads/ZBBanner.h"
#include "zblibrary/ads/ZBIncentivizedInterstitial.h"
#include "zblibrary/ads/ZBInterstitial.h"
#include "zblibrary/ads/networks/AdNetworks.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBDevices.h"
#include "zblibrary/economy/ZBShop.h"
#include "zblibrary/storage/ZBCredits.h"
#include "zblibrary/storage/ZBSettings.h"

namespace ZBAds {

namespace {

struct State {
    ZBAdsConfig config;
    AdNetworks networks{};
    bool hasDocument = false;  // false if the game has no ads document (AdsDocument.h), and so no ads
    bool showingBanner = false;
    WebRequest download{};
    Subscription suspend{}, purchase{};
};
Service<State> state{"ZBAds"};

bool areAdsOff() { return !state->hasDocument || hasNoAdsCredits(); }

// If the player has paid to see no ads, the network is only set up for videos and pages with other games.
void addNetwork(const AdsDocument::Network& entry, bool hasPaid) {
    const bool hasBanner = entry.banner && !hasPaid;
    const bool hasInterstitial = entry.interstitial && !hasPaid;
    if (hasBanner || hasInterstitial || entry.moreGamesWeight || entry.incentivizedInterstitial)
        if (AdNetwork* network = state->networks.find(entry.name, state->config)) {
            if (hasBanner) ZBBanner::addNetwork(entry, *network);
            if (hasInterstitial) ZBInterstitial::addNetwork(entry, *network);
            ZBAdsMoreGames::addNetwork(entry, *network);
            ZBIncentivizedInterstitial::addNetwork(entry, *network);
        }
    if (entry.hasAlerts) reportAd("alert network");
    if (entry.hasSounds) reportAd("sound network");
}

void applyDocument(const AdsDocument& document, bool hasPaid) {
    ZBBanner::setCyclingPeriod(document.cyclingPeriod);
    for (const AdsDocument::Network& entry : document.networks) addNetwork(entry, hasPaid);
    ZBInterstitial::addScreens(document);
}

// Returns the ads document that is used if the file `kDummyAdsDocument` is missing.
AdsDocument placeholdersOnAllScreens() {
    AdsDocument document{Json()};
    document.screens.emplace()["defaultScreen"];
    document.usePlaceholders();
    return document;
}

void configure(const std::optional<std::string>& text) {
    if (!text || text->empty()) return reportAd("ZBAds :: Error ::  Download of ads information failed");
    const auto json = parseJson(*text);
    if (!json) return reportAd("ZBAds :: Error :: Ad info response contained invalid json");
    AdsDocument document(*json);
    const bool usesPlaceholders = document.debug && isDebugBuild;
    if (usesPlaceholders) {
        const Platform platform = ZBDevices::platform();
        if (!platform.android && !platform.ios && state->config.disableDummyOnSimulator) return;
        reportAd("ZBAds :: Warning ::  Using Dummy Ads !!!");
        document.usePlaceholders();
    }
    // If the player has paid to see no ads, don't set up banners and interstitials: the networks would start
    // to load them. Placeholders don't need this check, because they load nothing.
    applyDocument(document, hasNoAdsCredits() && !usesPlaceholders);
}

void startPlaceholders() {
    // Prefer the file in the subfolder assets/ of the resources.
    for (const std::string& document :
         {std::string("assets/") + kDummyAdsDocument, std::string(kDummyAdsDocument)})
        if (Files::exists(document, Files::Folder::kResources))
            return configure(Files::read(document, Files::Folder::kResources));
    applyDocument(placeholdersOnAllScreens(), hasNoAdsCredits());
}

}  // namespace

void start(const ZBAdsConfig& config, ZBStore store) {
    state.emplace(State{.config = config});
    ZBBanner::start();
    ZBInterstitial::start();
    ZBIncentivizedInterstitial::start();
    ZBAdsMoreGames::start();
    state->suspend = Application::on(Application::Event::kSuspend, hideBanner);
    state->purchase = ZBNotification::listen(kNotificationDidBuy, [](const Product& product) {
        if (product.purchasedCreditsOfType(state->config.noAdsCredit) == 0) return;
        hideBanner();
        ignorePendingInterstitial();
    });
    const std::string& url = config.urlFor(store);
    const bool usesPlaceholders = ZBSettings::isOn(kDummyAdsSetting, false);
    state->hasDocument = usesPlaceholders || !url.empty();
    if (usesPlaceholders)
        startPlaceholders();
    else if (!url.empty())
        state->download =
            WebRequest({.url = url, .acceptsErrorStatus = true, .onResponse = [](auto& document, auto&) {
                            configure(document);
                        }});
}

void stop() {
    ZBAdsMoreGames::stop();
    ZBIncentivizedInterstitial::stop();
    ZBInterstitial::stop();
    ZBBanner::stop();
    state.reset();
}

bool hasNoAdsCredits() { return ZBCredits::getCredits(state->config.noAdsCredit) > 0; }

void showBanner() {
    if (!std::exchange(state->showingBanner, true)) ZBBanner::showBanner();
}

void showBannerIfNoCredits() {
    if (!areAdsOff()) showBanner();
}

void hideBanner() {
    if (std::exchange(state->showingBanner, false)) ZBBanner::hideBanner();
}

void setBannerPosition(Point position) {
    const bool isShown = state->showingBanner;
    hideBanner();
    ZBBanner::setBannerPosition(position);
    if (isShown) showBanner();
}

void setBannerAnchorPoint(Point anchor) { ZBBanner::setAnchorPoint(anchor); }

bool showInterstitial(std::string_view screen) {
    hideBanner();
    return ZBInterstitial::showInterstitial(std::string(screen));
}

bool showInterstitialIfNoCredits(std::string_view screen) { return !areAdsOff() && showInterstitial(screen); }

bool hasInterstitialReadyForScreen(std::string_view screen) {
    return ZBInterstitial::hasInterstitialReady(std::string(screen));
}

void ignorePendingInterstitial() { ZBInterstitial::ignorePendingInterstitial(); }

bool hasIncentivizedOfferAvailable() { return ZBIncentivizedInterstitial::hasOfferAvailable(); }

void showIncentivizedOffer(Callback<void(bool)> onClose, bool showCloseButton) {
    if (!onClose)
        throw std::invalid_argument(
            "ZBAds :: Error :: showIncentivizedInterstitial requires a callback function");
    // A network may call the callback twice, or call a copy of it. The player must get only one reward.
    const auto pendingCallback = std::make_shared<Callback<void(bool)>>(std::move(onClose));
    ZBIncentivizedInterstitial::showIncentivizedInterstitial(
        [pendingCallback](bool isWatched) { std::exchange(*pendingCallback, {})(isWatched); },
        showCloseButton);
}

bool hasMoreGamesNetwork() { return ZBAdsMoreGames::hasMoreGamesNetwork(); }
void showMoreGames() { ZBAdsMoreGames::showMoreGames(); }

}  // namespace ZBAds
