// Asks players for their opinion after some days, uses or events. Players who like the game are asked to rate
// it in its store, the others to send feedback by mail. Players who have done so or refused aren't asked
// again until the next build.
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

// Counts the event. If `value` is set, saves it instead of the count. Then calls `checkConditionsAndDisplay`.
std::optional<std::string> logEvent(std::string_view name, std::optional<Json> value = {});
// If a condition of ZBRatingConfig is met, asks the player and returns the condition: the name of an event,
// "kEventDays" or "kEventUses".
std::optional<std::string> checkConditionsAndDisplay();

void rate();  // lets the player rate the game without asking first
bool didRate();
void cancelRate();  // the player isn't asked again in this build

// Deletes the player's answer and restarts the counts of days, uses and `customEvents`.
void reset();
void resetEvent(std::string_view name);
void resetDaysEvent();  // restarts the count of days for `daysToPrompt`

}  // namespace ZBRating
