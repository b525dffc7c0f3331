#include "zblibrary/device/ZBMail.h"

#include <fmt/format.h>

#include <cctype>

#include "platform/Dialog.h"

namespace {

std::string escape(const std::string& text) {
    std::string escaped;
    for (const unsigned char byte : text) {
        const bool isPlain = byte < 0x80 && (std::isalnum(byte) || byte == '-' || byte == '.' || byte == '_');
        escaped += isPlain ? std::string(1, static_cast<char>(byte)) : fmt::format("%{:02X}", byte);
    }
    return escaped;
}

}  // namespace

bool ZBMail::compose(const Mail& mail) {
    return Dialog::openAddress(
        fmt::format("mailto:{}?subject={}&body={}", mail.to, escape(mail.subject), escape(mail.body)));
}
