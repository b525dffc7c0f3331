#include "zblibrary/storage/ZBVersion.h"

#include <fmt/core.h>

#include <algorithm>

#include "platform/Errors.h"
#include "zblibrary/storage/ZBSettings.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace {

bool succeeds(const Callback<bool()>& step) {
    bool done = false;
    Errors::protect([&] { done = step(); });
    return done;
}

int versionOf(const ZBVersionConfig& config) {
    if (config.version != 0) return config.version;
    return config.fixtures.empty() ? 1 : config.fixtures.rbegin()->first;
}

void forwardToVersion(int current, const ZBVersionConfig& config) {
    const int target = versionOf(config);
    if (target < current)
        Errors::warn(
            "WARNING : ZBVersion : forwardToVersion - update version is older that current version!");
    for (; current < target; ++current) {
        // Saves the new version number together with the changes. Otherwise, the step would run twice if the
        // process is killed in between.
        const AtomicSave atomicSave;
        const auto fixture = config.fixtures.find(current + 1);
        if (fixture != config.fixtures.end() && !succeeds(fixture->second)) {
            Errors::warn(
                fmt::format("WARNING : ZBVersion : forwardToVersion - failed when running fixture "
                            "#{}! (current version: {})",
                            current + 1, current));
            return;
        }
        ZBSettings::write(kZBVersionNumber, current + 1);
    }
}

}  // namespace

void ZBVersion::init(const ZBVersionConfig& config) {
    if (ZBSettings::find(kZBVersionNumber))
        return forwardToVersion(std::max(0, ZBSettings::read(kZBVersionNumber, 0)), config);
    const AtomicSave atomicSave;
    for (size_t i = 0; i < config.initialSetup.size(); ++i)
        if (!succeeds(config.initialSetup[i]))
            Errors::warn(fmt::format("WARNING : ZBVersion : init - setup step #{} failed!", i + 1));
    ZBSettings::write(kZBVersionNumber, versionOf(config));
}
