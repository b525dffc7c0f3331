// The player's small named values: switches, counters, progress. Kept in "ZBSettingsFile.json"; a value that
// was never written reads as the game's default.
#pragma once

#include <string_view>
#include <utility>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"
#include "zblibrary/storage/StoredMap.h"

namespace ZBSettings {

// `defaults` are the game's own and never written.
void start(Json defaults);
void stop();

// Null when the key was never written or has been removed.
const Json* find(std::string_view key);

// The game's default for the key; null when it has none.
const Json& defaultFor(std::string_view key);

// The stored value, or `fallback` when there is none of that type.
template <class T>
T read(std::string_view key, T fallback);

// The stored value, else the game's default, else the type's own (0, false, "").
template <class T>
T read(std::string_view key);

// A switch: the stored value, else the game's default, else `otherwise`.
bool isOn(std::string_view key, bool fallback = true);

void write(std::string_view key, Json value, Saving saving = Saving::kNow);

// The key reads as its default again.
void remove(std::string_view key, Saving saving = Saving::kNow);

void save();

// The whole table itself: what is changed in it is saved with the next save.
Json::object_t& get();

// Called before every save, so that an owner can write the record that he changes in place.
Subscription willSave(Callback<void()> listener);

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
