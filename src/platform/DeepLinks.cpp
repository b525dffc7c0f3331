#include "platform/DeepLinks.h"

#include <utility>

namespace DeepLinks {

namespace {
Listeners<std::string> listeners;
std::string waiting;
}  // namespace

Subscription on(Callback<void(const std::string& address)> listener) {
    if (!waiting.empty()) listener(std::exchange(waiting, {}));
    return listeners.add(std::move(listener));
}

void notify(const std::string& url) {
    if (listeners.isEmpty()) waiting = url;
    listeners.emit(url);
}

}  // namespace DeepLinks
