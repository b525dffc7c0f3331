// Remote values, which can be changed without a new build. Each has a default in the resources.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Json.h"

namespace ZBTagsManager {

// Returns the published value for a key, or nullopt. `model` is the default, which has the expected type.
using Container = Callback<std::optional<Json>(std::string_view key, const Json& model)>;

// Reads the defaults. Later files override earlier ones, key by key. Without a container, all values are
// defaults.
void start(const std::vector<std::string>& fileList, Container container = {});
void stop();

// These functions return the published value, or the default if there is none. If the value, or a field of a
// table, has another type than its default, the error is reported and the default is used. Fields of nested
// tables aren't checked, so check them before you use them. If the key has no default of the requested type,
// std::logic_error is thrown.
Json getTable(std::string_view key);
Json getDefaultTable(std::string_view key);  // for callers that can't use the published table
std::string getString(std::string_view key);
double getNumber(std::string_view key);
bool getBoolean(std::string_view key);

}  // namespace ZBTagsManager
