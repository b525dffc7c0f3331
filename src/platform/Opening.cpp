#include "platform/Opening.h"

#include <utility>

namespace Opening {

namespace {
Listeners<std::string> listeners;
std::string waiting;
}  // namespace

Subscription on(Callback<void(const std::string& address)> listener) {
    if (!waiting.empty()) listener(std::exchange(waiting, {}));
    return listeners.add(std::move(listener));
}

void tell(const std::string& address) {
    if (listeners.isEmpty()) waiting = address;
    listeners.tell(address);
}

}  // namespace Opening
