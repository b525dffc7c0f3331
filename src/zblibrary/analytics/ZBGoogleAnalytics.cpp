#include "zblibrary/analytics/ZBGoogleAnalytics.h"

#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"

namespace {

class MeasurementTracker : public AnalyticsTracker {
public:
    explicit MeasurementTracker(MeasurementPlugin& package) : package_(package) {}

    void newTracker(std::string_view propertyId) override {
        const auto build = ZBBuildSettingsInfo::read();
        const Json name = NativeBridge::ask("WP8-getAnonId");
        package_.initialise({.trackingId = std::string(propertyId),
                             .appName = build.appName,
                             .appVersion = build.version,
                             .clientId = name.is_string() ? name.get<std::string>() : ""});
    }
    void setScreenName(std::string_view name) override { package_.enterScreen(name); }
    void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                      std::optional<double> value) override {
        package_.sendEvent(category, action, label, value);
    }
    void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) override {
        package_.sendSocial(network, target, action);
    }
    void sendTimingHit(std::string_view category, double value, std::string_view name,
                       std::string_view label) override {
        package_.sendTiming(value, category, name, label);
    }
    void sendErrorHit(std::string_view description) override { package_.sendException(description, true); }

private:
    MeasurementPlugin& package_;
};

}  // namespace

AnalyticsTracker& ZBGoogleAnalytics::tracker(ZBStore store) {
    static AnalyticsTracker silent;
    if (store == ZBStore::kMicrosoft) {
        static std::optional<MeasurementTracker> measurement;
        auto* const package = NativePlugin<MeasurementPlugin>::find("ZBNMeasurement");
        return package ? measurement.emplace(*package) : silent;
    }
    auto* const plugin = NativePlugin<AnalyticsTracker>::find("ZBNGoogleAnalytics");
    return plugin ? *plugin : silent;
}
