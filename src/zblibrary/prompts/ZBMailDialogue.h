// Asks the player for a letter to the makers.
#pragma once

#include <string>

#include "zblibrary/device/ZBMail.h"
#include "zblibrary/prompts/ThreeWayQuestion.h"

struct ZBMailDialogue {
    std::string title;
    std::string message;
    std::string mailButton = "Let's do it!";
    std::string mailLaterButton = "Not now.";
    std::string mailCancelButton{};  // may be left out
    Mail mail;
    UnavailableAlert unavailable{"Mail Alert", "Mail is unavailable at the moment."};

    bool show() const;  // false when there is no mail program; then an alert says so instead
};
