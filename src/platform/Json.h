// JSON at the edge of the program; inside it, records have types.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>
#include <string_view>

using Json = nlohmann::json;

// Nothing when the text is no JSON.
inline std::optional<Json> parseJson(std::string_view text) {
    Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded()) return std::nullopt;
    return json;
}

// Text that is no valid UTF-8 is written with replacement characters instead of throwing.
inline std::string toText(const Json& json, int indent = -1) {
    return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}
