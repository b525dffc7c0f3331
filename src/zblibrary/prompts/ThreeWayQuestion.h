// A dialog that asks the player for a favour, such as a rating. The answers are "yes", "not now" and "no".
// "No" means that the player doesn't want to be asked again.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Json.h"

struct ThreeWayQuestion {
    std::string title;
    std::string message;
    std::string yes;
    std::string notNow;
    std::string no;               // empty: the dialog has no such button
    std::string analyticsAction;  // name of the analytics event that reports the answer
    Callback<bool()> onAccept;    // does what the player has agreed to; returns false if the device can't

    // Events for ZBInteractionManager, sent with `payload` after "yes" or "no". `acceptedEvent` is only sent
    // if `onAccept` returns true.
    const char* acceptedEvent;
    const char* refusedEvent;
    Json payload = true;

    void ask() const;
};

// Shown if the device can't send a mail or rate the game. Without a title and a message, nothing is shown.
struct UnavailableAlert {
    std::string title;
    std::string message;
    std::string button = "Close";

    void show() const;
};
