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

// Native plug-in "mail"; see NativePlugin.h.
class MailPlugin {
public:
    virtual ~MailPlugin() = default;
    virtual bool canMail() = 0;
    virtual void compose(const Mail& mail) = 0;
};

namespace ZBMail {

bool canMail();

// Returns false if there is no mail program; debug builds with a MailPlugin don't check this. Without a
// MailPlugin, opens the draft with a "mailto:" link. The draft then has no attachments, HTML is converted to
// plain text, and a missing mail program isn't always detected.
bool compose(const Mail& mail);

}  // namespace ZBMail
