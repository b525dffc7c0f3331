#include "zblibrary/analytics/ZBGoogleAnalytics.h"

#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"

namespace {

class MeasurementTracker : public AnalyticsTracker {
public:
    explicit MeasurementTracker(MeasurementPlugin& plugin) : plugin_(plugin) {}

    void newTracker(std::string_view propertyId) override {
        const auto build = ZBBuildSettingsInfo::read();
        const Json name = NativeBridge::ask("WP8-getAnonId");
        plugin_.initialise({.trackingId = std::string(propertyId),
                            .appName = build.appName,
                            .appVersion = build.version,
                            .clientId = name.is_string() ? name.get<std::string>() : ""});
    }
    void setScreenName(std::string_view name) override { plugin_.enterScreen(name); }
    void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                      std::optional<double> value) override {
        plugin_.sendEvent(category, action, label, value);
    }
    void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) override {
        plugin_.sendSocial(network, target, action);
    }
    void sendTimingHit(std::string_view category, double value, std::string_view name,
                       std::string_view label) override {
        plugin_.sendTiming(value, category, name, label);
    }
    void sendErrorHit(std::string_view description) override { plugin_.sendException(description, true); }

private:
    MeasurementPlugin& plugin_;
};

}  // namespace

AnalyticsTracker& ZBGoogleAnalytics::tracker(ZBStore store) {
    static AnalyticsTracker silent;
    if (store == ZBStore::kMicrosoft) {
        static std::optional<MeasurementTracker> measurement;
        auto* const plugin = NativePlugin<MeasurementPlugin>::find("ZBNMeasurement");
        return plugin ? measurement.emplace(*plugin) : silent;
    }
    auto* const plugin = NativePlugin<AnalyticsTracker>::find("ZBNGoogleAnalytics");
    return plugin ? *plugin : silent;
}
