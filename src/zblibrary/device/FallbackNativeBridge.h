// Replaces the native code behind NativeBridge.h on devices that don't have it, such as desktops. It opens
// the store page in the browser, and returns an anonymous id for the device.
#pragma once

#include <string>

#include "platform/Listeners.h"

class FallbackNativeBridge {
public:
    explicit FallbackNativeBridge(std::string storePage);

private:
    Subscription rateHandler_, idHandler_;
};
