#include "zblibrary/storage/ZBTagsManager.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBTagsManager {

namespace {

struct State {
    Json defaults = Json::object();
    Container published{};
};
Service<State> state{"ZBTagsManager"};

std::string_view typeOf(const Json& value) {
    return value.is_structured() ? "table" : value.is_null() ? "nil" : value.type_name();
}

const Json& defaultFor(std::string_view key, std::string_view type) {
    static const Json kNone;
    const auto found = state->defaults.find(key);
    const Json& value = found == state->defaults.end() ? kNone : *found;
    if (typeOf(value) != type)
        throw std::logic_error(fmt::format("{}: Default value with wrong type. Expected '{}', got '{}'", key,
                                           type, typeOf(value)));
    return value;
}

Json checked(std::string_view name, const Json& value, const Json& model) {
    // Arrays and objects both count as tables, so compare their exact types.
    const bool areTables = value.is_structured() && model.is_structured();
    const std::string_view expected = areTables ? model.type_name() : typeOf(model);
    const std::string_view got = areTables ? value.type_name() : typeOf(value);
    if (model.is_null() || got == expected) return value;
    Errors::report(fmt::format("ZBTagsManager: Wrong table in GTM table for '{}'. Expected '{}' got '{}'",
                               name, expected, got));
    return model;
}

std::optional<Json> publishedFor(std::string_view key, const Json& model) {
    return state->published ? state->published(key, model) : std::nullopt;
}

template <class T>
T get(std::string_view key, std::string_view type) {
    const Json& model = defaultFor(key, type);
    const auto value = publishedFor(key, model);
    return (value ? checked(key, *value, model) : model).template get<T>();
}

}  // namespace

void start(const std::vector<std::string>& fileList, Container container) {
    state.emplace().published = std::move(container);
    for (const std::string& file : fileList)
        if (const auto table = ZBTableToFile::read(file, Files::Folder::kResources);
            table && table->is_object())
            state->defaults.merge_patch(*table);
}

void stop() { state.reset(); }

Json getTable(std::string_view key) {
    Json table = get<Json>(key, "table");
    const Json& model = defaultFor(key, "table");
    if (model.is_object())
        for (const auto& [name, value] : model.items()) table[name] = checked(name, table[name], value);
    else
        for (size_t i = 0; i < model.size(); ++i)
            table[i] = checked(fmt::to_string(i + 1), table[i], model[i]);
    return table;
}

Json getDefaultTable(std::string_view key) { return defaultFor(key, "table"); }

std::string getString(std::string_view key) {
    const auto text = get<std::string>(key, "string");
    return text.empty() ? defaultFor(key, "string").get<std::string>() : text;
}

double getNumber(std::string_view key) { return get<double>(key, "number"); }
bool getBoolean(std::string_view key) { return get<bool>(key, "boolean"); }

}  // namespace ZBTagsManager
