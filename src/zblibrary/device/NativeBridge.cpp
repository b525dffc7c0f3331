#include "zblibrary/device/NativeBridge.h"

#include <map>
#include <memory>
#include <vector>

#include "platform/Errors.h"
#include "platform/Sweep.h"

namespace NativeBridge {

namespace {

struct Handler {
    bool isRegistered;
    Callback<Json(const Json&)> call;
};
// By event name, oldest handler first. `ask` calls only the newest one. If it is removed, the previous
// handler replaces it.
std::map<std::string, std::vector<std::shared_ptr<Handler>>, std::less<>> handlers;
std::map<std::string, Listeners<const Json&>, std::less<>> listeners;

}  // namespace

Json ask(std::string_view event, const Json& fields) {
    Json answer;
    const auto found = handlers.find(event);
    if (found == handlers.end()) return answer;
    sweep(found->second, [](const auto& handler) { return !handler->isRegistered; });
    if (found->second.empty()) return answer;
    const auto latest = found->second.back();
    Errors::protect([&] { answer = latest->call(fields); });
    return answer;
}

Subscription on(std::string_view event, Callback<void(const Json& fields)> listener) {
    return listeners[std::string(event)].add(std::move(listener));
}

Subscription registerHandler(std::string_view event, Callback<Json(const Json& fields)> listener) {
    const auto& handler = handlers[std::string(event)].emplace_back(
        std::make_shared<Handler>(Handler{true, std::move(listener)}));
    return Subscription(std::shared_ptr<bool>(handler, &handler->isRegistered));
}

void emit(std::string_view event, const Json& fields) {
    if (const auto found = listeners.find(event); found != listeners.end()) found->second.emit(fields);
}

}  // namespace NativeBridge
