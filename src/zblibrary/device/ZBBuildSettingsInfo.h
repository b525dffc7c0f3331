// Which build this is, as the build itself wrote down.
#pragma once

#include <string>

struct ZBBuildSettingsInfo {
    std::string appName;
    std::string version;
    int versionCode = 0;  // grows with every build

    // Without such a file every field stays as it is above.
    static ZBBuildSettingsInfo read();
};
