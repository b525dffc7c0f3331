#include <gtest/gtest.h>

#include "zblibrary/device/ZBDevices.h"

TEST(ZBDevices, TellsTabletsFromPhones) {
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
