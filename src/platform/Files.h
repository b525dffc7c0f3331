// The three folders of the program: what it came with, what it keeps and what it may lose.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Files {

enum class Folder { kResources, kDocuments, kTemporary };

// Must be set before anything is read; the resources are never written to.
void setFolder(Folder folder, std::filesystem::path path);
std::filesystem::path pathFor(std::string_view name, Folder folder);

bool exists(std::string_view name, Folder folder);

// Hidden: the program may not look now, or the disk with the folder is gone. Whoever took that for missing
// would begin anew and soon write over what is there.
enum class Found { kThere, kMissing, kHidden };
Found find(std::string_view name, Folder folder);

// The documents are the player's: what comes there after this program has looked for it in vain is never
// written over. True while there is such a file, or may be: an older progress whose disk came late, say, or a
// copy that was put back. Then nothing in that folder is replaced, moved or removed.
//
// One file that was read or written here, and that somebody else has changed since, such as with an editor,
// doesn't count. Two do, as long as they lie there: they are what was reached on another device.
bool hasUnread();
void forgetDocuments();  // at the end: whoever starts again reads them again

// The whole content; nothing when it can't be read, with the reason in `whyNot`. What was read from the
// documents once is still known while they are hidden.
std::optional<std::string> read(std::string_view name, Folder folder, std::string* whyNot = nullptr);

enum class Durability {
    kMoment,   // survives the end of the program, and is soon removed: quick, as no disk is writing it yet
    kProcess,  // survives the end of the program at any moment; a loss of power leaves an older state
    kDevice,   // survives a loss of power too, after `flush`: waits for the disk
};

// Writes to the name followed by "-new" and moves it over the file, so that a reader finds the old content or
// the new one, never half of it. False with the reason in `whyNot` when the old file still stands.
bool replace(std::string_view name, Folder folder, std::string_view content,
             Durability durability = Durability::kProcess, std::string* whyNot = nullptr);

// Waits until the names in the folder are on the disk as well: once for all files that are saved together.
void flush(Folder folder);

// A file that is there already stays as it is, which counts as done, unless `overwrite` is set.
bool copy(std::string_view from, Folder fromFolder, std::string_view to, Folder toFolder,
          bool overwrite = false, std::string* whyNot = nullptr);

// Moves what can't be used out of the way, to its name followed by "-damaged" and a number when there is one
// already, so that a person can look at it. False when it still lies there.
bool moveAside(std::string_view name, Folder folder);

bool remove(std::string_view name, Folder folder);

}  // namespace Files
