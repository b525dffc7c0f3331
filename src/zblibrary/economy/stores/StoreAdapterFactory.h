// The store through which this program sells.
//
//     NativePlugin<StoreAdapter>::provide(kStorePlugin, std::make_shared<MyStore>());
//
// Amazon's and Google's stores are reached over software of their own (ZBAmazonIAP.h, ZBGoogleIAPv3.h), if
// the phone provides that before the library starts; else comes a whole store that it provides as above.
// Without either, Microsoft's store is reached through the phone's host, and any other sells nothing. A
// desktop has a store that only gives.
#pragma once

#include <memory>

#include "zblibrary/device/ZBStore.h"
#include "zblibrary/economy/StoreAdapter.h"

inline constexpr auto kStorePlugin = "store";

std::shared_ptr<StoreAdapter> createStoreAdapter(ZBStore store);
