#include "zblibrary/device/NativeBridge.h"

#include <map>
#include <memory>
#include <vector>

#include "platform/Errors.h"
#include "platform/Sweep.h"

namespace NativeBridge {

namespace {

struct Host {
    bool isThere;
    Callback<Json(const Json&)> answer;
};
std::map<std::string, std::vector<std::shared_ptr<Host>>, std::less<>> hosts;  // the latest last
std::map<std::string, Listeners<const Json&>, std::less<>> listeners;

}  // namespace

Json ask(std::string_view event, const Json& fields) {
    Json answer;
    const auto found = hosts.find(event);
    if (found == hosts.end()) return answer;
    sweep(found->second, [](const auto& host) { return !host->isThere; });
    if (found->second.empty()) return answer;
    const auto latest = found->second.back();
    Errors::protect([&] { answer = latest->answer(fields); });
    return answer;
}

Subscription on(std::string_view event, Callback<void(const Json& fields)> listener) {
    return listeners[std::string(event)].add(std::move(listener));
}

Subscription registerHandler(std::string_view event, Callback<Json(const Json& fields)> listener) {
    const auto& host =
        hosts[std::string(event)].emplace_back(std::make_shared<Host>(Host{true, std::move(listener)}));
    return Subscription(std::shared_ptr<bool>(host, &host->isThere));
}

void emit(std::string_view event, const Json& fields) {
    if (const auto found = listeners.find(event); found != listeners.end()) found->second.emit(fields);
}

}  // namespace NativeBridge
