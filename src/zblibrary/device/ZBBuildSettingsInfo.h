// Name and version of this build, from a file that the build has written.
#pragma once

#include <string>

struct ZBBuildSettingsInfo {
    std::string appName;
    std::string version;
    int versionCode = 0;  // increases with every commit

    // If ZBBuildSettings.json or one of its fields is missing, the defaults above are returned.
    static ZBBuildSettingsInfo read();
};
