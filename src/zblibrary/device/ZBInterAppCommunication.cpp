#include "zblibrary/device/ZBInterAppCommunication.h"

#include <fmt/core.h>

#include <charconv>
#include <utility>

#include "platform/Opening.h"
#include "platform/Web.h"
#include "zblibrary/core/Service.h"

namespace ZBInterAppCommunication {

namespace {

struct State {
    std::string host;
    Json params = Json::object();
    Subscription opened;
};
Service<State> state{"ZBInterAppCommunication"};

std::string unescape(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = 0;
        const char* code = text.data() + i + 1;
        if (text[i] == '%' && i + 2 < text.size() &&
            std::from_chars(code, code + 2, byte, 16).ptr == code + 2) {
            plain += static_cast<char>(byte);
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// What lies between the ";" of the address and its "?" or "#".
std::string_view parametersOf(std::string_view address) {
    address = address.substr(0, address.find_first_of("?#"));
    const size_t start = address.find(';');
    return start == std::string_view::npos ? std::string_view() : address.substr(start + 1);
}

void open(const std::string& address) {
    const auto params = parseJson(unescape(parametersOf(address)));
    state->params = params.value_or(Json::object());
    ZBNotification::notify(kApplicationOpenedFromURL, params.value_or(Json()));
}

}  // namespace

void start(std::string host) {
    state.emplace().host = std::move(host);
    state->opened = Opening::on(open);
}
void stop() { state.reset(); }

const Json& params() { return state->params; }

std::string buildURL(std::string_view scheme, const Json& params) {
    return fmt::format("{}://{}/json;{}", scheme, state->host, escapeForAddress(toText(params)));
}

}  // namespace ZBInterAppCommunication
