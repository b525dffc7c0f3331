#include "zblibrary/ads/networks/NativeBridgeAdPlugin.h"

#include <charconv>
#include <cstdint>
#include <utility>

namespace {

// Converts an identifier to a number, or to null if it isn't numeric. Doesn't parse it as JSON, because JSON
// numbers can't have leading zeros.
Json numberFrom(const Json& id) {
    if (!id.is_string()) return id.is_number() ? id : Json();
    const std::string& text = id.get_ref<const std::string&>();
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? Json(number) : Json();
}

}  // namespace

std::unique_ptr<AdPlugin> NativeBridgeAdPlugin::newAdExchange() {
    static int count = 0;  // never reset, because the native phone app keeps earlier instances
    const std::string name = "WPAdx-" + std::to_string(++count);
    NativeBridge::ask("WP8AdxFactory-new", {{"instanceName", name}});
    return std::make_unique<NativeBridgeAdPlugin>(
        Params{.prefix = name + "-", .closedEvent = "interstitialClosed"});
}

std::unique_ptr<AdPlugin> NativeBridgeAdPlugin::newInMobi() {
    return std::make_unique<NativeBridgeAdPlugin>(Params{.prefix = "WP8InMobi-"});
}

std::unique_ptr<AdPlugin> NativeBridgeAdPlugin::newSmaato() {
    return std::make_unique<NativeBridgeAdPlugin>(
        Params{.prefix = "WP8Smaato-", .hasNumericIds = true, .onPhone = true});
}

void NativeBridgeAdPlugin::init(const Json& ids) {
    Json fields = ids;
    if (params_.hasNumericIds)
        for (const char* name : {"bannerId", "interstitialId"}) {
            if (!fields.contains(name)) continue;
            fields[name] = numberFrom(fields[name]);
            if (fields[name].is_null()) fields.erase(name);
        }
    ask("callInit", fields);
}

void NativeBridgeAdPlugin::showBanner(const Banner& banner) {
    ask("callShowBanner", {{"x", banner.position.x}, {"y", banner.position.y}, {"onPhone", params_.onPhone}});
}

void NativeBridgeAdPlugin::registerBannerLoadedCallback(Callback<void(bool)> callback) {
    on("bannerLoadedEvent", [=](const Json& fields) { callback(fieldIn(fields, "type") == true); });
}

void NativeBridgeAdPlugin::registerBlockInterface(Callback<void()> callback) {
    on("willBlockUiEvent", [=](const Json&) { callback(); });
}

void NativeBridgeAdPlugin::registerInterstitialLoadedCallback(OnInterstitial callback) {
    on("interstitialLoadedEvent",
       [=](const Json& fields) { callback(fieldIn(fields, "success") == true, ""); });
}

void NativeBridgeAdPlugin::registerInterstitialClosedCallback(Callback<void()> callback) {
    on(params_.closedEvent, [=](const Json&) { callback(); });
}
