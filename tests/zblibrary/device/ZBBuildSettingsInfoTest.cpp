#include <gtest/gtest.h>

#include "platform/Files.h"
#include "support/Folders.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"

TEST(ZBBuildSettingsInfo, KnowsTheBuildThatTheResourcesBelongTo) {
    Files::setFolder(Files::Folder::kResources, "/nowhere");
    EXPECT_EQ(ZBBuildSettingsInfo::read().versionCode, 0);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    EXPECT_EQ(ZBBuildSettingsInfo::read().appName, "Rubblewick");
    EXPECT_GT(ZBBuildSettingsInfo::read().versionCode, 0);
}
