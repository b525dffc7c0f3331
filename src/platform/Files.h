// Files in the three folders of the program: read-only resources, documents (saved data) and temporary files.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {

enum class Folder { kResources, kDocuments, kTemporary };

// Must be called before files are read.
void setFolder(Folder folder, std::filesystem::path path);
std::filesystem::path pathFor(std::string_view name, Folder folder);

bool exists(std::string_view name, Folder folder);

// kInaccessible: the file can't be accessed now, for example because its disk isn't mounted. Don't treat it
// as missing: the game would start from the beginning and overwrite the saved data.
enum class Availability { kAvailable, kMissing, kInaccessible };
Availability availability(std::string_view name, Folder folder);

// Returns true if saved data from elsewhere may have appeared in the documents folder: on a disk that was
// mounted late, from a backup or from another device. `writeAtomically`, `moveAside` and `remove` then fail
// in this folder, so that the game doesn't overwrite this data.
//
// Checks only files that this process has written or tried to read. Ignores a single edited file, because the
// player may have edited it. Several edited files count as data from another device. Once they were found,
// the result stays true even if the game reads these files, because data of two devices must not be mixed.
bool hasExternalChanges();
// Forgets which files were read. Call it when the game stops, because a test may start the game again.
void clearDocumentCache();

// Returns the whole content, or nullopt with the reason in `whyNot`. If a file in the documents folder
// becomes inaccessible, returns its last known content.
std::optional<std::string> read(std::string_view name, Folder folder, std::string* whyNot = nullptr);

// What can happen to a written file in a power failure. If only the process is killed, the file is safe.
enum class Durability {
    kNoSync,     // the file may be empty after a power failure; for files that are soon removed
    kStartSync,  // the file may have its old content after a power failure
    kFsync,      // the file is safe after the next call of `flush`; slow, because writing waits for the disk
};

// Replaces or creates a file atomically: writes NAME-new and renames it. If that fails, the old file stays,
// and the function returns false with the reason in `whyNot`.
bool writeAtomically(std::string_view name, Folder folder, std::string_view content,
                     Durability durability = Durability::kStartSync, std::string* whyNot = nullptr);

// Writes the list of the folder's files to the disk, so that new and renamed files survive a power failure.
// One call is enough after several `writeAtomically` calls.
void flush(Folder folder);

// Copies a file. If both files exist and `overwrite` is false, keeps `to` as it is and returns true.
bool copy(std::string_view from, Folder fromFolder, std::string_view to, Folder toFolder,
          bool overwrite = false, std::string* whyNot = nullptr);

// Renames a damaged file to NAME-damaged, or NAME-damaged-2 and so on, so that a person can look at it.
// Returns false if that fails.
bool moveAside(std::string_view name, Folder folder);

bool remove(std::string_view name, Folder folder);

}  // namespace Files
