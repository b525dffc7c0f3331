// What escapes a callback is reported and the program plays on: a player never loses a dig to an exception.
#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <utility>

class Subscription;
template <class Signature>
class Callback;

namespace Errors {

// One line on the console and in the journal, the first time that there is this to say: what fails in every
// frame, or a hundred times on one screen, must not drown the rest.
void warn(std::string_view message);

// Warns, and tells the listeners of `onUnhandled` every time.
void report(std::string_view message);

Subscription onUnhandled(Callback<void(const std::string& message)> listener);

// Runs `action`; returns false when it threw, after reporting what it threw. `what` says what was going on,
// for errors that don't: "making the scene: map::at".
template <class Action>
bool protect(std::string_view what, Action&& action) {
    const auto tell = [&](std::string_view error) {
        report(what.empty() ? std::string(error) : std::string(what).append(": ").append(error));
    };
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        tell(error.what());
    } catch (...) {
        tell("unknown error");
    }
    return false;
}

template <class Action>
bool protect(Action&& action) {
    return protect({}, std::forward<Action>(action));
}

}  // namespace Errors
