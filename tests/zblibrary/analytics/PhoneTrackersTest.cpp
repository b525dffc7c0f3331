#include <fmt/format.h>
#include <gtest/gtest.h>

#include "support/TemporaryFolder.h"
#include "zblibrary/analytics/ZBAppTracker.h"
#include "zblibrary/analytics/ZBGTM.h"
#include "zblibrary/analytics/ZBGoogleAnalytics.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativeBridge.h"
#include "zblibrary/device/NativePlugin.h"
#include "zblibrary/storage/ZBTagsManager.h"

namespace {

// Provides a native plug-in until it is destroyed.
template <class Interface, class Plugin>
struct Provided {
    explicit Provided(const char* pluginName) : name(pluginName) {
        NativePlugin<Interface>::provide(name, plugin);
    }
    Provided(const Provided&) = delete;
    Provided& operator=(const Provided&) = delete;
    ~Provided() { NativePlugin<Interface>::withdraw(name); }
    Plugin* operator->() const { return plugin.get(); }

    const char* name;
    std::shared_ptr<Plugin> plugin = std::make_shared<Plugin>();
};

struct Measurement : MeasurementPlugin {
    void initialise(const Setup& setup) override {
        log += fmt::format("{} {} {} {}", setup.trackingId, setup.appName, setup.appVersion, setup.clientId);
    }
    void enterScreen(std::string_view name) override { log += fmt::format(", screen {}", name); }
    void sendEvent(std::string_view, std::string_view, std::string_view, std::optional<double>) override {}
    void sendSocial(std::string_view network, std::string_view target, std::string_view action) override {
        log += fmt::format(", {}|{}|{}", network, target, action);
    }
    void sendTiming(double value, std::string_view category, std::string_view name,
                    std::string_view label) override {
        log += fmt::format(", {}|{}|{}|{}", value, category, name, label);
    }
    void sendException(std::string_view description, bool isFatal) override {
        log += fmt::format(", {} {}", description, isFatal);
    }
    std::string log;
};

TEST(ZBGoogleAnalytics, ReturnsTheTrackerOfTheStore) {
    const TemporaryFolder resources(Files::Folder::kResources);
    Files::writeAtomically("ZBBuildSettings.json", Files::Folder::kResources,
                           R"({"appName": "Game", "version": "1.2", "versionCode": 3})");
    const auto host = NativeBridge::registerHandler("WP8-getAnonId", [](const Json&) { return Json("me"); });
    const Provided<MeasurementPlugin, Measurement> measurement("ZBNMeasurement");
    const Provided<AnalyticsTracker, AnalyticsTracker> native("ZBNGoogleAnalytics");

    AnalyticsTracker& tracker = ZBGoogleAnalytics::tracker(ZBStore::kMicrosoft);
    tracker.newTracker("id");
    tracker.setScreenName("title");
    tracker.sendViewHit();
    tracker.sendPurchaseHit("gem", 1, "EUR");
    tracker.sendSocialHit("Twitter", "ZB-Post Tweet", "");
    tracker.sendTimingHit("load", 7, "map", "slow");
    tracker.sendErrorHit("oops");
    EXPECT_EQ(measurement->log,
              "id Game 1.2 me, screen title, Twitter||ZB-Post Tweet, 7|load|map|slow, oops true");
    EXPECT_EQ(&ZBGoogleAnalytics::tracker(ZBStore::kGoogle), native.plugin.get());
}

struct Tags : TagsPlugin {
    bool init(const std::string& containerId) override { return containerId == "box"; }
    std::string getTable(std::string_view) override {
        ++tableRequests;
        return table;
    }
    std::optional<std::string> getString(std::string_view) override { return "remote"; }
    std::optional<double> getNumber(std::string_view) override { return 8; }
    std::optional<bool> getBoolean(std::string_view) override { return {}; }
    void pushString(std::string_view, std::string_view) override {}
    void pushNumber(std::string_view, double) override {}
    void pushBoolean(std::string_view, bool) override {}
    std::string table = "no table";
    int tableRequests = 0;
};

TEST(ZBGTM, ProvidesRemoteValuesToZBTagsManager) {
    const TemporaryFolder resources(Files::Folder::kResources);
    Files::writeAtomically("tags.json", Files::Folder::kResources,
                           R"({"text": "own", "number": 1, "flag": true, "table": {"a": 1}})");
    const Provided<TagsPlugin, Tags> plugin("ZBNTagsManager");
    ZBGTM::start({.android = "box", .microsoft = "box"}, ZBStore::kMicrosoft);
    EXPECT_FALSE(ZBGTM::hasLoaded()) << "Microsoft's store has no container";
    ZBGTM::start({.android = "box"}, ZBStore::kGoogle);
    ASSERT_TRUE(ZBGTM::hasLoaded());

    ZBTagsManager::start({"tags.json"}, ZBGTM::getOfSameType);
    EXPECT_EQ(ZBTagsManager::getString("text"), "remote");
    EXPECT_EQ(ZBTagsManager::getNumber("number"), 8);
    EXPECT_TRUE(ZBTagsManager::getBoolean("flag"));
    EXPECT_EQ(ZBTagsManager::getTable("table")["a"], 1);
    plugin->table = R"({"a": 5})";
    EXPECT_EQ(ZBTagsManager::getTable("table")["a"], 5) << "requested again after an invalid table";
    EXPECT_EQ(ZBTagsManager::getTable("table")["a"], 5);
    EXPECT_EQ(plugin->tableRequests, 2);
    ZBTagsManager::stop();
    ZBGTM::stop();
}

struct AppTracker : AppTrackerPlugin {
    void init(const std::string& developerKey, const std::string& applicationId) override {
        ids = developerKey + " " + applicationId;
    }
    bool logPurchase(std::string_view, double, std::string_view) override { return true; }
    std::string ids;
};

TEST(ZBAppTracker, SendsNothingFromDebugBuilds) {
    const Provided<AppTrackerPlugin, AppTracker> plugin("ZBNAppTracker");
    const bool wasDebugBuild = isDebugBuild;
    for (const bool isDebug : {true, false}) {
        isDebugBuild = isDebug;
        ZBAppTracker::start({.developerKey = "key", .appstoreID = "12"});
        EXPECT_EQ(plugin->ids, isDebug ? "" : "key 12");
        EXPECT_EQ(ZBAppTracker::logPurchase("gem", 1, "EUR"), !isDebug);
    }
    isDebugBuild = wasDebugBuild;
}

}  // namespace
