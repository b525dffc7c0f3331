// A function that is stored and called later. Use it instead of `std::function`.
//
//     struct Params {
//         Callback<void(int button)> onClose;  // a lambda; optional
//     };
//     params.onClose(2);  // does nothing if `onClose` isn't set
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/Errors.h"

template <class Signature>
class Callback;

// Like std::function, but the stored function may destroy the object that contains the callback. If a void
// function throws, the exception is reported (see Errors.h), and the caller continues. If a function with a
// result throws, the caller receives the exception.
template <class Result, class... Args>
class Callback<Result(Args...)> {
    using Function = std::function<Result(Args...)>;

public:
    Callback() = default;
    template <class Action>
    requires(!std::is_same_v<Action, Callback> && std::is_constructible_v<Function, Action>)
        Callback(Action action) {
        if (Function function = std::move(action))
            function_ = std::make_shared<const Function>(std::move(function));
    }

    Result operator()(Args... args) const {
        if constexpr (std::is_void_v<Result>)
            callWithContext({}, std::forward<Args>(args)...);
        else
            return callOrThrow(std::forward<Args>(args)...);
    }

    // Like a normal call, but error messages start with `what`: "opening the door: no map".
    void callWithContext(std::string_view what, Args... args) const requires std::is_void_v<Result> {
        if (function_) Errors::protect(what, [&] { callOrThrow(std::forward<Args>(args)...); });
    }

    // Calls the function, but never catches its exceptions. Throws std::bad_function_call if no function is
    // set.
    Result callOrThrow(Args... args) const {
        const auto running = function_;
        if (!running) throw std::bad_function_call();
        return (*running)(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return function_ != nullptr; }

private:
    std::shared_ptr<const Function> function_;
};
