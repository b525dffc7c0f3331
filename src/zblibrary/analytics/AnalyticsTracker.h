// Interface for services that receive the data of ZBAnalytics. Functions that a tracker doesn't override do
// nothing.
#pragma once

#include <optional>
#include <string_view>

class AnalyticsTracker {
public:
    virtual ~AnalyticsTracker() = default;

    virtual void newTracker(std::string_view /*propertyId*/) {}
    virtual void setScreenName(std::string_view /*name*/) {}
    virtual void sendViewHit() {}  // reports the current screen
    virtual void sendEventHit(std::string_view /*category*/, std::string_view /*action*/,
                              std::string_view /*label*/, std::optional<double> /*value*/) {}
    virtual void sendErrorHit(std::string_view /*description*/) {}
    virtual void sendSocialHit(std::string_view /*network*/, std::string_view /*action*/,
                               std::string_view /*target*/) {}
    virtual void sendTimingHit(std::string_view /*category*/, double /*value*/, std::string_view /*name*/,
                               std::string_view /*label*/) {}
    virtual void sendPurchaseHit(std::string_view /*product*/, double /*price*/,
                                 std::string_view /*currency*/) {}
    virtual void setSampleRate(double /*percent*/) {}  // percentage of players whose data is sent
    virtual void setDryRun(bool /*isOn*/) {}           // hits are created but not sent
    virtual bool isDryRunEnabled() { return false; }
    virtual void setAppOptOut(bool /*isOut*/) {}  // if true, nothing is sent any more
    virtual void setLocalDispatchPeriod(double /*seconds*/) {}
    virtual void dispatchLocalHits() {}
};
