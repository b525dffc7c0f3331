// JSON at the edge of the program; inside it, records have types.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

using Json = nlohmann::json;
extern template class nlohmann::basic_json<>;  // compiled once, in Json.cpp, and not wherever it is used

// Nothing when the text is no JSON, or nested deeper than anything that a program writes.
std::optional<Json> parseJson(std::string_view text);

// Of what others have written, who may leave out anything: a field's value, null without one; its list or
// text, empty without one. The first two must not outlive the record.
const Json& fieldIn(const Json& record, std::string_view name);
const Json& listIn(const Json& record, std::string_view name);
std::string textIn(const Json& record, std::string_view name);

// Text that is no valid UTF-8 is written with replacement characters instead of throwing.
std::string toText(const Json& json, int indent = -1);
