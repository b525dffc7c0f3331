// The store through which this program sells.
//
//     NativePlugin<StoreAdapter>::provide(kStorePlugin, std::make_shared<MyStore>());
//
// Whatever a phone provides that way, before the library starts, comes first. Without it the Microsoft store
// is reached through the phone's host, and any other sells nothing. A desktop has a store that only gives.
#pragma once

#include <memory>

#include "zblibrary/device/ZBStore.h"
#include "zblibrary/economy/StoreAdapter.h"

inline constexpr auto kStorePlugin = "store";

std::shared_ptr<StoreAdapter> storeOfBuild(ZBStore store);
