#include "zblibrary/device/ZBInterAppCommunication.h"

#include <fmt/core.h>

#include <utility>

#include "platform/DeepLinks.h"
#include "platform/Frame.h"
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

// What lies between the ";" of the address and its "?" or "#".
std::string_view parametersOf(std::string_view address) {
    address = address.substr(0, address.find_first_of("?#"));
    const size_t start = address.find(';');
    return start == std::string_view::npos ? std::string_view() : address.substr(start + 1);
}

void open(const std::string& address) {
    const auto params = parseJson(urlDecode(parametersOf(address)));
    state->params = params.value_or(Json::object());
    // The address may have started the program: its first scene, which comes at the end of a frame, hears it.
    Frame::atEnd([told = params.value_or(Json())] {
        Frame::atEnd([told] { ZBNotification::announce(kApplicationOpenedFromURL, told); });
    });
}

}  // namespace

void start(std::string host) {
    state.emplace().host = std::move(host);
    state->opened = DeepLinks::on(open);
}
void stop() { state.reset(); }

const Json& params() { return state->params; }

std::string buildURL(std::string_view scheme, const Json& params) {
    return fmt::format("{}://{}/json;{}", scheme, state->host, urlEncode(toText(params)));
}

}  // namespace ZBInterAppCommunication
