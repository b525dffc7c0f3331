#include "zblibrary/storage/ZBSettings.h"

#include <stdexcept>

#include "zblibrary/core/Service.h"

namespace ZBSettings {

namespace {

struct State {
    StoredMap stored{"ZBSettingsFile.json"};
    Json defaults;
};

Service<State> state{"ZBSettings"};

}  // namespace

void start(Json defaults) {
    // A single default needs two pairs of braces: {{"music", true}}. With one pair, Json creates an array.
    if (defaults.is_array())
        throw std::logic_error("ERROR : ZBSettings : start - write the defaults as {{\"name\", value}, ...}");
    state.emplace().defaults = std::move(defaults);
}
void stop() { state.reset(); }

const Json* find(std::string_view key) {
    const Json& values = state->stored.values;
    const auto found = values.find(key);
    return found == values.end() || found->is_null() ? nullptr : &*found;
}

const Json& defaultFor(std::string_view key) {
    static const Json kNone;
    const Json& defaults = state->defaults;
    const auto found = defaults.find(key);
    return found == defaults.end() ? kNone : *found;
}

bool isOn(std::string_view key, bool fallback) {
    const Json& byDefault = defaultFor(key);
    return read(key, byDefault.is_boolean() ? byDefault.get<bool>() : fallback);
}

void write(std::string_view key, Json value, Saving saving) {
    if (value.is_null()) return remove(key, saving);
    state->stored.values[key] = std::move(value);
    state->stored.save(saving);
}

void remove(std::string_view key, Saving saving) {
    state->stored.values.erase(key);
    state->stored.save(saving);
}

void save() { state->stored.save(); }

Json::object_t& get() { return state->stored.values.get_ref<Json::object_t&>(); }

Subscription onSaving(Callback<void()> listener) { return state->stored.onSaving.add(std::move(listener)); }

}  // namespace ZBSettings
