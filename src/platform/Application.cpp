#include "platform/Application.h"

#include <array>
#include <utility>

#include "platform/Errors.h"

namespace Application {

namespace {
std::array<Listeners<>, 4> listeners;
std::function<bool(const Key&)> keyHandler;
bool quitting = false;
}  // namespace

Subscription on(Event event, std::function<void()> listener) {
    return listeners[static_cast<size_t>(event)].add(std::move(listener));
}

void post(Event event) {
    listeners[static_cast<size_t>(event)].tell([](auto&& call) { Errors::protect(call); });
}

void setKeyHandler(std::function<bool(const Key&)> handler) { keyHandler = std::move(handler); }

bool handle(const Key& key) {
    bool handled = false;
    if (keyHandler) Errors::protect([&] { handled = keyHandler(key); });
    return handled;
}

void quit() { quitting = true; }
bool isQuitting() { return quitting; }

}  // namespace Application
