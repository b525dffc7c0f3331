// What the device shows the player while the program isn't running. A desktop has no such service: there they
// are only kept, for whoever wants to look, and nobody is asked.
#pragma once

#include <string>
#include <vector>

struct Reminder {
    std::string alert;
    int badge = 0;      // the number on the program's icon
    std::string sound;  // empty: the system's own
    double time = 0;    // wall clock, seconds

    bool operator==(const Reminder&) const = default;
};

// Provided by a phone as "reminders"; see NativePlugin.h.
class ReminderPlugin {
public:
    virtual ~ReminderPlugin() = default;
    virtual void askPermission() = 0;
    virtual void schedule(const Reminder& reminder) = 0;
    virtual void cancelAll() = 0;
    virtual void setBadge(int number) = 0;
};

namespace Reminders {

// Before the first one: the device asks the player whether it may show any, and remembers his answer.
void askPermission();

void schedule(Reminder reminder);
void cancelAll();
const std::vector<Reminder>& scheduled();

// The number on the program's icon; 0 shows none.
void setBadge(int number);
int badge();

}  // namespace Reminders
