// Name and version of this build. `tools/library-resources` writes them to ZBBuildSettings.json.
#pragma once

#include <string>

struct ZBBuildSettingsInfo {
    std::string appName;
    std::string version;
    int versionCode = 0;  // increases with every commit

    // If ZBBuildSettings.json or one of its fields is missing, the defaults above are returned.
    static ZBBuildSettingsInfo read();
};
