#include <gtest/gtest.h>

#include <memory>
#include <string>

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
        popup.end();
    });
    EXPECT_FALSE(Application::handle({"back", true}));
    EXPECT_TRUE(release("back"));
    EXPECT_TRUE(release("back"));
    EXPECT_FALSE(release("b"));
    EXPECT_EQ(heard, "popup map ");

    // Many players never press the key: what popups have left behind must not pile up until they do.
    const auto held = std::make_shared<int>();
    popup = ZBBackKeyListeners::insertBackKeyListener([held] {});
    popup.end();
    popup = ZBBackKeyListeners::insertBackKeyListener([] {});
    EXPECT_EQ(held.use_count(), 1);
    ZBBackKeyListeners::stop();
}
