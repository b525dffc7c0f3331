// A function that somebody has given to be called later: what a program keeps in place of `std::function`.
//
//     struct Params {
//         Callback<void(int button)> onClose;  // given as a lambda, or left out
//     };
//     params.onClose(2);  // nothing happens when it was left out
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/Errors.h"

template <class Signature>
class Callback;

// It may destroy or replace whatever holds it while it runs. What it throws is reported, and its caller goes
// on; only where an answer is asked for, there is none to go on with, and the error reaches the caller.
template <class Answer, class... Args>
class Callback<Answer(Args...)> {
    using Function = std::function<Answer(Args...)>;

public:
    Callback() = default;
    template <class Action>
    requires(!std::is_same_v<Action, Callback> && std::is_constructible_v<Function, Action>)
        Callback(Action action) {
        if (Function function = std::move(action))
            function_ = std::make_shared<const Function>(std::move(function));
    }

    Answer operator()(Args... args) const {
        if constexpr (std::is_void_v<Answer>)
            during({}, std::forward<Args>(args)...);
        else
            return orThrow(std::forward<Args>(args)...);
    }

    // What it throws is reported together with `what`, which says what was going on.
    void during(std::string_view what, Args... args) const requires std::is_void_v<Answer> {
        if (function_) Errors::protect(what, [&] { orThrow(std::forward<Args>(args)...); });
    }

    // For a caller who has to know when it fails.
    Answer orThrow(Args... args) const {
        const auto running = function_;
        if (!running) throw std::bad_function_call();
        return (*running)(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return function_ != nullptr; }

private:
    std::shared_ptr<const Function> function_;
};
