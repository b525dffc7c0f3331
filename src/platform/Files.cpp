#include "platform/Files.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <system_error>

#include "platform/Errors.h"

namespace fs = std::filesystem;

namespace Files {

namespace {

std::array<fs::path, 3> folders;

constexpr int kAtOnce = O_NONBLOCK;  // a pipe in the place of a file would wait for ever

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

// A rename is only on the disk once its folder is.
void syncFolder(const fs::path& folder) {
    const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY);
    if (file < 0) return;
    ::fsync(file);
    ::close(file);
}

}  // namespace

void setFolder(Folder folder, fs::path path) { folders[static_cast<size_t>(folder)] = std::move(path); }

fs::path pathFor(std::string_view name, Folder folder) { return folders[static_cast<size_t>(folder)] / name; }

bool exists(std::string_view name, Folder folder) {
    std::error_code ignored;
    return fs::exists(pathFor(name, folder), ignored);
}

std::optional<std::string> read(std::string_view name, Folder folder, std::string* whyNot) {
    if (name.empty()) {
        if (whyNot) *whyNot = "No file is named";
        return std::nullopt;
    }
    const fs::path path = pathFor(name, folder);
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | kAtOnce);
    if (file < 0) {
        fail(whyNot, "Failed to open '{}'", name, errno);
        return std::nullopt;
    }
    std::string content;
    struct stat status {};
    if (::fstat(file, &status) == 0 && status.st_size > 0)
        content.reserve(static_cast<size_t>(status.st_size));
    std::array<char, 65536> block;
    ssize_t count = 0;
    while ((count = ::read(file, block.data(), block.size())) > 0 || (count < 0 && errno == EINTR))
        if (count > 0) content.append(block.data(), static_cast<size_t>(count));
    const int error = errno;
    ::close(file);
    if (count < 0) {
        fail(whyNot, "Failed to read '{}'", name, error);
        return std::nullopt;
    }
    return content;
}

bool replace(std::string_view name, Folder folder, std::string_view content, Durability durability,
             std::string* whyNot) {
    const fs::path path = pathFor(name, folder);
    const std::string freshName = std::string(name) + "-new";
    const fs::path fresh = pathFor(freshName, folder);
    constexpr int kFresh = O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC | kAtOnce;
    int file = ::open(fresh.c_str(), kFresh, 0644);
    // One may lie there that can't be written over: of another user, say, who was killed while he saved.
    if (file < 0) {
        ::unlink(fresh.c_str());
        file = ::open(fresh.c_str(), kFresh, 0644);
    }
    if (file < 0) return fail(whyNot, "Failed to open '{}' as 'w'", freshName, errno);
    bool written = writeAll(file, content);
    if (written && durability == Durability::kDevice) written = ::fsync(file) == 0;
    if (!written) fail(whyNot, "Failed to write to file '{}'", freshName, errno);
    if (::close(file) != 0 && written)
        written = fail(whyNot, "Failed to close file '{}' after write", freshName, errno);
    // A disk may take what it can't give back.
    if (written && read(freshName, folder) != content)
        written = fail(whyNot, "Failed to read back '{}'", freshName, EIO);
    if (!written) {
        ::unlink(fresh.c_str());
        return false;
    }
    std::error_code ignored;
    if (fs::is_directory(path, ignored)) moveAside(name, folder);
    if (::rename(fresh.c_str(), path.c_str()) != 0)
        return fail(whyNot, "Failed to rename '{}'", freshName, errno);
    if (durability == Durability::kDevice) syncFolder(path.parent_path());
    return true;
}

bool copy(std::string_view from, Folder fromFolder, std::string_view to, Folder toFolder, bool overwrite,
          std::string* whyNot) {
    const auto content = read(from, fromFolder, whyNot);
    if (!content) return false;
    return (!overwrite && exists(to, toFolder)) ||
           replace(to, toFolder, *content, Durability::kDevice, whyNot);
}

bool moveAside(std::string_view name, Folder folder) {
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
    std::error_code ignored;
    return fs::remove(pathFor(name, folder), ignored);
}

}  // namespace Files
