// Small values by name, such as switches, counters and progress, saved in "ZBSettingsFile.json". The game can
// define defaults for values that were never saved.
#pragma once

#include <string_view>
#include <utility>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"
#include "zblibrary/storage/StoredMap.h"

namespace ZBSettings {

// `defaults` are the game's default values. They are never saved.
void start(Json defaults);
void stop();

// Returns null if the key was never written or has been removed.
const Json* find(std::string_view key);

// Returns the game's default for the key, or JSON null if there is none.
const Json& defaultFor(std::string_view key);

// Returns the saved value, or `fallback` if there is none of this type.
template <class T>
T read(std::string_view key, T fallback);

// Returns the saved value, or else the game's default, or else T{}.
template <class T>
T read(std::string_view key);

// For settings that are on or off. Returns the saved value, or else the game's default, or else `fallback`.
bool isOn(std::string_view key, bool fallback = true);

void write(std::string_view key, Json value, Saving saving = Saving::kNow);

// Afterwards, the key has its default value again.
void remove(std::string_view key, Saving saving = Saving::kNow);

void save();

// Returns all saved values. Changes to them are written with the next save.
Json::object_t& get();

// `listener` is called before each save, so that it can write its current data.
Subscription onSaving(Callback<void()> listener);

}  // namespace ZBSettings

template <class T>
T ZBSettings::read(std::string_view key, T fallback) {
    const Json* value = find(key);
    try {
        return value ? value->get<T>() : std::move(fallback);
    } catch (const Json::exception&) {
        return fallback;
    }
}

template <class T>
T ZBSettings::read(std::string_view key) {
    const Json& value = defaultFor(key);
    return read(key, value.is_null() ? T{} : value.get<T>());
}
