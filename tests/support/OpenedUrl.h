// Reads from the log which URL the game has opened in the browser.
#pragma once

#include <string>

#include "platform/Journal.h"

// Returns the first URL that was opened since the log was last read, or an empty string. Call
// Journal::startRecording first.
inline std::string takeOpenedUrl() {
    constexpr std::string_view kPrefix = "address ";
    for (const std::string& note : Journal::takeNotes())
        if (const auto at = note.find(kPrefix); at != std::string::npos)
            return note.substr(at + kPrefix.size());
    return "";
}
