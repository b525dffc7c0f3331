// Calls at a time of the wall clock, which also stand while the program is closed, in
// "zbrealworldalarms.json".
//
//     ZBRealWorldAlarms alarms({.notification = kAlarm});
//     alarms.start();
//     alarms.newAlarm("harvest", 3'600'000);
#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/screens/ZBGameObject.h"

struct AlarmEntry {
    std::string notification;  // what the alarm is about; several may be about the same
    double time = 0;           // s, wall clock

    bool operator==(const AlarmEntry&) const = default;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(AlarmEntry, notification, time)

// Tells of every alarm that comes due while it lives, in order of time; after a suspension, of all at once.
// What came due while it was dead is told only on request. Alarms stay until they are cleaned away;
// one that a listener cleans away before its turn is not told.
class ZBRealWorldAlarms : public ZBGameObject, public Referable {
public:
    struct Params {
        // Told with the time of an alarm and what it is about; see `ZBNotification::listenFor`.
        const Notification<double, std::string>& notification;
        std::string filename = "zbrealworldalarms.json";
        GameObjectNotifications follows{};
    };
    explicit ZBRealWorldAlarms(Params params);

    void newAlarm(const std::string& notification, double deltaTime);  // ms from now
    void newAbsoluteAlarm(const std::string& notification, double absoluteTime);

    void cleanAlarmsOf(std::string_view notification);  // those that have passed
    void cleanAlarmsOfUpTo(std::string_view notification, double upTo);
    void cancelAllAlarmsOf(std::string_view notification) {
        cleanAlarmsOfUpTo(notification, std::numeric_limits<double>::infinity());
    }
    void cancelAllAlarms();

    void notifyPastAlarmsOf(std::string_view notification);

    void save() const;
    void load();

    const std::vector<AlarmEntry>& schedule() const { return schedule_; }

protected:
    void onStart() override;
    void onPause() override;
    void onResume() override;
    void onStop() override;

private:
    template <class Change>
    void change(Change&& change);
    void arm();
    void fire();
    void announce(const std::vector<AlarmEntry>& alarms);

    Params params_;
    std::vector<AlarmEntry> schedule_;  // in order of time
    double announcedUpTo_ = 0;          // s; what is due later is still to be told
    bool isRunning_ = false;
};
