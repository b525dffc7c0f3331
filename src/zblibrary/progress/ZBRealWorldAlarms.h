// Alarms: notifications that are sent at a given wall clock time. They are saved in "zbrealworldalarms.json",
// so they aren't lost when the game is closed.
//
//     ZBRealWorldAlarms alarms({.notification = kAlarm});
//     alarms.start();
//     alarms.newAlarm("harvest", 3'600'000);  // in one hour
#pragma once

#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Json.h"
#include "platform/WeakRef.h"
#include "zblibrary/screens/ZBGameObject.h"

struct AlarmEntry {
    std::string notification;  // the alarm's name; several alarms can have the same name
    double time = 0;           // s, wall clock

    bool operator==(const AlarmEntry&) const = default;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(AlarmEntry, notification, time)

// After `start`, announces each alarm when it is due. Alarms that become due while this object is paused or
// the game is suspended are announced afterwards. Alarms that were due before `start` are announced only by
// `notifyPastAlarmsOf`. Announced alarms stay in the list until you remove them, for example with
// `cleanAlarmsOf`.
class ZBRealWorldAlarms : public ZBGameObject, public Referable {
public:
    struct Params {
        // Sent when an alarm is due, with its time and its name. To receive only alarms with a certain name,
        // use `ZBNotification::listenFor`.
        const Notification<double, std::string>& notification;
        std::string filename = "zbrealworldalarms.json";
        GameObjectNotifications follows{};
    };
    explicit ZBRealWorldAlarms(Params params);

    void newAlarm(const std::string& notification, double deltaTime);  // ms from now
    void newAbsoluteAlarm(const std::string& notification, double absoluteTime);

    void cleanAlarmsOf(std::string_view notification);  // removes only past alarms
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
    double announcedUpTo_ = 0;          // s, wall clock; later alarms haven't been announced yet
    bool isRunning_ = false;
};
