#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

#include "platform/Callback.h"
#include "platform/Listeners.h"

TEST(Callback, MayEndOrReplaceWhateverHoldsIt) {
    struct Owner {
        Callback<void()> onEnd;
    };
    auto owner = std::make_unique<Owner>();
    std::string heard;
    owner->onEnd = [&owner, &heard, name = std::string("a name that lies in the function itself")] {
        owner.reset();
        heard = name;
    };
    owner->onEnd();
    EXPECT_EQ(heard, "a name that lies in the function itself");
}

TEST(Callback, LetsItsCallerGoOnWhenItFails) {
    std::string reported;
    const auto listening = Errors::onUnhandled([&](const std::string& message) { reported = message; });
    const Callback<void()> fails = [] { throw std::runtime_error("no map"); };
    fails();
    EXPECT_EQ(reported, "no map");
    fails.callWithContext("opening the door");
    EXPECT_EQ(reported, "opening the door: no map");

    const Callback<int()> answers = []() -> int { throw std::runtime_error("no answer"); };
    EXPECT_THROW(answers(), std::runtime_error);
}

TEST(Callback, RemembersWhatItCounts) {
    int last = 0;
    const Callback<void()> counts = [&last, count = 0]() mutable { last = ++count; };
    counts();
    counts();
    EXPECT_EQ(last, 2);
}

TEST(Callback, IsEmptyWhenMadeFromNothing) {
    void (*nobody)(int) = nullptr;
    EXPECT_FALSE(Callback<void(int)>());
    EXPECT_FALSE(Callback<void(int)>(nobody));
    EXPECT_FALSE(Callback<void(int)>(std::function<void(int)>()));
    Callback<void(int)>()(1);  // nothing happens
}
