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
    Subscription deepLinkSubscription;
};
Service<State> state{"ZBInterAppCommunication"};

// Returns the text after the first ";", up to a "?" or "#": PARAMETERS in "game://host/json;PARAMETERS".
std::string_view parametersOf(std::string_view url) {
    url = url.substr(0, url.find_first_of("?#"));
    const size_t start = url.find(';');
    return start == std::string_view::npos ? std::string_view() : url.substr(start + 1);
}

void handleDeepLink(const std::string& url) {
    const auto params = parseJson(urlDecode(parametersOf(url)));
    state->params = params.value_or(Json::object());
    // If the URL has started the program, the first scene is created by another `atEnd` action in this frame.
    // The nested `atEnd` sends the notification after that action, so that the scene can receive it.
    Frame::atEnd([payload = params.value_or(Json())] {
        Frame::atEnd([payload] { ZBNotification::announce(kApplicationOpenedFromURL, payload); });
    });
}

}  // namespace

void start(std::string host) {
    state.emplace().host = std::move(host);
    state->deepLinkSubscription = DeepLinks::on(handleDeepLink);
}
void stop() { state.reset(); }

const Json& params() { return state->params; }

std::string buildURL(std::string_view scheme, const Json& params) {
    return fmt::format("{}://{}/json;{}", scheme, state->host, urlEncode(toText(params)));
}

}  // namespace ZBInterAppCommunication
