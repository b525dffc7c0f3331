#include "platform/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <map>
#include <system_error>
#include <unordered_set>

#include "platform/Errors.h"

namespace fs = std::filesystem;

namespace Files {

namespace {

std::array<fs::path, 3> folders;

constexpr int kNonBlocking = O_NONBLOCK;  // otherwise, opening a named pipe would block

bool fail(std::string* whyNot, std::string_view what, std::string_view name, int error) {
    if (whyNot)
        *whyNot = fmt::format("{}. Code {}, Reason: {}", fmt::format(fmt::runtime(what), name), error,
                              std::generic_category().message(error));
    return false;
}

bool writeAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        content.remove_prefix(static_cast<size_t>(written));
    }
    return true;
}

// Returns the content of the file. If the file can be opened, also fills in `status`.
std::optional<std::string> readFile(std::string_view name, Folder folder, struct stat& status,
                                    std::string* whyNot = nullptr) {
    const int file = ::open(pathFor(name, folder).c_str(), O_RDONLY | O_CLOEXEC | kNonBlocking);
    if (file < 0) {
        fail(whyNot, "Failed to open '{}'", name, errno);
        return std::nullopt;
    }
    std::string content;
    if (::fstat(file, &status) == 0 && status.st_size > 0)
        content.reserve(static_cast<size_t>(status.st_size));
    std::array<char, 65536> block;
    ssize_t count = 0;
    while ((count = ::read(file, block.data(), block.size())) > 0 || (count < 0 && errno == EINTR))
        if (count > 0) content.append(block.data(), static_cast<size_t>(count));
    const int error = errno;
    ::close(file);
    if (count >= 0) return content;
    fail(whyNot, "Failed to read '{}'", name, error);
    return std::nullopt;
}

// The last known state of a file in the documents folder.
struct KnownFile {
    struct stat status {};
    std::optional<std::string> content{};
    bool isInaccessible = false;
};
std::map<std::string, KnownFile, std::less<>> knownFiles;
// Hashes of the contents that this process has read or written in the documents folder. If a changed file has
// one of these contents, the game already knows the data and may overwrite the file.
std::unordered_set<size_t> knownContents;
bool hasOtherDeviceData = false;  // `hasExternalChanges` has found saved data from another device

size_t hashOf(std::string_view content) { return std::hash<std::string_view>()(content); }

void remember(std::string_view name, KnownFile file) {
    if (file.content) knownContents.insert(hashOf(*file.content));
    knownFiles.insert_or_assign(std::string(name), std::move(file));
}

enum class FileState { kKnown, kEdited, kUnread };

FileState checkFile(const std::string& name, KnownFile& known) {
    struct stat status {};
    if (::stat(pathFor(name, Folder::kDocuments).c_str(), &status) != 0) {
        const bool isStillInaccessible =
            known.isInaccessible && availability(name, Folder::kDocuments) != Availability::kMissing;
        return isStillInaccessible ? FileState::kUnread : FileState::kKnown;
    }
    const struct stat& oldStatus = known.status;
    const bool isUnchanged = status.st_dev == oldStatus.st_dev && status.st_ino == oldStatus.st_ino &&
                             status.st_ctim.tv_sec == oldStatus.st_ctim.tv_sec &&
                             status.st_ctim.tv_nsec == oldStatus.st_ctim.tv_nsec;
    if (isUnchanged || !S_ISREG(status.st_mode) || status.st_size == 0) return FileState::kKnown;
    // The status can differ although the file is the same: a disk that was removed and mounted again may get
    // another device number. So compare the contents.
    auto content = readFile(name, Folder::kDocuments, status);
    if (!content || (content != known.content && !knownContents.contains(hashOf(*content))))
        return known.content && status.st_dev == oldStatus.st_dev ? FileState::kEdited : FileState::kUnread;
    known = {status, std::move(content)};
    return FileState::kKnown;
}

}  // namespace

void setFolder(Folder folder, fs::path path) {
    folders[static_cast<size_t>(folder)] = std::move(path);
    if (folder == Folder::kDocuments) clearDocumentCache();
}

fs::path pathFor(std::string_view name, Folder folder) { return folders[static_cast<size_t>(folder)] / name; }

bool exists(std::string_view name, Folder folder) {
    std::error_code ignored;
    return fs::exists(pathFor(name, folder), ignored);
}

Availability availability(std::string_view name, Folder folder) {
    if (::access(pathFor(name, folder).c_str(), R_OK) == 0) return Availability::kAvailable;
    const bool isMissing = errno == ENOENT || errno == ENOTDIR;
    // If the folder is missing too, its disk may not be mounted, and the file may still exist.
    return isMissing && ::access(pathFor(".", folder).c_str(), X_OK) == 0 ? Availability::kMissing
                                                                          : Availability::kInaccessible;
}

bool hasExternalChanges() {
    int unread = 0, edited = 0;
    for (auto& [name, known] : knownFiles) {
        const FileState state = checkFile(name, known);
        unread += state == FileState::kUnread;
        edited += state == FileState::kEdited;
    }
    hasOtherDeviceData = edited > 1;
    return hasOtherDeviceData || unread > 0;
}

