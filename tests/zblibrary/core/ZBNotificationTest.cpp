#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "zblibrary/core/ZBNotification.h"

namespace {

const Notification<int> kDug{"Dug"};
const Notification<double, std::string> kClock{"Clock"};

TEST(ZBNotification, TellsInOrderAndSkipsWhoLeavesMeanwhile) {
    std::vector<std::string> heard;
    Subscription second, late;
    const Subscription first = ZBNotification::listen(kDug, [&](int depth) {
        heard.push_back("first " + std::to_string(depth));
        second.end();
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

TEST(ZBNotification, ListensToOneKeyAmongMany) {
    double heard = 0;
    Subscription clock;
    clock = ZBNotification::listenFor(kClock, "kProductBluePrint3", [&](double time, auto&) {
        heard += time;
        clock.end();
    });
    ZBNotification::notify(kClock, 1, "kProductBluePrint4");
    ZBNotification::notify(kClock, 2, "kProductBluePrint3");
    ZBNotification::notify(kClock, 4, "kProductBluePrint3");
    EXPECT_EQ(heard, 2);
}

TEST(ZBNotification, AnErrorReachesWhoPostedAndHarmsNoLaterDelivery) {
    int heard = 0;
    Subscription failing = ZBNotification::listen(kDug, [](int) { throw std::runtime_error("broken pick"); });
    const Subscription next = ZBNotification::listen(kDug, [&](int) { ++heard; });
    EXPECT_THROW(ZBNotification::notify(kDug, 1), std::runtime_error);
    EXPECT_EQ(heard, 0);
    failing.end();
    ZBNotification::notify(kDug, 1);
    EXPECT_EQ(heard, 1);
}

}  // namespace
