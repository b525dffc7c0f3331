// "No" for ever, "not now" and "yes": the shape of the questions that ask a player for a favour.
#pragma once

#include <string>

#include "platform/Callback.h"
#include "platform/Json.h"

struct ThreeWayQuestion {
    std::string title;
    std::string message;
    std::string yes;
    std::string notNow;
    std::string no;               // empty: left out
    std::string analyticsAction;  // counts the answers under this name
    Callback<bool()> onAccept;    // answers whether it could be done

    // Told to whoever listens to the prompts, with the payload.
    const char* acceptedEvent;
    const char* refusedEvent;
    Json payload = true;

    void ask() const;
};

// In place of a question that would lead nowhere. One without words isn't shown: `.unavailable = {}`.
struct UnavailableAlert {
    std::string title;
    std::string message;
    std::string button = "Close";

    void show() const;
};
