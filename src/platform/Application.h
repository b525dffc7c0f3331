// What the device tells the program as a whole.
#pragma once

#include <functional>
#include <string>

#include "platform/Listeners.h"

namespace Application {

enum class Event {
    kStart,    // everything has started, the first frame comes next
    kSuspend,  // out of sight; the program may never be woken again, so whatever matters is saved now
    kResume,
    kExit,
};

Subscription on(Event event, std::function<void()> listener);
void post(Event event);

struct Key {
    std::string name;  // "back", or the character of a keyboard
    bool isPressed;    // false when it was released
};

// Whoever answers the keys; what he leaves unhandled goes to the device.
void setKeyHandler(std::function<bool(const Key&)> handler);
bool handle(const Key& key);

// Asks the program to end after the current frame.
void quit();
bool isQuitting();

}  // namespace Application
