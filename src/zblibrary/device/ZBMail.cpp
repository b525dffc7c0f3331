#include "zblibrary/device/ZBMail.h"

#include <fmt/format.h>

#include "platform/Dialog.h"
#include "platform/Web.h"

bool ZBMail::compose(const Mail& mail) {
    return Dialog::openAddress(fmt::format("mailto:{}?subject={}&body={}", mail.to,
                                           escapeForAddress(mail.subject), escapeForAddress(mail.body)));
}
