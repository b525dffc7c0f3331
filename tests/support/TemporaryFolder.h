// An empty folder that replaces one of the game's folders in a test.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

#include "platform/Files.h"

class TemporaryFolder {
public:
    explicit TemporaryFolder(Files::Folder folder) {
        // `mkdtemp` overwrites the six X's in place and returns the same buffer, so it needs a
        // writable string.
        std::string name = (std::filesystem::temp_directory_path() / "rubblewick-XXXXXX").string();
        path_ = ::mkdtemp(name.data());
        Files::setFolder(folder, path_);
    }
    // A copy would delete the same folder a second time.
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        // With an error code, `remove_all` reports a failed deletion without throwing from the
        // destructor.
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

    const std::filesystem::path& path() const { return path_; }

private:
    std::filesystem::path path_;
};
