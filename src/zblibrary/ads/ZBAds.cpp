#include "zblibrary/ads/ZBAds.h"

#include <optional>
#include <utility>

#include "platform/Application.h"
#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Web.h"
#include "zblibrary/ads/ZBBanner.h"
#include "zblibrary/ads/ZBIncentivizedInterstitial.h"
#include "zblibrary/ads/ZBInterstitial.h"
#include "zblibrary/ads/networks/DummyAds.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"

namespace ZBAds {

namespace {

struct State {
    std::string noAdsCredit;
    WebRequest download{};
    Subscription suspend{};
};

Service<State> state{"ZBAds"};

bool areAdsWanted() { return ZBCredits::getCredits(state->noAdsCredit) <= 0; }

void configure(const std::optional<std::string>& text) {
    if (!text || text->empty()) return Errors::warn("ZBAds :: Error ::  Download of ads information failed");
    const auto json = parseJson(*text);
    if (!json) return Errors::warn("ZBAds :: Error :: Ad info response contained invalid json");
    const AdsDocument document(*json);
    ZBBanner::Networks banners;
    banners.emplace("dummyBanner", std::make_unique<DummyBanner>());
    ZBBanner::start(document, std::move(banners));
    ZBInterstitial::Networks interstitials;
    interstitials.emplace("dummyInterstitial", std::make_unique<DummyInterstitial>());
    ZBInterstitial::start(document, std::move(interstitials));
    ZBIncentivizedInterstitial::Networks videos;
    videos.emplace("dummyIncentivizedInterstitial", std::make_unique<DummyIncentivizedInterstitial>());
    ZBIncentivizedInterstitial::start(document, std::move(videos));
}

}  // namespace

void start(const ZBAdsConfig& config) {
    state.emplace(State{.noAdsCredit = config.noAdsCredit});
    state->suspend = Application::on(Application::Event::kSuspend, hideBanner);
    if (ZBSettings::read(kDummyAdsSetting, false))
        configure(Files::read(kDummyAdsDocument, Files::Folder::kResources));
    else if (!config.url.empty())
        state->download =
            WebRequest({.url = config.url, .onAnswer = [](auto& document, auto&) { configure(document); }});
}

void stop() {
    ZBIncentivizedInterstitial::stop();
    ZBInterstitial::stop();
    ZBBanner::stop();
    state.reset();
}

void showBannerIfNoCredits(const BannerPlace& place) {
    if (areAdsWanted()) ZBBanner::showBanner(place);
}

void hideBanner() { ZBBanner::hideBanner(); }

void showInterstitialIfNoCredits(std::string_view screen) {
    if (!areAdsWanted()) return;
    hideBanner();
    ZBInterstitial::showInterstitial(std::string(screen));
}

void ignorePendingInterstitial() { ZBInterstitial::ignorePendingInterstitial(); }

bool hasIncentivizedOfferAvailable() { return ZBIncentivizedInterstitial::hasOfferAvailable(); }

void showIncentivizedOffer(std::function<void(bool)> onClose, bool showCloseButton) {
    ZBIncentivizedInterstitial::showIncentivizedInterstitial(std::move(onClose), showCloseButton);
}

}  // namespace ZBAds
