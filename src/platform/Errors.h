// Catches and reports exceptions of callbacks. Then the game continues, so that the player doesn't lose
// progress.
#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <utility>

class Subscription;
template <class Signature>
class Callback;

namespace Errors {

// Prints a message on the console, and adds it to the event log for scripts (Journal.h). Ignores repeated
// messages: an error in every frame would hide all others.
void warn(std::string_view message);

// Like `warn`, but also notifies the `onUnhandled` listeners, even of repeated messages.
void report(std::string_view message);

Subscription onUnhandled(Callback<void(const std::string& message)> listener);

// Runs `action`. If it throws, reports the exception and returns false. `what` is put in front of the
// message: "creating the scene: map::at".
template <class Action>
bool protect(std::string_view what, Action&& action) {
    const auto reportError = [&](std::string_view error) {
        report(what.empty() ? std::string(error) : std::string(what).append(": ").append(error));
    };
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        reportError(error.what());
    } catch (...) {
        reportError("unknown error");
    }
    return false;
}

template <class Action>
bool protect(Action&& action) {
    return protect({}, std::forward<Action>(action));
}

}  // namespace Errors
