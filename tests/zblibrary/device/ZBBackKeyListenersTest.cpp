#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "platform/Application.h"
#include "zblibrary/device/ZBBackKeyListeners.h"

TEST(ZBBackKeyListeners, CallOnlyTheFirstListener) {
    ZBBackKeyListeners::start();
    const auto release = [](const char* key) { return Application::handle({key, false}); };
    std::string called;
    EXPECT_TRUE(release("back"));  // without a listener, the key doesn't close the game either
    const Subscription map = ZBBackKeyListeners::insertBackKeyListener([&] { called += "map "; });
    Subscription popup;
    popup = ZBBackKeyListeners::insertBackKeyListener([&] {
        called += "popup ";
        popup.cancel();
    });
    EXPECT_FALSE(Application::handle({"back", true}));
    EXPECT_TRUE(release("back"));
    EXPECT_TRUE(release("back"));
    EXPECT_FALSE(release("b"));
    EXPECT_EQ(called, "popup map ");

    // Cancelled listeners must be removed even if the player never presses the back key.
    const auto held = std::make_shared<int>();
    popup = ZBBackKeyListeners::insertBackKeyListener([held] {});
    popup.cancel();
    popup = ZBBackKeyListeners::insertBackKeyListener([] {});
    EXPECT_EQ(held.use_count(), 1);

    const Subscription failing =
        ZBBackKeyListeners::insertBackKeyListener([] { throw std::runtime_error("a missing picture"); });
    EXPECT_TRUE(release("back"));
    EXPECT_FALSE(Application::isQuitting()) << "an exception must not close the game";
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, AreInsertedAtTheGivenIndex) {
    ZBBackKeyListeners::start();
    std::string called;
    std::vector<Subscription> all;
    const auto insert = [&](const char* name, int index) {
        all.push_back(ZBBackKeyListeners::insertBackKeyListener([&called, name] { called += name; }, index));
    };
    const auto pressAndEnd = [&](size_t listenerIndex) {
        Application::handle({"back", false});
        all[listenerIndex].cancel();
    };
    insert("a", 1);
    insert("b", 99);
    insert("c", 2);
    for (const size_t next : {0, 2, 1}) pressAndEnd(next);
    EXPECT_EQ(std::exchange(called, ""), "acb");

    insert("d", 1);
    insert("e", 1);
    Subscription only = ZBBackKeyListeners::addBackKeyListener([&] { called += "only"; });
    EXPECT_FALSE(all.back());
    Application::handle({"back", false});
    only.cancel();
    Application::handle({"back", false});
    EXPECT_EQ(called, "only");
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, DoNotBlockOtherKeyListeners) {
    ZBBackKeyListeners::start();
    std::string called;
    const Subscription steering = Application::onKey(
        [&](const Application::Key& key) { called += key.name + (key.isPressed ? " down, " : " up, "); });
    const Subscription popup = ZBBackKeyListeners::insertBackKeyListener([&] { called += "popup"; });
    Application::handle({"Left", true});
    Application::handle({"Left", false});
    Application::handle({"back", false});
    EXPECT_EQ(called, "Left down, Left up, back up, popup");
    ZBBackKeyListeners::stop();
}

TEST(ZBBackKeyListeners, KeepListenersWhenTheServiceRestarts) {
    ZBBackKeyListeners::start();
    int called = 0;
    const Subscription screen = ZBBackKeyListeners::insertBackKeyListener([&] { ++called; });
    ZBBackKeyListeners::stop();
    ZBBackKeyListeners::start();
    Application::handle({"back", false});
    EXPECT_EQ(called, 1);
    ZBBackKeyListeners::stop();
}
