#include "zblibrary/stores/ZBTagsManager.h"

#include <fmt/core.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace ZBTagsManager {

namespace {

Json defaults;
Container published;

std::string_view typeOf(const Json& value) {
    return value.is_structured() ? "table" : value.is_null() ? "nil" : value.type_name();
}

// Of the same type all the way down; a list has as many values as its default.
bool isMadeLike(const Json& value, const Json& model) {
    if (typeOf(value) != typeOf(model) || value.is_array() != model.is_array()) return false;
    if (model.is_array())
        return std::equal(value.begin(), value.end(), model.begin(), model.end(), isMadeLike);
    if (!model.is_object()) return true;
    return std::ranges::all_of(model.items(), [&](const auto& field) {
        return value.contains(field.key()) && isMadeLike(value[field.key()], field.value());
    });
}

const Json& defaultFor(std::string_view key, std::string_view type) {
    static const Json kNone;
    const auto found = defaults.find(key);
    const Json& value = found == defaults.end() ? kNone : *found;
    if (typeOf(value) != type)
        throw std::logic_error(
            fmt::format("Default value with wrong type. Expected '{}', got '{}'", type, typeOf(value)));
    return value;
}

// The published value where it can be trusted to be used like the default.
Json checked(std::string_view name, const Json& value, const Json& model) {
    if (isMadeLike(value, model)) return value;
    Errors::report(fmt::format("ZBTagsManager: Wrong table in GTM table for '{}'. Expected '{}' got '{}'",
                               name, typeOf(model), typeOf(value)));
    return model;
}

template <class T>
T get(std::string_view key, std::string_view type) {
    const Json& model = defaultFor(key, type);
    const auto value = published ? published(key, model) : std::nullopt;
    return (value ? checked(key, *value, model) : model).template get<T>();
}

}  // namespace

void start(const std::vector<std::string>& fileList, Container container) {
    defaults = Json::object();
    published = std::move(container);
    for (const std::string& file : fileList)
        if (const auto table = ZBTableToFile::read(file, Files::Folder::kResources);
            table && table->is_object())
            defaults.update(*table, true);
}

void stop() {
    defaults = nullptr;
    published = nullptr;
}

Json getTable(std::string_view key) {
    const Json& model = defaultFor(key, "table");
    auto table = published ? published(key, model) : std::nullopt;
    if (!table || table->is_array() != model.is_array()) return model;
    if (model.is_array()) return checked(key, *table, model);
    for (const auto& [name, value] : model.items()) (*table)[name] = checked(name, (*table)[name], value);
    return *table;
}

std::string getString(std::string_view key) {
    const auto text = get<std::string>(key, "string");
    return text.empty() ? defaultFor(key, "string").get<std::string>() : text;
}

double getNumber(std::string_view key) { return get<double>(key, "number"); }
bool getBoolean(std::string_view key) { return get<bool>(key, "boolean"); }

}  // namespace ZBTagsManager
