#include "zblibrary/device/Reminders.h"

#include <utility>

#include "zblibrary/device/NativePlugin.h"

namespace Reminders {

namespace {

std::vector<Reminder> reminders;
int badgeNumber = 0;

template <class... Parameters, class... Args>
void callPlugin(void (ReminderPlugin::*operation)(Parameters...), const Args&... args) {
    if (auto* const plugin = NativePlugin<ReminderPlugin>::tryFind("reminders"))
        (plugin->*operation)(args...);
}

}  // namespace

void askPermission() { callPlugin(&ReminderPlugin::askPermission); }

void schedule(Reminder reminder) {
    callPlugin(&ReminderPlugin::schedule, reminder);
    reminders.push_back(std::move(reminder));
}
void cancelAll() {
    callPlugin(&ReminderPlugin::cancelAll);
    reminders.clear();
}
const std::vector<Reminder>& scheduled() { return reminders; }

void setBadge(int number) {
    callPlugin(&ReminderPlugin::setBadge, number);
    badgeNumber = number;
}
int badge() { return badgeNumber; }

}  // namespace Reminders
