#include "zblibrary/storage/ZBSettingsDB.h"

#include <fmt/core.h>

#include "platform/Errors.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/storage/ZBDB.h"
#include "zblibrary/storage/ZBTableToFile.h"

namespace ZBSettingsDB {

namespace {

void reportMissing(std::string_view key) {
    Errors::warn(fmt::format("ERROR: [ZBSettings DB] Key: {} not found. Verify config file.", key));
}

}  // namespace

void init(const Defaults& defaults) {
    const AtomicSave atomicSave;  // writes the database only once
    ZBDB::run("CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT)");
    for (const auto& [key, value] : defaults)
        ZBDB::run("INSERT OR IGNORE INTO settings VALUES (?, ?)", key, value);
}

void save(std::string_view key, std::string_view value) {
    const int changed = ZBDB::run("UPDATE settings SET value = ? WHERE name = ?", value, key);
    if (changed == 0 && isDebugBuild) reportMissing(key);
}

std::optional<std::string> load(std::string_view key) {
    auto values = ZBDB::select(
        "SELECT value FROM settings WHERE name = ?", [](const ZBDB::Row& row) { return row.text("value"); },
        key);
    if (!values.empty()) return std::move(values.front());
    reportMissing(key);
    return std::nullopt;
}

}  // namespace ZBSettingsDB
