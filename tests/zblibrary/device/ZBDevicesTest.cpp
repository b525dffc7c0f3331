#include <gtest/gtest.h>

#include "platform/Screen.h"
#include "zblibrary/device/ZBDevices.h"

TEST(ZBDevices, DistinguishesTabletsFromPhones) {
    struct Case {
        DeviceInfo device;
        bool tablet;
    };
    for (const Case& c :
         {Case{{.system = "android", .inches = {3.5, 6.2}}, true},
          Case{{.system = "android", .inches = {2.5, 4.4}}, false}, Case{{.system = "android"}, false},
          Case{{.system = "iphone os", .model = "iPad"}, true},
          Case{{.system = "iphone os", .model = "iPhone"}, false},
          Case{{.system = "linux", .inches = {20, 12}}, false}})
        EXPECT_EQ(Platform::of(c.device).tablet, c.tablet) << c.device.system << " " << c.device.model;
}

TEST(ZBDevices, DetectsHighPrecisionShaders) {
    const auto has = [](const char* processor, const char* system) {
        return Platform::of({.system = system, .processor = processor}).shouldEnableHighP;
    };
    EXPECT_TRUE(has("iPhone5,2", "iphone os"));
    EXPECT_FALSE(has("iPhone4,1", "iphone os"));
    EXPECT_TRUE(has("iPhone10,3", "iphone os"));
    EXPECT_TRUE(has("iPhone or iPod5,1", "iphone os"));
    EXPECT_FALSE(has("armv7", "android"));
    EXPECT_TRUE(has("", "win"));
}

TEST(ZBDevices, LeavesSpaceForTheBarOfKindles) {
    deviceInfo.model = "Kindle Fire";
    EXPECT_TRUE(ZBDevices::platform().kindle);
    const Screen::Geometry screen = Screen::geometryFor({1024, 600});
    deviceInfo = {};
    const Screen::Geometry whole = Screen::geometryFor({1024, 600});
    EXPECT_EQ(screen.visible.bottom(), whole.visible.bottom() - 10);
    EXPECT_EQ(screen.visible.center().y, whole.visible.center().y - 5);
    EXPECT_EQ(screen.drawn, whole.visible);
    EXPECT_TRUE(Platform::of({.model = "KFTT"}).kindle);
}
