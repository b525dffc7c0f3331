// Notifications that the device shows while the game isn't running. Desktops don't show any: the reminders
// are only kept in memory, and the player isn't asked for permission.
#pragma once

#include <string>
#include <vector>

struct Reminder {
    std::string alert;
    int badge = 0;      // number on the game's icon
    std::string sound;  // empty: default sound
    double time = 0;    // when the reminder appears: wall clock, in seconds

    bool operator==(const Reminder&) const = default;
};

// Native plug-in "reminders"; see NativePlugin.h.
class ReminderPlugin {
public:
    virtual ~ReminderPlugin() = default;
    virtual void askPermission() = 0;
    virtual void schedule(const Reminder& reminder) = 0;
    virtual void cancelAll() = 0;
    virtual void setBadge(int number) = 0;
};

namespace Reminders {

// Call this before the first reminder. The device asks the player for permission and remembers the answer.
void askPermission();

void schedule(Reminder reminder);
void cancelAll();
const std::vector<Reminder>& scheduled();

// Sets the number on the game's icon; 0 removes it.
void setBadge(int number);
int badge();

}  // namespace Reminders
