// What the device shows the player while the program isn't running. A desktop has no such service: there they
// are only kept, for whoever wants to look.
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

namespace Reminders {

void schedule(Reminder reminder);
void cancelAll();
const std::vector<Reminder>& scheduled();

}  // namespace Reminders
