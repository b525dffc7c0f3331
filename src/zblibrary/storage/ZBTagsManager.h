// Values that can be changed on the web, without a new build. Each has a default in the resources.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Json.h"

namespace ZBTagsManager {

// Returns the value published on the web, or nullopt. `model` is the default value; it shows the needed type.
using Container = Callback<std::optional<Json>(std::string_view key, const Json& model)>;

// Reads the default values from the files. Later files override single values of earlier ones. `container`
// returns the published values. Without it, only the defaults are used.
void start(const std::vector<std::string>& fileList, Container container = {});
void stop();

// These functions return the published value, or the default if no value or only an empty text is published.
// If the value, or a field of a table, has another type than its default, the error is reported and the
// default is used. Fields of nested tables aren't checked, so check them before you use them. If the key has
// no default of the requested type, std::logic_error is thrown.
Json getTable(std::string_view key);
Json getDefaultTable(std::string_view key);  // always the default, even if there is another table on the web
std::string getString(std::string_view key);
double getNumber(std::string_view key);
bool getBoolean(std::string_view key);

}  // namespace ZBTagsManager
