// Asks players who have come to know the game how they like it: the content ones to rate it in the store, the
// others for a letter to its makers. Whoever has answered is left alone until the next build.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct ZBRatingConfig {
    std::string title;
    std::string message;
    std::string rateButton = "Let's do it!";
    std::string rateLaterButton = "Not now.";
    std::string rateCancelButton;  // may be left out

    std::string storePage;  // where the game is rated; empty when this build is in no store
    std::string mailTo;     // for those who don't like it

    // Any of these is reason to ask.
    std::optional<int> daysToPrompt;                       // since the first start
    std::optional<int> usesToPrompt;                       // exactly so many starts and returns
    std::map<std::string, std::vector<int>> customEvents;  // at these counts of an event
};

namespace ZBRating {

void start(ZBRatingConfig config);
void stop();

// Counts it, and asks the player if now is the time.
void logEvent(std::string_view name);

}  // namespace ZBRating
