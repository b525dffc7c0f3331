// Saves secrets, such as the access token of ZBTwitter.h, so that other users of the computer can't read
// them. Unlike most old classes, it has no newer version in zblibrary/.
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
    // Returns nullopt if the secret is missing or can't be decrypted, for example because its file was
    // changed.
    virtual std::optional<std::string> load(std::string_view name) = 0;

    // For desktops: encrypts each secret into a file in the documents folder. The key is in another file
    // there, which only the user can read. A game for phones can implement its own SecretStore.
    static std::unique_ptr<SecretStore> inDocuments();
};

}  // namespace old::v1
