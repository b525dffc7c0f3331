#include "zblibrary/ads/ZBAds.h"

#include <optional>

#include "platform/Errors.h"
#include "platform/Files.h"
#include "platform/Web.h"
#include "zblibrary/ads/DummyInterstitial.h"
#include "zblibrary/ads/ZBInterstitial.h"
#include "zblibrary/stores/ZBCredits.h"
#include "zblibrary/stores/ZBSettings.h"

namespace ZBAds {

namespace {

struct State {
    std::string noAdsCredit;
    WebRequest download{};
};

std::optional<State> state;

void configure(const std::optional<std::string>& text) {
    if (!text || text->empty()) return Errors::warn("ZBAds :: Error ::  Download of ads information failed");
    const auto json = parseJson(*text);
    if (!json) return Errors::warn("ZBAds :: Error :: Ad info response contained invalid json");
    ZBInterstitial::Networks networks;
    networks.emplace("dummyInterstitial", std::make_unique<DummyInterstitial>());
    ZBInterstitial::start(AdsDocument(*json), std::move(networks));
}

}  // namespace

void start(const ZBAdsConfig& config) {
    state.emplace(State{.noAdsCredit = config.noAdsCredit});
    if (ZBSettings::read(kDummyAdsSetting, false))
        configure(Files::read(kDummyAdsDocument, Files::Folder::kResources));
    else if (!config.url.empty())
        state->download =
            WebRequest({.url = config.url, .onAnswer = [](auto& document, auto&) { configure(document); }});
}

void stop() {
    ZBInterstitial::stop();
    state.reset();
}

void showInterstitialIfNoCredits(std::string_view screen) {
    if (ZBCredits::getCredits(state.value().noAdsCredit) <= 0)
        ZBInterstitial::showInterstitial(std::string(screen));
}

void ignorePendingInterstitial() { ZBInterstitial::ignorePendingInterstitial(); }

}  // namespace ZBAds
