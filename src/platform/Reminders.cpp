#include "platform/Reminders.h"

#include <utility>

namespace Reminders {

namespace {
std::vector<Reminder> reminders;
int iconNumber = 0;
}  // namespace

void askPermission() {}

void schedule(Reminder reminder) { reminders.push_back(std::move(reminder)); }
void cancelAll() { reminders.clear(); }
const std::vector<Reminder>& scheduled() { return reminders; }

void setBadge(int number) { iconNumber = number; }
int badge() { return iconNumber; }

}  // namespace Reminders
