#include "platform/Errors.h"

#include <set>
#include <utility>

#include "platform/Callback.h"
#include "platform/Journal.h"
#include "platform/Listeners.h"

namespace Errors {

namespace {
Listeners<std::string> listeners;
}

void warn(std::string_view message) {
    // Never destroyed, because destructors of static objects may still call `warn`.
    static auto& printedMessages = *new std::set<std::string, std::less<>>;
    if (printedMessages.emplace(message).second) Journal::print(message);
}

void report(std::string_view message) {
    warn(message);
    static bool isNotifying = false;  // prevents endless recursion if a listener throws
    if (std::exchange(isNotifying, true)) return;
    listeners.emit(std::string(message));
    isNotifying = false;
}

Subscription onUnhandled(Callback<void(const std::string&)> listener) {
    return listeners.add(std::move(listener));
}

}  // namespace Errors
