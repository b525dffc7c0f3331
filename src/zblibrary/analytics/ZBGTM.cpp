#include "zblibrary/analytics/ZBGTM.h"

#include <map>
#include <utility>

#include "zblibrary/core/Service.h"
#include "zblibrary/device/NativePlugin.h"

namespace ZBGTM {

namespace {

struct State {
    TagsPlugin* container = nullptr;
    bool isOpen = false;
    std::map<std::string, Json, std::less<>> tables{};  // cache of `getTable`
};
Service<State> state{"ZBGTM"};

template <class T>
std::optional<Json> toJson(const std::optional<T>& value) {
    return value ? std::optional(Json(*value)) : std::nullopt;
}

}  // namespace

void start(const PerStoreString& containerIds, ZBStore store) {
    state.emplace();
    const std::string id = store == ZBStore::kMicrosoft ? "" : containerIds.of(store);
    if (id.empty()) return;
    state->container = NativePlugin<TagsPlugin>::find("ZBNTagsManager");
    state->isOpen = state->container && state->container->init(id);
}

void stop() { state.reset(); }

bool hasLoaded() { return state->isOpen; }

std::optional<Json> getTable(std::string_view key) {
    if (const auto known = state->tables.find(key); known != state->tables.end()) return known->second;
    auto table = state->container ? parseJson(state->container->getTable(key)) : std::nullopt;
    if (!table || !table->is_structured()) return {};
    return state->tables.emplace(key, *std::move(table)).first->second;
}

std::optional<std::string> getString(std::string_view key) {
    return state->container ? state->container->getString(key) : std::nullopt;
}
std::optional<double> getNumber(std::string_view key) {
    return state->container ? state->container->getNumber(key) : std::nullopt;
}
std::optional<bool> getBoolean(std::string_view key) {
    return state->container ? state->container->getBoolean(key) : std::nullopt;
}

void pushString(std::string_view key, std::string_view value) {
    if (state->container) state->container->pushString(key, value);
}
void pushNumber(std::string_view key, double value) {
    if (state->container) state->container->pushNumber(key, value);
}
void pushBoolean(std::string_view key, bool value) {
    if (state->container) state->container->pushBoolean(key, value);
}

std::optional<Json> getOfSameType(std::string_view key, const Json& model) {
    if (model.is_string()) return toJson(getString(key));
    if (model.is_number()) return toJson(getNumber(key));
    if (model.is_boolean()) return toJson(getBoolean(key));
    return getTable(key);
}

}  // namespace ZBGTM
