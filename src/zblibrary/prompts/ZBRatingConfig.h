// What the game tells about its rating: the words of the question, when it comes, and where the game is
// rated.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/Json.h"
#include "zblibrary/device/ZBStore.h"

struct ZBRatingConfig {
    std::string title;
    std::string message;
    std::string rateButton = "Let's do it!";
    std::string rateLaterButton = "Not now.";
    std::string rateCancelButton;  // may be left out

    std::string mailTo;    // for letters from players who don't like the game
    bool forKids = false;  // children are thanked, not asked for a letter

    std::string storePage;     // where a desktop rates the game; empty when this build is in no store
    std::string amazonPage{};  // where Amazon's store shows a game, ready for its identifier
    std::string appstoreID{};  // the game's identifiers in the stores of phones
    std::string nookAppEAN{};
    std::string androidBundle{};
    ZBStore store = ZBStore::kMicrosoft;  // set by the library

    // Any of these is reason to ask.
    std::optional<int> daysToPrompt;                        // since the first start
    std::optional<int> usesToPrompt;                        // exactly so many starts and returns
    std::map<std::string, std::vector<Json>> customEvents;  // at these counts or values of an event
};
