#include "zblibrary/device/ZBBuildSettingsInfo.h"

#include <cstdlib>

#include "platform/Json.h"
#include "zblibrary/storage/ZBTableToFile.h"

ZBBuildSettingsInfo ZBBuildSettingsInfo::read() {
    const auto file = ZBTableToFile::read("ZBBuildSettings.json", Files::Folder::kResources);
    // Some builds write the version code as a string, others as a number.
    const auto text = [&](const char* name) -> std::string {
        if (!file || !file->contains(name)) return {};
        const Json& value = file->at(name);
        return value.is_string() ? value.get<std::string>() : toText(value);
    };
    return {.appName = text("appName"),
            .version = text("version"),
            .versionCode = static_cast<int>(std::strtol(text("versionCode").c_str(), nullptr, 10))};
}
