// A letter that the player may finish and send with the device's own mail program.
#pragma once

#include <string>
#include <vector>

struct Mail {
    std::string to;
    std::string subject;
    std::string body;
    bool isBodyHtml = false;
    std::vector<std::string> attachment{};  // files
};

// Provided by a phone as "mail"; see NativePlugin.h.
class MailPlugin {
public:
    virtual ~MailPlugin() = default;
    virtual bool canMail() = 0;
    virtual void compose(const Mail& mail) = 0;
};

namespace ZBMail {

bool canMail();

// False when there is no such program. Where only a link can open it, the letter goes without its attachments
// and as plain text.
bool compose(const Mail& mail);

}  // namespace ZBMail
