#include "platform/Json.h"

#include <algorithm>

template class nlohmann::basic_json<>;

namespace {

constexpr int kDeepest = 200;  // levels of nesting; many more would overflow the stack

int depthOf(std::string_view text) {
    int depth = 0;
    int deepest = 0;
    bool isInText = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char letter = text[i];
        if (isInText && letter == '\\') {
            ++i;
        } else if (letter == '"') {
            isInText = !isInText;
        } else if (!isInText && (letter == '[' || letter == '{')) {
            deepest = std::max(deepest, ++depth);
        } else if (!isInText && (letter == ']' || letter == '}')) {
            --depth;
        }
    }
    return deepest;
}

}  // namespace

std::optional<Json> parseJson(std::string_view text) {
    if (depthOf(text) > kDeepest) return std::nullopt;
    Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded()) return std::nullopt;
    return json;
}

const Json& fieldIn(const Json& record, std::string_view name) {
    static const Json kNone;
    const auto found = record.is_object() ? record.find(name) : record.end();
    return found == record.end() ? kNone : *found;
}

const Json& listIn(const Json& record, std::string_view name) {
    static const Json kNone = Json::array();
    const Json& value = fieldIn(record, name);
    return value.is_array() ? value : kNone;
}

std::string textIn(const Json& record, std::string_view name) {
    const Json& value = fieldIn(record, name);
    return value.is_string() ? value.get<std::string>() : "";
}

std::string toText(const Json& json, int indent) {
    return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}
