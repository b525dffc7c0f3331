// What exists only on a phone, as interfaces: an advertising network's software, a social network's, a
// tracker's.
//
//     if (auto* ads = NativePlugin<AdPlugin>::find("ZBNInMobi")) ads->showBanner(place);
//
// The phone's part of the program provides them before the library starts, a test those that it wants to
// watch.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "platform/Errors.h"

template <class Interface>
class NativePlugin {
public:
    // Null, after one line on the console, when nobody has provided it.
    static Interface* find(std::string_view name) {
        Interface* const found = tryFind(name);
        if (!found) Errors::warn(std::string("There is no native plug-in ").append(name));
        return found;
    }
    // Null without a word: for what a device may well do without.
    static Interface* tryFind(std::string_view name) { return findShared(name).get(); }
    // The same for whoever needs it for longer than it may be provided.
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
