// Addresses by which other programs open this one, such as "rubblewick://...". A phone's part of the program
// tells them; a desktop has none.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace Opening {

Subscription on(Callback<void(const std::string& address)> listener);

// Keeps the address until somebody listens, since it may have started the program.
void tell(const std::string& address);

}  // namespace Opening
