// Chooses the app store. The first of these that is available is used:
//
// - in builds for Amazon or Google: the plug-in of that store (ZBAmazonIAP.h, ZBGoogleIAPv3.h)
// - a complete store that the native code of the game's phone version provides:
//       NativePlugin<StoreAdapter>::provide(kStorePlugin, std::make_shared<MyStore>());
// - on desktops: DesktopStore, which charges nothing
// - in builds for Microsoft: ZBWindowsPhoneIAP
// - a store that sells nothing
//
// Plug-ins must be provided before the library starts.
#pragma once

#include <memory>

#include "zblibrary/device/ZBStore.h"
#include "zblibrary/economy/StoreAdapter.h"

inline constexpr auto kStorePlugin = "store";

std::shared_ptr<StoreAdapter> createStoreAdapter(ZBStore store);
