// Interfaces to SDKs that exist only on phones, such as those of ad networks, social networks and trackers.
//
//     if (auto* ads = NativePlugin<AdPlugin>::find("ZBNInMobi")) ads->showBanner(banner);
//
// The native code of the game's phone version provides the plug-ins before the library starts. Tests provide
// their own.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/Errors.h"

template <class Interface>
class NativePlugin {
public:
    static Interface* find(std::string_view name) {
        Interface* const found = tryFind(name);
        if (!found) Errors::warn(std::string("There is no native plug-in ").append(name));
        return found;
    }
    // Like `find`, but without a warning. For plug-ins that many devices don't have.
    static Interface* tryFind(std::string_view name) { return findShared(name).get(); }
    // The returned pointer keeps the plug-in alive, even after `withdraw`.
    static std::shared_ptr<Interface> findShared(std::string_view name) {
        const auto found = all().find(name);
        return found == all().end() ? nullptr : found->second;
    }
    static bool exists(std::string_view name) { return all().contains(name); }

    static void provide(std::string name, std::shared_ptr<Interface> plugin) {
        all().insert_or_assign(std::move(name), std::move(plugin));
    }
    static void withdraw(std::string_view name) {
        if (const auto found = all().find(name); found != all().end()) all().erase(found);
    }

private:
    static auto& all() {
        static std::map<std::string, std::shared_ptr<Interface>, std::less<>> plugins;
        return plugins;
    }
};
