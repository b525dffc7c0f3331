// Secrets that outlive the program, never in clear: on a desktop an encrypted file, whose key only its owner
// can read.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace old::v1 {

class SecretStore {
public:
    virtual ~SecretStore() = default;
    virtual bool save(std::string_view name, std::string_view secret) = 0;
    // Nothing when it isn't there or was changed.
    virtual std::optional<std::string> load(std::string_view name) = 0;

    // A phone brings its own.
    static std::unique_ptr<SecretStore> inDocuments();
};

}  // namespace old::v1
