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

// With a MailPlugin, returns false if there is no mail program; debug builds don't check this. Without a
// MailPlugin, opens the draft with a "mailto:" link. The draft then has no attachments, HTML is converted to
// plain text, and a missing mail program isn't always detected.
bool compose(const Mail& mail);

}  // namespace ZBMail
