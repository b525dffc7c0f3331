#include "zblibrary/device/Reminders.h"

#include <utility>

#include "zblibrary/device/NativePlugin.h"

namespace Reminders {

namespace {

std::vector<Reminder> reminders;
int iconNumber = 0;

template <class... Parameters, class... Args>
void tellPhone(void (ReminderPlugin::*operation)(Parameters...), const Args&... args) {
    if (auto* const phone = NativePlugin<ReminderPlugin>::tryFind("reminders")) (phone->*operation)(args...);
}

}  // namespace

void askPermission() { tellPhone(&ReminderPlugin::askPermission); }

void schedule(Reminder reminder) {
    tellPhone(&ReminderPlugin::schedule, reminder);
    reminders.push_back(std::move(reminder));
}
void cancelAll() {
    tellPhone(&ReminderPlugin::cancelAll);
    reminders.clear();
}
const std::vector<Reminder>& scheduled() { return reminders; }

void setBadge(int number) {
    tellPhone(&ReminderPlugin::setBadge, number);
    iconNumber = number;
}
int badge() { return iconNumber; }

}  // namespace Reminders
