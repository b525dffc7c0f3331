// Asks the player to send feedback by mail.
#pragma once

#include <string>

#include "zblibrary/device/ZBMail.h"
#include "zblibrary/prompts/ThreeWayQuestion.h"

struct ZBMailDialogue {
    std::string title;
    std::string message;
    std::string mailButton = "Let's do it!";
    std::string mailLaterButton = "Not now.";
    std::string mailCancelButton{};  // empty: the dialog has no such button
    Mail mail;
    UnavailableAlert unavailable{"Mail Alert", "Mail is unavailable at the moment."};

    bool show() const;  // returns false and shows `unavailable` if `ZBMail::canMail` returns false
};
