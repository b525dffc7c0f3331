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

TEST(ZBNotification, TellsInOrderAndSkipsWhoLeavesMeanwhile) {
    std::vector<std::string> heard;
    Subscription second, late;
    const Subscription first = ZBNotification::listen(kDug, [&](int depth) {
        heard.push_back("first " + std::to_string(depth));
        second.cancel();
        late = ZBNotification::listen(kDug, [&](int) { heard.push_back("late"); });
    });
    second = ZBNotification::listen(kDug, [&](int) { heard.push_back("second"); });
    const Subscription third = ZBNotification::listen(kDug, [&](int) { heard.push_back("third"); });

    ZBNotification::notify(kDug, 1);
    EXPECT_EQ(heard, (std::vector<std::string>{"first 1", "third"}));
    heard.clear();
    ZBNotification::notify(kDug, 2);
    EXPECT_EQ(heard, (std::vector<std::string>{"first 2", "third"}));  // the late one was replaced meanwhile
}

TEST(ZBNotification, FinishesAnInnerDeliveryBeforeTheOuterGoesOn) {
    std::vector<int> heard;
    const Subscription first = ZBNotification::listen(kDug, [](int depth) {
        if (depth > 0) ZBNotification::notify(kDug, depth - 1);
    });
    const Subscription second = ZBNotification::listen(kDug, [&](int depth) { heard.push_back(depth); });
    ZBNotification::notify(kDug, 2);
    EXPECT_EQ(heard, (std::vector{0, 1, 2}));
}

// How the library tells of something, and of itself.
TEST(ZBNotification, AnnouncesToAllButWhoComesAfterTheSendersEnd) {
    struct Mine : Referable {};
    auto mine = std::make_unique<Mine>();
    std::vector<int> heard;
    const Subscription fails = ZBNotification::listen(kDug, [](int) { throw std::runtime_error("a lamp"); });
    const Subscription ends = ZBNotification::listen(kDug, [&](int depth) {
        if (depth == 9) mine.reset();
    });
    const Subscription last = ZBNotification::listen(kDug, [&](int depth) { heard.push_back(depth); });
    ZBNotification::announce(kDug, 1);
    ZBNotification::announce(*mine, kDug, 2);
    ZBNotification::announce(*mine, kDug, 9);
    EXPECT_EQ(heard, (std::vector{1, 2}));
}

TEST(ZBNotification, ListensToWhatIsAboutOneThing) {
    std::vector<double> all, forge, pick;
    const auto into = [](auto& heard) { return [&heard](double time) { heard.push_back(time); }; };
    const Subscription listening[] = {ZBNotification::listen(kClock, into(all)),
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

TEST(ZBNotification, ListensToOneKeyAmongMany) {
    int heard = 0;
    Subscription listening;
    listening = ZBNotification::listenFor(kFound, "gem", [&](int count, auto&) {
        heard += count;
        listening.cancel();
    });
    ZBNotification::notify(kFound, 1, "coal");
    ZBNotification::notify(kFound, 2, "gem");
    ZBNotification::notify(kFound, 4, "gem");
    EXPECT_EQ(heard, 2);
}

TEST(ZBNotification, GathersAnswersInTheOrderOfTheCalls) {
    EXPECT_TRUE(ZBNotification::notify(kMayDig, 1).empty());
    const Subscription listening[] = {ZBNotification::listen(kMayDig, [](int depth) { return depth < 5; }),
                                      ZBNotification::listen(kMayDig, [](int) {}),
                                      ZBNotification::listen(kMayDig, [](int depth) {
                                          return depth == 7 ? std::nullopt : std::optional(true);
                                      })};
    EXPECT_EQ(ZBNotification::notify(kMayDig, 6), (std::vector{false, true}));
    EXPECT_EQ(ZBNotification::notify(kMayDig, 7), std::vector{false});
}

TEST(ZBNotification, AnErrorReachesWhoPostedAndHarmsNoLaterDelivery) {
    int heard = 0;
    Subscription failing = ZBNotification::listen(kDug, [](int) { throw std::runtime_error("broken pick"); });
    const Subscription next = ZBNotification::listen(kDug, [&](int) { ++heard; });
    EXPECT_THROW(ZBNotification::notify(kDug, 1), std::runtime_error);
    EXPECT_EQ(heard, 0);
    failing.cancel();
    ZBNotification::notify(kDug, 1);
    EXPECT_EQ(heard, 1);
}

TEST(ZBNotification, MayEndWithItsOwnerWhileItIsTold) {
    struct Enemy {
        std::string name;
        Notification<std::string> died{"died"};
    };
    auto enemy = std::make_unique<Enemy>("mole");
    std::string heard;
    const Subscription first = ZBNotification::listen(enemy->died, [&](auto& name) {
        enemy.reset();
        heard += name;
    });
    const Subscription second = ZBNotification::listen(enemy->died, [&](auto&) { heard += " twice"; });
    ZBNotification::notify(enemy->died, std::string("mole"));
    EXPECT_EQ(heard, "mole") << "nobody hears of an enemy that has gone";
}

}  // namespace
