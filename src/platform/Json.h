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

// These functions read a field of JSON from a file or the network, so the field may be missing or have the
// wrong type. `object` must outlive the returned references.
const Json& fieldIn(const Json& object, std::string_view name);  // null if the field is missing
const Json& listIn(const Json& object, std::string_view name);   // an empty array if the field isn't an array
std::string textIn(const Json& object, std::string_view name);  // an empty string if the field isn't a string

// Converts JSON to text. Replaces invalid UTF-8 with U+FFFD, because Json::dump would throw.
std::string toText(const Json& json, int indent = -1);
