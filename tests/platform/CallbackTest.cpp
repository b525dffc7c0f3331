#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

#include "platform/Callback.h"
#include "platform/Listeners.h"

TEST(Callback, MayDestroyItsOwner) {
    struct Owner {
        Callback<void()> onEnd;
    };
    auto owner = std::make_unique<Owner>();
    std::string received;
    owner->onEnd = [&owner, &received, name = std::string("a string that the function has captured")] {
        owner.reset();
        received = name;
    };
    owner->onEnd();
    EXPECT_EQ(received, "a string that the function has captured");
}

TEST(Callback, ReportsExceptionsOfVoidFunctionsAndThrowsOthers) {
    std::string reported;
    const auto listening = Errors::onUnhandled([&](const std::string& message) { reported = message; });
    const Callback<void()> fails = [] { throw std::runtime_error("no map"); };
    fails();
    EXPECT_EQ(reported, "no map");
    fails.callWithContext("opening the door");
    EXPECT_EQ(reported, "opening the door: no map");

    const Callback<int()> returnsInt = []() -> int { throw std::runtime_error("no answer"); };
    EXPECT_THROW(returnsInt(), std::runtime_error);
}

TEST(Callback, KeepsTheStateOfAMutableLambda) {
    int last = 0;
    const Callback<void()> counts = [&last, count = 0]() mutable { last = ++count; };
    counts();
    counts();
    EXPECT_EQ(last, 2);
}

TEST(Callback, IsEmptyWithoutAFunction) {
    void (*noFunction)(int) = nullptr;
    EXPECT_FALSE(Callback<void(int)>());
    EXPECT_FALSE(Callback<void(int)>(noFunction));
    EXPECT_FALSE(Callback<void(int)>(std::function<void(int)>()));
    Callback<void(int)>()(1);  // does nothing
}
