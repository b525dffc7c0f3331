// Opens a draft in the device's mail program, where the player can edit and send it.
#pragma once

#include <string>
#include <vector>

struct Mail {
    std::string to;
    std::string subject;
    std::string body;
    bool isBodyHtml = false;
    std::vector<std::string> attachment{};  // paths of files
};

// Phones provide this plug-in under the name "mail"; see NativePlugin.h.
class MailPlugin {
public:
    virtual ~MailPlugin() = default;
    virtual bool canMail() = 0;
    virtual void compose(const Mail& mail) = 0;
};

namespace ZBMail {

bool canMail();

// Returns false if there is no mail program; debug builds on phones don't check this. On devices without a
// MailPlugin, the draft is opened by a "mailto:" link. It then has no attachments, and HTML is converted to
// plain text.
bool compose(const Mail& mail);

}  // namespace ZBMail
