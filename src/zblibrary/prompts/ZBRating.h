// Asks players who have come to know the game how they like it: the content ones to rate it in the store, the
// others for a letter to its makers. Whoever has answered is left alone until the next build.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "platform/Json.h"
#include "zblibrary/prompts/ZBRatingConfig.h"

namespace ZBRating {

void start(ZBRatingConfig config);
void stop();

const ZBRatingConfig& config();

// Counts the event, or keeps the value in place of a count; then asks the player if now is the time. Answers
// what has spoken for it: the event, "kEventDays" or "kEventUses".
std::optional<std::string> logEvent(std::string_view name, std::optional<Json> value = {});
std::optional<std::string> checkConditionsAndDisplay();

void rate();  // at once, without a question
bool didRate();
void cancelRate();  // the player is not asked again in this build

void reset();  // as if the player had never answered
void resetEvent(std::string_view name);
void resetDaysEvent();  // counts them from now on

}  // namespace ZBRating
