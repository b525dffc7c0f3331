// Stands in for the store's native host where there is none, as on a desktop: it lists every store product at
// a plausible price, asks the player, charges nothing and delivers.
#pragma once

#include <vector>

#include "platform/Timer.h"
#include "zblibrary/economy/StoreAdapter.h"
#include "zblibrary/economy/stores/ZBWindowsPhoneIAP.h"
#include "zblibrary/motion/Tasks.h"

class LocalStoreHost {
public:
    LocalStoreHost();

private:
    void ask(const std::string& productId);
    void restore();

    Subscription load_, purchase_, restore_;
    Tasks<Timer> answers_;
};
