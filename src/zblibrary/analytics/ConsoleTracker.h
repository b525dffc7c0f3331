// Prints the data of ZBAnalytics on the console and sends nothing.
#pragma once

#include "zblibrary/analytics/AnalyticsTracker.h"

class ConsoleTracker : public AnalyticsTracker {
public:
    void newTracker(std::string_view propertyId) override;
    void setScreenName(std::string_view name) override;
    void sendViewHit() override;
    void sendEventHit(std::string_view category, std::string_view action, std::string_view label,
                      std::optional<double> value) override;
    void sendErrorHit(std::string_view description) override;
    void sendSocialHit(std::string_view network, std::string_view action, std::string_view target) override;
    void sendTimingHit(std::string_view category, double value, std::string_view name,
                       std::string_view label) override;
    void sendPurchaseHit(std::string_view product, double price, std::string_view currency) override;
    void setSampleRate(double percent) override;
    void setDryRun(bool isOn) override;
    bool isDryRunEnabled() override;
    void setAppOptOut(bool isOut) override;
    void setLocalDispatchPeriod(double seconds) override;
    void dispatchLocalHits() override;
};
