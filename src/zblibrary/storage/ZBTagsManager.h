// Values that can be changed from afar without a new build, each with a safe default in the resources.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Callback.h"
#include "platform/Json.h"

namespace ZBTagsManager {

// Answers with the value that was published for a key, if any; `model` is the default that it should be like.
using Container = Callback<std::optional<Json>(std::string_view key, const Json& model)>;

// Later files override earlier ones, key by key. Without a container every value is the default.
void start(const std::vector<std::string>& fileList, Container container = {});
void stop();

// A value, or a field of a table, of another type than its default is reported and replaced by it. What lies
// deeper comes as it was published: check it before it is used. Asking for a key without a default of that
// type is a programming error.
Json getTable(std::string_view key);
Json getDefaultTable(std::string_view key);  // for whoever can't use what was published
std::string getString(std::string_view key);
double getNumber(std::string_view key);
bool getBoolean(std::string_view key);

}  // namespace ZBTagsManager
