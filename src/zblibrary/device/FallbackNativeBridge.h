// Replaces the native code behind NativeBridge.h on devices that don't have it, such as desktops. Handles two
// events: a request to rate the game, which opens the store page, and a request for an anonymous device id.
#pragma once

#include <string>

#include "platform/Listeners.h"

class FallbackNativeBridge {
public:
    explicit FallbackNativeBridge(std::string storePage);

private:
    Subscription rateHandler_, idHandler_;
};
