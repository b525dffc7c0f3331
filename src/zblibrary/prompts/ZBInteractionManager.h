// Prompts that wait until the player has done this or that. Each keeps what it must know of earlier events,
// over all starts of the program.
//
//     {"askForFriends", {.criteria = {{"acceptedRating", {.update = Interactions::flag,
//                                                         .condition = Interactions::isFlag(true)}}},
//                        .action = [](const Json&) { showFriends(); }}}
//
// The events are those that the prompts themselves tell of: "acceptedRating", "cancelFeedback"...
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"

struct InteractionCriterion {
    // What is kept of an event, given what was kept before; left out: nothing.
    Callback<Json(const Json& stored, const Json& payload)> update{};

    // Left out: holds always. `usage` is what the interaction keeps of all its events.
    Callback<bool(const Json& stored, const Json& usage)> condition{};

    // Changes what is kept when the interaction is reset, as `Interactions::forget` does; left out: nothing.
    Callback<void(Json& usage, const std::string& event)> reset{};
};

struct Interaction {
    std::map<std::string, InteractionCriterion> criteria{};  // by the name of the event
    Callback<void(const Json& params)> action{};
    Json params = Json::object();  // of the action, where whoever performs it gives none
    Callback<void(Json& usage)> beforeAction{};
    Callback<void(Json& usage)> afterAction{};
};

// The usual criteria. What has never happened counts as 0, or as a flag that is down.
namespace Interactions {

Json incremental(const Json& stored, const Json& payload);  // counts
Json flag(const Json& stored, const Json& payload);         // up, unless the event says false
Json flagVersion(const Json& stored, const Json& payload);  // one for each build
Json value(const Json& stored, const Json& payload);        // what the event says

using Condition = Callback<bool(const Json& stored, const Json& usage)>;
Condition equals(const Json& target);
Condition greater(double target);      // or equal
Condition multiple(double target);     // never of 0
Condition isFlag(bool target);         // any value but false is one that is up
Condition isFlagVersion(bool target);  // up in the latest build that has one, and so in this one
Condition flagOnCurrentVersion(bool target);
Condition timeDiffInDays(double target);  // so long ago, or never

// Whether the action has last run in an earlier build; `target` counts as that build until it has run. Needs
// `updateVersion` as what comes after the action.
Condition versionUpdate(double target);
void updateVersion(Json& usage);

void clearEvent(Json& usage, const std::string& event);  // as if it had never happened

}  // namespace Interactions

namespace ZBInteractionManager {

using Entries = std::map<std::string, Interaction, std::less<>>;

void start(Entries interactions);
void stop();

void addInteraction(std::string id, Interaction interaction);  // in place of one with the same name

// Tells of an event, such as "acceptedRating".
void notify(std::string_view event, const Json& payload = {});
Subscription listen(std::string_view event, Callback<void(const Json& payload)> listener);

// Runs the action if all criteria hold; answers whether they did.
bool perform(std::string_view id, const Json& params = Json::object());

void reset(std::string_view id);

}  // namespace ZBInteractionManager
