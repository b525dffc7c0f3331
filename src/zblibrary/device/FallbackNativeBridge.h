// Stands in for the phone's host where there is none, as on a desktop: the store's page opens in the browser,
// and the device's anonymous name is made up once.
#pragma once

#include <string>

#include "platform/Listeners.h"

class FallbackNativeBridge {
public:
    explicit FallbackNativeBridge(std::string storePage);

private:
    Subscription rateHandler_, idHandler_;
};
