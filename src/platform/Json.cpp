#include "platform/Json.h"

#include <algorithm>

template class nlohmann::basic_json<>;

namespace {

constexpr int kMaxDepth = 200;  // levels of nested arrays and objects; many more would overflow the stack

int depthOf(std::string_view text) {
    int depth = 0;
    int maxDepth = 0;
    bool isInString = false;
    for (size_t i = 0; i < text.size(); ++i) {
        const char character = text[i];
        if (isInString && character == '\\') {
            ++i;
        } else if (character == '"') {
            isInString = !isInString;
        } else if (!isInString && (character == '[' || character == '{')) {
            maxDepth = std::max(maxDepth, ++depth);
        } else if (!isInString && (character == ']' || character == '}')) {
            --depth;
        }
    }
    return maxDepth;
}

}  // namespace

std::optional<Json> parseJson(std::string_view text) {
    if (depthOf(text) > kMaxDepth) return std::nullopt;
    Json json = Json::parse(text, nullptr, false);
    if (json.is_discarded()) return std::nullopt;
    return json;
}

const Json& fieldIn(const Json& object, std::string_view name) {
    static const Json kNone;
    const auto found = object.is_object() ? object.find(name) : object.end();
    return found == object.end() ? kNone : *found;
}

const Json& listIn(const Json& object, std::string_view name) {
    static const Json kNone = Json::array();
    const Json& value = fieldIn(object, name);
    return value.is_array() ? value : kNone;
}

std::string textIn(const Json& object, std::string_view name) {
    const Json& value = fieldIn(object, name);
    return value.is_string() ? value.get<std::string>() : "";
}

std::string toText(const Json& json, int indent) {
    return json.dump(indent, ' ', false, Json::error_handler_t::replace);
}
