// A letter that the player may finish and send with the device's own mail program.
#pragma once

#include <string>

struct Mail {
    std::string to;
    std::string subject;
    std::string body;
};

namespace ZBMail {

// False when there is no such program.
bool compose(const Mail& mail);

}  // namespace ZBMail
