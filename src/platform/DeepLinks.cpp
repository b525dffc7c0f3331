#include "platform/DeepLinks.h"

#include <utility>

namespace DeepLinks {

namespace {
Listeners<std::string> listeners;
std::string pendingUrl;
}  // namespace

Subscription on(Callback<void(const std::string& url)> listener) {
    if (!pendingUrl.empty()) listener(std::exchange(pendingUrl, {}));
    return listeners.add(std::move(listener));
}

void notify(const std::string& url) {
    if (listeners.isEmpty()) pendingUrl = url;
    listeners.emit(url);
}

}  // namespace DeepLinks
