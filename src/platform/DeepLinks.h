// Deep links: URLs such as "rubblewick://..." with which other programs open this one. Only phones have them.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace DeepLinks {

Subscription on(Callback<void(const std::string& url)> listener);

// Called by the native code of a phone. Keeps the URL until there is a listener, because the URL may have
// started the program.
void notify(const std::string& url);

}  // namespace DeepLinks
