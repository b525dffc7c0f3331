#include "zblibrary/analytics/ZBGTM.h"

#include <map>
#include <utility>

#include "zblibrary/device/NativePlugin.h"

namespace ZBGTM {

namespace {

TagsPlugin* container = nullptr;
bool isOpen = false;
std::map<std::string, Json, std::less<>> tables;  // that were read already

template <class T>
std::optional<Json> toJson(const std::optional<T>& value) {
    return value ? std::optional(Json(*value)) : std::nullopt;
}

}  // namespace

void start(const ZBStoreTexts& containerIds, ZBStore store) {
    const std::string id = store == ZBStore::kMicrosoft ? "" : containerIds.of(store);
    if (id.empty()) return;
    container = NativePlugin<TagsPlugin>::find("ZBNTagsManager");
    isOpen = container && container->init(id);
}

void stop() {
    container = nullptr;
    isOpen = false;
    tables.clear();
}

bool hasLoaded() { return isOpen; }

std::optional<Json> getTable(std::string_view key) {
    if (const auto known = tables.find(key); known != tables.end()) return known->second;
    auto table = container ? parseJson(container->getTable(key)) : std::nullopt;
    if (!table || !table->is_structured()) return {};
    return tables.emplace(key, *std::move(table)).first->second;
}

std::optional<std::string> getString(std::string_view key) {
    return container ? container->getString(key) : std::nullopt;
}
std::optional<double> getNumber(std::string_view key) {
    return container ? container->getNumber(key) : std::nullopt;
}
std::optional<bool> getBoolean(std::string_view key) {
    return container ? container->getBoolean(key) : std::nullopt;
}

void pushString(std::string_view key, std::string_view value) {
    if (container) container->pushString(key, value);
}
void pushNumber(std::string_view key, double value) {
    if (container) container->pushNumber(key, value);
}
void pushBoolean(std::string_view key, bool value) {
    if (container) container->pushBoolean(key, value);
}

std::optional<Json> getLike(std::string_view key, const Json& model) {
    if (model.is_string()) return toJson(getString(key));
    if (model.is_number()) return toJson(getNumber(key));
    if (model.is_boolean()) return toJson(getBoolean(key));
    return getTable(key);
}

}  // namespace ZBGTM
