#include <gtest/gtest.h>

#include "platform/Files.h"
#include "support/Folders.h"
#include "support/TemporaryFolder.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"

TEST(ZBBuildSettingsInfo, ReadsTheBuildFromTheResources) {
    Files::setFolder(Files::Folder::kResources, "/nowhere");
    EXPECT_EQ(ZBBuildSettingsInfo::read().versionCode, 0);
    Files::setFolder(Files::Folder::kResources, kBuiltResources);
    EXPECT_EQ(ZBBuildSettingsInfo::read().appName, "Rubblewick");
    EXPECT_GT(ZBBuildSettingsInfo::read().versionCode, 0);
}

TEST(ZBBuildSettingsInfo, ReadsFieldsEvenIfOthersAreMissing) {
    const TemporaryFolder resources(Files::Folder::kResources);
    Files::writeAtomically("ZBBuildSettings.json", Files::Folder::kResources,
                           R"({"appName": "Pebble Pop", "versionCode": "12"})");
    const ZBBuildSettingsInfo info = ZBBuildSettingsInfo::read();
    EXPECT_EQ(info.appName, "Pebble Pop");
    EXPECT_EQ(info.version, "");
    EXPECT_EQ(info.versionCode, 12);
}
