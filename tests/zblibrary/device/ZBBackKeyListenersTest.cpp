#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "platform/Application.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

TEST(ZBBackKeyListeners, AsksOnlyWhoStandsInFront) {
    ZBBackKeyListeners::start();
    const auto release = [](const char* key) { return Application::handle({key, false}); };
    std::string heard;
    EXPECT_TRUE(release("back"));  // nobody listens, and the program stays all the same
    const Subscription map = ZBBackKeyListeners::insertBackKeyListener([&] { heard += "map "; });
    Subscription popup;
    popup = ZBBackKeyListeners::insertBackKeyListener([&] {
        heard += "popup ";
        popup.cancel();
    });
    EXPECT_FALSE(Application::handle({"back", true}));
    EXPECT_TRUE(release("back"));
    EXPECT_TRUE(release("back"));
    EXPECT_FALSE(release("b"));
    EXPECT_EQ(heard, "popup map ");

    // Many players never press the key: what popups have left behind must not pile up until they do.
    const auto held = std::make_shared<int>();
    popup = ZBBackKeyListeners::insertBackKeyListener([held] {});
    popup.cancel();
    popup = ZBBackKeyListeners::insertBackKeyListener([] {});
    EXPECT_EQ(held.use_count(), 1);

    const Subscription failing =
        ZBBackKeyListeners::insertBackKeyListener([] { throw std::runtime_error("a missing picture"); });
    EXPECT_TRUE(release("back"));
    EXPECT_FALSE(Application::isQuitting()) << "a failure must not throw the player out";
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, StandWhereTheyAreTold) {
    ZBBackKeyListeners::start();
    std::string heard;
    std::vector<Subscription> all;
    const auto insert = [&](const char* name, int place) {
        all.push_back(ZBBackKeyListeners::insertBackKeyListener([&heard, name] { heard += name; }, place));
    };
    const auto pressAndEnd = [&](size_t who) {
        Application::handle({"back", false});
        all[who].cancel();
    };
    insert("a", 1);
    insert("b", 99);
    insert("c", 2);
    for (const size_t next : {0, 2, 1}) pressAndEnd(next);
    EXPECT_EQ(std::exchange(heard, ""), "acb");

    insert("d", 1);
    insert("e", 1);
    Subscription only = ZBBackKeyListeners::addBackKeyListener([&] { heard += "only"; });
    EXPECT_FALSE(all.back());
    Application::handle({"back", false});
    only.cancel();
    Application::handle({"back", false});
    EXPECT_EQ(heard, "only");
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, LeaveTheKeyboardToWhoeverSteersByIt) {
    ZBBackKeyListeners::start();
    std::string heard;
    const Subscription steering = Application::onKey(
        [&](const Application::Key& key) { heard += key.name + (key.isPressed ? " down, " : " up, "); });
    const Subscription popup = ZBBackKeyListeners::insertBackKeyListener([&] { heard += "popup"; });
    Application::handle({"Left", true});
    Application::handle({"Left", false});
    Application::handle({"back", false});
    EXPECT_EQ(heard, "Left down, Left up, back up, popup");
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, OutlastTheServiceWithTheirScreen) {
    ZBBackKeyListeners::start();
    int heard = 0;
    const Subscription screen = ZBBackKeyListeners::insertBackKeyListener([&] { ++heard; });
    ZBBackKeyListeners::stop();
    ZBBackKeyListeners::start();
    Application::handle({"back", false});
    EXPECT_EQ(heard, 1);
    ZBBackKeyListeners::stop();
}
