#include "platform/Reminders.h"

#include <utility>

namespace Reminders {

namespace {
std::vector<Reminder> reminders;
}

void schedule(Reminder reminder) { reminders.push_back(std::move(reminder)); }
void cancelAll() { reminders.clear(); }
const std::vector<Reminder>& scheduled() { return reminders; }

}  // namespace Reminders
