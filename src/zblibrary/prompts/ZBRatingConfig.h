// Texts of the rating dialog, conditions for asking the player, and the pages where the game is rated.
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
    std::string rateCancelButton;  // empty: the dialog has no such button

    std::string mailTo;    // address for feedback from players who don't like the game
    bool forKids = false;  // players who don't like the game are only thanked, not asked for a mail

    std::string storePage;     // web page for rating on desktops; empty: the game can't be rated there
    std::string amazonPage{};  // start of the URL in Amazon's store; `androidBundle` is added to it
    std::string appstoreID{};
    std::string nookAppEAN{};
    std::string androidBundle{};
    ZBStore store = ZBStore::kMicrosoft;  // set by ZBLibrary, which knows the store of this build

    // `ZBRating::logEvent` and `checkConditionsAndDisplay` ask the player if one of these conditions is met.
    // After a rating, a mail or a refusal, the next build counts from 0 again.
    std::optional<int> daysToPrompt;  // days since the first start, or since the player was last asked
    std::optional<int> usesToPrompt;  // the game was started or resumed exactly this many times
    // For each event, the counts or values at which the player is asked. For example, {"levelUp", {3, 10}}
    // asks after the third and the tenth call of `ZBRating::logEvent("levelUp")`.
    std::map<std::string, std::vector<Json>> customEvents;
};
