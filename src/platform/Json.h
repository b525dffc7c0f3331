// JSON from files and the network. Convert it to typed structs as soon as it is read.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

using Json = nlohmann::json;
extern template class nlohmann::basic_json<>;  // compiled only once, in Json.cpp

// Returns nullopt if the text is invalid JSON or nested too deeply.
std::optional<Json> parseJson(std::string_view text);

// For JSON from other programs: a missing field, or one of another type, becomes null, an empty array or an
// empty string. `record` must outlive the returned references.
const Json& fieldIn(const Json& object, std::string_view name);
const Json& listIn(const Json& object, std::string_view name);
std::string textIn(const Json& object, std::string_view name);

// Replaces invalid UTF-8 with replacement characters instead of throwing.
std::string toText(const Json& json, int indent = -1);
