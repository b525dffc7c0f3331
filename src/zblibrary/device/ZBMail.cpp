#include "zblibrary/device/ZBMail.h"

#include <fmt/format.h>

#include "platform/Dialog.h"
#include "platform/Web.h"
#include "zblibrary/core/DebugBuild.h"
#include "zblibrary/device/NativePlugin.h"

namespace ZBMail {

namespace {

MailPlugin* mailPlugin() { return NativePlugin<MailPlugin>::tryFind("mail"); }

std::string plainText(const std::string& html) {
    std::string text;
    for (size_t position = 0; position < html.size(); ++position) {
        if (html[position] != '<') {
            text += html[position];
            continue;
        }
        if (html.compare(position, 3, "<br") == 0) text += '\n';
        position = html.find('>', position);
        if (position == std::string::npos) break;
    }
    return text;
}

}  // namespace

bool canMail() {
    MailPlugin* const plugin = mailPlugin();
    return isDebugBuild || !plugin || plugin->canMail();
}

bool compose(const Mail& mail) {
    if (MailPlugin* const plugin = mailPlugin()) {
        const bool isPossible = canMail();
        if (isPossible) plugin->compose(mail);
        return isPossible;
    }
    const std::string body = mail.isBodyHtml ? plainText(mail.body) : mail.body;
    return Dialog::openUrl(
        fmt::format("mailto:{}?subject={}&body={}", mail.to, urlEncode(mail.subject), urlEncode(body)));
}

}  // namespace ZBMail