void clearDocumentCache() {
    knownFiles.clear();
    knownContents.clear();
    hasOtherDeviceData = false;
}

std::optional<std::string> read(std::string_view name, Folder folder, std::string* whyNot) {
    if (name.empty()) {
        if (whyNot) *whyNot = "The file name is empty";
        return std::nullopt;
    }
    struct stat status {};
    auto content = readFile(name, folder, status, whyNot);
    if (folder != Folder::kDocuments) return content;
    // Another device has changed the saved data. Don't remember the new content: remembered files count as
    // known, and the game could overwrite them.
    if (content && hasOtherDeviceData) return content;
    const bool isInaccessible = !content && availability(name, folder) != Availability::kMissing;
    if (const auto known = knownFiles.find(name); known != knownFiles.end() && !content) {
        if (isInaccessible) return known->second.content;
        // The file is missing, so the game continues without its data. Forget the old content, so that the
        // file counts as unread if it appears again: the game can't overwrite unread files.
        if (known->second.content) knownContents.erase(hashOf(*known->second.content));
    }
    remember(name, {status, content, isInaccessible});
    return content;
}

bool writeAtomically(std::string_view name, Folder folder, std::string_view content, Durability durability,
                     std::string* whyNot) {
    if (folder == Folder::kDocuments) {
        if (hasExternalChanges()) {
            if (whyNot)
                *whyNot = fmt::format(
                    "Failed to replace '{}': its folder contains data that this process hasn't read", name);
            return false;
        }
        knownContents.insert(hashOf(content));
    }
    const fs::path path = pathFor(name, folder);
    const std::string newName = std::string(name) + "-new";
    const fs::path newPath = pathFor(newName, folder);
    // O_NOFOLLOW: in a shared folder, another user may have created NAME-new as a link to one of the player's
    // files. Without this flag, we would overwrite that file.
    constexpr int kOpenFlags = O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC | kNonBlocking;
    int file = ::open(newPath.c_str(), kOpenFlags, 0644);
    // If NAME-new can't be opened, remove it and try again. It may belong to another user whose process was
    // killed while saving.
    if (file < 0) {
        ::unlink(newPath.c_str());
        file = ::open(newPath.c_str(), kOpenFlags, 0644);
    }
    if (file < 0) return fail(whyNot, "Failed to open '{}' as 'w'", newName, errno);
    bool written = writeAll(file, content);
    if (written && durability == Durability::kFsync) written = ::fsync(file) == 0;
    // Start to write the content to the disk now. Otherwise, some file systems save the new file name long
    // before the content, and a power failure would leave an empty file.
    if (written && durability == Durability::kStartSync) ::sync_file_range(file, 0, 0, SYNC_FILE_RANGE_WRITE);
    if (!written) fail(whyNot, "Failed to write to file '{}'", newName, errno);
    if (::close(file) != 0 && written)
        written = fail(whyNot, "Failed to close file '{}' after write", newName, errno);
    // Read the new file back before it replaces the old one: a broken disk may lose data without an error.
    struct stat status {};
    if (written && readFile(newName, folder, status) != content)
        written = fail(whyNot, "Failed to read back '{}'", newName, EIO);
    if (!written) {
        ::unlink(newPath.c_str());
        return false;
    }
    std::error_code ignored;
    if (fs::is_directory(path, ignored)) moveAside(name, folder);
    if (::rename(newPath.c_str(), path.c_str()) != 0)
        return fail(whyNot, "Failed to rename '{}'", newName, errno);
    if (folder == Folder::kDocuments && ::stat(path.c_str(), &status) == 0)
        remember(name, {status, std::string(content)});
    return true;
}

void flush(Folder folder) {
    const int file = ::open(pathFor(".", folder).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

bool copy(std::string_view from, Folder fromFolder, std::string_view to, Folder toFolder, bool overwrite,
          std::string* whyNot) {
    const auto content = read(from, fromFolder, whyNot);
    if (!content) return false;
    if (!overwrite && exists(to, toFolder)) return true;
    const bool isDone = writeAtomically(to, toFolder, *content, Durability::kFsync, whyNot);
    flush(toFolder);
    return isDone;
}

bool moveAside(std::string_view name, Folder folder) {
    if (folder == Folder::kDocuments && hasExternalChanges()) return false;
    const fs::path path = pathFor(name, folder);
    std::error_code error;
    fs::path aside = path.string() + "-damaged";
    for (int number = 2; fs::exists(fs::symlink_status(aside, error)); ++number)
        aside = fmt::format("{}-damaged-{}", path.string(), number);
    fs::rename(path, aside, error);
    if (!error)
        Errors::warn(fmt::format("{} can't be used and was moved to {}", path.string(), aside.string()));
    return !error;
}

bool remove(std::string_view name, Folder folder) {
    if (folder == Folder::kDocuments && hasExternalChanges()) return false;
    std::error_code ignored;
    if (!fs::remove(pathFor(name, folder), ignored)) return false;
    if (folder == Folder::kDocuments) knownFiles.erase(std::string(name));
    return true;
}

}  // namespace Files
