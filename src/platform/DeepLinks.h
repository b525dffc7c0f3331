// Deep links: URLs such as "rubblewick://..." that open the game from a browser or another program. Only
// phones support them.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Listeners.h"

namespace DeepLinks {

Subscription on(Callback<void(const std::string& url)> listener);

// The native phone app that contains the game calls this function when the player opens a link. If the link
// starts the game, there is no listener yet. Then the URL is stored, and the first listener receives it.
void notify(const std::string& url);

}  // namespace DeepLinks
