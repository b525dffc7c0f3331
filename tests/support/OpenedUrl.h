// What the program has opened in the browser, as far as a test without a display can tell.
#pragma once

#include <string>

#include "platform/Journal.h"

// The first address since the journal was last read; empty when there was none. Needs Journal::keep().
inline std::string takeOpenedUrl() {
    constexpr std::string_view kPrefix = "address ";
    for (const std::string& note : Journal::takeNotes())
        if (const auto at = note.find(kPrefix); at != std::string::npos)
            return note.substr(at + kPrefix.size());
    return "";
}
