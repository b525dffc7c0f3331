// Saves important data in JSON files. A table is a JSON array or object.
//
// A file is replaced atomically, even if the process is killed. If writing fails, the new content stays in
// memory, where `read` finds it, and is written again later. A damaged file is moved aside and replaced by
// its last backup. Only saving with kFsync writes a backup. A file that this process couldn't read before,
// for example because its disk was mounted late, is never overwritten; see Files::hasExternalChanges.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Files.h"
#include "platform/Json.h"

namespace ZBTableToFile {

inline constexpr std::string_view kFileName = "data.txt";

// Returns false if writing failed. The library then tries again automatically.
bool write(const Json& table, std::string_view fileName = kFileName,
           Files::Durability durability = Files::Durability::kStartSync);

// Writes to any folder. Outside the documents folder, a failed write isn't repeated later.
bool write(const Json& table, std::string_view fileName, Files::Folder folder);

// Returns nullopt if the file is missing or damaged and has no valid backup.
std::optional<Json> read(std::string_view fileName = kFileName,
                         Files::Folder folder = Files::Folder::kDocuments);

struct DefaultSource {
    std::string_view fileName = kFileName;
    Files::Folder directory = Files::Folder::kResources;
};
// Like `read` above. But if there is no valid saved table, copies the default file `source`:
//
//     ZBTableToFile::read("levels.json", Folder::kDocuments, {.fileName = "assets/levels.json"});
std::optional<Json> read(std::string_view fileName, Files::Folder folder, const DefaultSource& source);

// Removes a file in the documents folder. Also removes its backups, because `read` would restore them.
void remove(std::string_view fileName = kFileName);

// Reads a JSON object. Returns an empty one if there is none.
Json readMap(std::string_view fileName);

// Like `write`, but for files that aren't JSON tables, such as the database. Empty content removes the file.
bool writeContent(const std::string& content, std::string_view fileName,
                  Files::Durability durability = Files::Durability::kStartSync);
// Returns the new content of a file if it isn't written yet, otherwise null.
const std::string* unwrittenContent(std::string_view fileName);

// Shows a dialog that tells the player that saved data is damaged and has no valid backup. Does nothing if
// the last dialog of ZBTableToFile was the same.
void showDamageDialog();

// Called when the library stops. Tries a last time to write the remaining data, and then discards it.
void stop();

}  // namespace ZBTableToFile

// Saves changes in several files atomically, such as a payment and the item bought. While an AtomicSave
// exists, tables and the game's database aren't written. When the last one is destroyed, all files are
// written. If the process is killed meanwhile, the next start finds either all changes or none.
class AtomicSave {
public:
    explicit AtomicSave(Files::Durability durability = Files::Durability::kStartSync);
    AtomicSave(const AtomicSave&) = delete;
    AtomicSave& operator=(const AtomicSave&) = delete;
    ~AtomicSave();

private:
    const Files::Durability durability_;
};
