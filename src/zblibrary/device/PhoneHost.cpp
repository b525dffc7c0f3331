#include "zblibrary/device/PhoneHost.h"

#include <map>

#include "platform/Errors.h"

namespace PhoneHost {

namespace {

std::map<std::string, Listeners<Json&, const Json&>, std::less<>> hosts;  // who answers
std::map<std::string, Listeners<const Json&>, std::less<>> listeners;

}  // namespace

Json ask(std::string_view event, const Json& fields) {
    Json answer;
    if (const auto host = hosts.find(event); host != hosts.end())
        host->second.tell([](auto&& call) { Errors::protect(call); }, answer, fields);
    return answer;
}

Subscription on(std::string_view event, std::function<void(const Json& fields)> listener) {
    return listeners[std::string(event)].add(std::move(listener));
}

Subscription answer(std::string_view event, std::function<Json(const Json& fields)> listener) {
    return hosts[std::string(event)].add(
        [listener = std::move(listener)](Json& answer, const Json& fields) { answer = listener(fields); });
}

void tell(std::string_view event, const Json& fields) {
    if (const auto found = listeners.find(event); found != listeners.end())
        found->second.tell([](auto&& call) { Errors::protect(call); }, fields);
}

}  // namespace PhoneHost
