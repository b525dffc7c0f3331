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

// The function may destroy the object that holds the callback. Exceptions of void functions are reported, and
// the caller continues. Exceptions of other functions reach the caller.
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
            return orThrow(std::forward<Args>(args)...);
    }

    // Like a normal call, but error messages start with `what`: "opening the door: no map".
    void callWithContext(std::string_view what, Args... args) const requires std::is_void_v<Result> {
        if (function_) Errors::protect(what, [&] { orThrow(std::forward<Args>(args)...); });
    }

    // Like a normal call, but all exceptions reach the caller: also std::bad_function_call if not set.
    Result orThrow(Args... args) const {
        const auto running = function_;
        if (!running) throw std::bad_function_call();
        return (*running)(std::forward<Args>(args)...);
    }

    explicit operator bool() const { return function_ != nullptr; }

private:
    std::shared_ptr<const Function> function_;
};
