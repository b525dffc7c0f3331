#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "zblibrary/core/ZBNotification.h"

namespace {

const Notification<int> kDug{"Dug"};
const Notification<double> kClock{"Clock"};
const Notification<int, std::string> kFound{"Found"};
const Question<bool, int> kMayDig{"MayDig"};

TEST(ZBNotification, CallsListenersInOrderAndSkipsCancelledOnes) {
    std::vector<std::string> received;
    Subscription second, late;
    const Subscription first = ZBNotification::listen(kDug, [&](int depth) {
        received.push_back("first " + std::to_string(depth));
        second.cancel();
        late = ZBNotification::listen(kDug, [&](int) { received.push_back("late"); });
    });
    second = ZBNotification::listen(kDug, [&](int) { received.push_back("second"); });
    const Subscription third = ZBNotification::listen(kDug, [&](int) { received.push_back("third"); });

    ZBNotification::notify(kDug, 1);
    EXPECT_EQ(received, (std::vector<std::string>{"first 1", "third"}));
    received.clear();
    ZBNotification::notify(kDug, 2);
    // `late` is never called: `first` always replaces it before its turn, and a new listener only gets later
    // notifications.
    EXPECT_EQ(received, (std::vector<std::string>{"first 2", "third"}));
}

TEST(ZBNotification, DeliversNestedNotificationsFirst) {
    std::vector<int> received;
    const Subscription first = ZBNotification::listen(kDug, [](int depth) {
        if (depth > 0) ZBNotification::notify(kDug, depth - 1);
    });
    const Subscription second = ZBNotification::listen(kDug, [&](int depth) { received.push_back(depth); });
    ZBNotification::notify(kDug, 2);
    EXPECT_EQ(received, (std::vector{0, 1, 2}));
}

TEST(ZBNotification, AnnouncesDespiteExceptionsUntilTheSenderIsDestroyed) {
    struct Sender : Referable {};
    auto sender = std::make_unique<Sender>();
    std::vector<int> received;
    const Subscription fails = ZBNotification::listen(kDug, [](int) { throw std::runtime_error("a lamp"); });
    const Subscription ends = ZBNotification::listen(kDug, [&](int depth) {
        if (depth == 9) sender.reset();
    });
    const Subscription last = ZBNotification::listen(kDug, [&](int depth) { received.push_back(depth); });
    ZBNotification::announce(kDug, 1);
    ZBNotification::announce(*sender, kDug, 2);
    ZBNotification::announce(*sender, kDug, 9);
    EXPECT_EQ(received, (std::vector{1, 2}));
}

TEST(ZBNotification, FiltersByPhases) {
    std::vector<double> all, forge, pick;
    const auto into = [](auto& received) { return [&received](double time) { received.push_back(time); }; };
    const Subscription subscriptions[] = {ZBNotification::listen(kClock, into(all)),
                                          ZBNotification::listenFor(kClock, {"forge"}, into(forge)),
                                          ZBNotification::listenFor(kClock, {"forge", "pick"}, into(pick))};
    ZBNotification::notify(kClock, 1);
    ZBNotification::notifyFor(kClock, {"forge"}, 2);
    ZBNotification::notifyFor(kClock, {"forge", "pick"}, 3);
    ZBNotification::notifyFor(kClock, {"forge", "pick", "iron"}, 4);
    ZBNotification::notifyFor(kClock, {"garden", "forge"}, 5);
    EXPECT_EQ(all, (std::vector<double>{1, 2, 3, 4, 5}));
    EXPECT_EQ(forge, (std::vector<double>{2, 3, 4}));
    EXPECT_EQ(pick, (std::vector<double>{3, 4}));
}

TEST(ZBNotification, FiltersByKey) {
    int received = 0;
    Subscription subscription;
    subscription = ZBNotification::listenFor(kFound, "gem", [&](int count, auto&) {
        received += count;
        subscription.cancel();
    });
    ZBNotification::notify(kFound, 1, "coal");
    ZBNotification::notify(kFound, 2, "gem");
    ZBNotification::notify(kFound, 4, "gem");
    EXPECT_EQ(received, 2);
}

TEST(ZBNotification, CollectsAnswersInTheOrderOfTheCalls) {
    EXPECT_TRUE(ZBNotification::notify(kMayDig, 1).empty());
    const Subscription subscriptions[] = {
        ZBNotification::listen(kMayDig, [](int depth) { return depth < 5; }),
        ZBNotification::listen(kMayDig, [](int) {}), ZBNotification::listen(kMayDig, [](int depth) {
            return depth == 7 ? std::nullopt : std::optional(true);
        })};
    EXPECT_EQ(ZBNotification::notify(kMayDig, 6), (std::vector{false, true}));
    EXPECT_EQ(ZBNotification::notify(kMayDig, 7), std::vector{false});
}

TEST(ZBNotification, PropagatesExceptionsAndWorksAfterwards) {
    int received = 0;
    Subscription failing = ZBNotification::listen(kDug, [](int) { throw std::runtime_error("broken pick"); });
    const Subscription next = ZBNotification::listen(kDug, [&](int) { ++received; });
    EXPECT_THROW(ZBNotification::notify(kDug, 1), std::runtime_error);
    EXPECT_EQ(received, 0);
    failing.cancel();
    ZBNotification::notify(kDug, 1);
    EXPECT_EQ(received, 1);
}

TEST(ZBNotification, MayBeDestroyedByAListener) {
    struct Enemy {
        std::string name;
        Notification<std::string> died{"died"};
    };
    auto enemy = std::make_unique<Enemy>("mole");
    std::string received;
    const Subscription first = ZBNotification::listen(enemy->died, [&](auto& name) {
        enemy.reset();
        received += name;
    });
    const Subscription second = ZBNotification::listen(enemy->died, [&](auto&) { received += " twice"; });
    ZBNotification::notify(enemy->died, std::string("mole"));
    EXPECT_EQ(received, "mole") << "the second listener must be skipped";
}

}  // namespace
