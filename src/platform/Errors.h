// What escapes a callback is reported and the program plays on: a player never loses a dig to an exception.
#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "platform/Listeners.h"

namespace Errors {

// One line on the console and in the journal, the first time that there is this to say: what fails in every
// frame, or a hundred times on one screen, must not drown the rest.
void warn(std::string_view message);

// Warns, and tells the listeners of `onUnhandled` every time.
void report(std::string_view message);

Subscription onUnhandled(std::function<void(const std::string&)> listener);

// Runs `action`; returns false when it threw, after reporting what it threw.
template <class Action>
bool protect(Action&& action) {
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        report(error.what());
    } catch (...) {
        report("unknown error");
    }
    return false;
}

}  // namespace Errors
