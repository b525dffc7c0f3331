#include "old/v1/SecretStore.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <array>

#include "platform/Files.h"

namespace old::v1 {

namespace {

constexpr std::string_view kKeyFile = "zbsecrets.key";
constexpr size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string randomBytes(size_t count) {
    std::string random(count, '\0');
    return RAND_bytes(bytes(random), static_cast<int>(count)) == 1 ? random : std::string();
}

// Returns the encryption key. If the key is missing or damaged, creates a new one. Returns an empty string if
// that fails.
std::string loadOrCreateKey() {
    if (auto saved = Files::read(kKeyFile, Files::Folder::kDocuments); saved && saved->size() == kKeySize)
        return *saved;
    if (Files::hasExternalChanges()) return {};  // the old key may be on a disk that isn't mounted yet
    const std::string newKey = randomBytes(kKeySize);
    const auto path = Files::pathFor(kKeyFile, Files::Folder::kDocuments);
    ::unlink(path.c_str());
    const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (file < 0) return {};
    const bool isWritten = ::write(file, newKey.data(), newKey.size()) == static_cast<ssize_t>(kKeySize);
    ::close(file);
    return isWritten ? Files::read(kKeyFile, Files::Folder::kDocuments).value_or("") : std::string();
}

// Encrypts with AES-256-GCM. A file contains the nonce, the tag and the encrypted secret.
class EncryptedFiles : public SecretStore {
    bool save(std::string_view name, std::string_view secret) override {
        const std::string secretKey = loadOrCreateKey(), nonce = randomBytes(kNonceSize);
        if (secretKey.size() != kKeySize || nonce.size() != kNonceSize) return false;
        const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
        std::string text(secret.size(), '\0'), tag(kTagSize, '\0');
        int length = 0;
        const bool isDone =
            EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(std::string_view(secretKey)),
                               bytes(std::string_view(nonce))) == 1 &&
            EVP_EncryptUpdate(cipher.get(), bytes(text), &length, bytes(secret),
                              static_cast<int>(secret.size())) == 1 &&
            EVP_EncryptFinal_ex(cipher.get(), bytes(text) + length, &length) == 1 &&
            EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()) == 1;
        return isDone && Files::writeAtomically(name, Files::Folder::kDocuments, nonce + tag + text);
    }

    std::optional<std::string> load(std::string_view name) override {
        const auto file = Files::read(name, Files::Folder::kDocuments);
        if (!file || file->size() < kNonceSize + kTagSize) return std::nullopt;
        const std::string secretKey = loadOrCreateKey();
        const std::string_view nonce(file->data(), kNonceSize);
        std::string tag = file->substr(kNonceSize, kTagSize);
        const std::string_view text = std::string_view(*file).substr(kNonceSize + kTagSize);
        const Cipher cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
        std::string secret(text.size(), '\0');
        int length = 0;
        const bool isDone =
            secretKey.size() == kKeySize &&
            EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytes(std::string_view(secretKey)),
                               bytes(nonce)) == 1 &&
            EVP_DecryptUpdate(cipher.get(), bytes(secret), &length, bytes(text),
                              static_cast<int>(text.size())) == 1 &&
            EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1 &&
            EVP_DecryptFinal_ex(cipher.get(), bytes(secret) + length, &length) == 1;
        return isDone ? std::optional(std::move(secret)) : std::nullopt;
    }
};

}  // namespace

std::unique_ptr<SecretStore> SecretStore::inDocuments() { return std::make_unique<EncryptedFiles>(); }

}  // namespace old::v1
