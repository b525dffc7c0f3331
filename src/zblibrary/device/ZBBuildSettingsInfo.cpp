#include "zblibrary/device/ZBBuildSettingsInfo.h"

#include "platform/Errors.h"
#include "zblibrary/stores/ZBTableToFile.h"

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(ZBBuildSettingsInfo, appName, version, versionCode)

ZBBuildSettingsInfo ZBBuildSettingsInfo::read() {
    ZBBuildSettingsInfo info;
    if (const auto file = ZBTableToFile::read("ZBBuildSettings.json", Files::Folder::kResources))
        Errors::protect([&] { info = file->get<ZBBuildSettingsInfo>(); });
    return info;
}
