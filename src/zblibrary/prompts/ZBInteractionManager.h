// An interaction is an action, usually a prompt, that `perform` only runs if earlier events allow it. For
// example, it asks players to invite friends only if they have rated the game. The events are saved, so they
// also count after a restart of the game.
//
//     {"askForFriends", {.criteria = {{"acceptedRating", {.update = Interactions::flag,
//                                                         .condition = Interactions::isFlag(true)}}},
//                        .action = [](const Json&) { showFriends(); }}}
//
// The prompts in this folder post events such as "acceptedRating" and "cancelFeedback".
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/Callback.h"
#include "platform/Json.h"
#include "platform/Listeners.h"

// A condition that depends on an event. The name of the event is the key in `Interaction::criteria`.
struct InteractionCriterion {
    // Called when the event happens. Returns the value to save, such as a count. Default: nothing is saved.
    Callback<Json(const Json& stored, const Json& payload)> update{};

    // Returns whether the criterion is met. `stored` is the saved value of the event, and `usage` contains
    // the saved values of all events of the interaction. Default: always met.
    Callback<bool(const Json& stored, const Json& usage)> condition{};

    // Called by `ZBInteractionManager::reset` to change the saved values. To delete the value of the event,
    // use `Interactions::clearEvent`. Default: no change.
    Callback<void(Json& usage, const std::string& event)> reset{};
};

struct Interaction {
    std::map<std::string, InteractionCriterion> criteria{};  // by name of the event
    Callback<void(const Json& params)> action{};
    Json params = Json::object();  // default parameters of the action; `perform` may replace them
    Callback<void(Json& usage)> beforeAction{};
    Callback<void(Json& usage)> afterAction{};
};

// Standard functions for InteractionCriterion. An event that has never happened counts as 0 or false.
namespace Interactions {

Json incremental(const Json& stored, const Json& payload);  // counts how often the event happens
Json flag(const Json& stored, const Json& payload);  // sets the flag, or clears it if the payload is false
Json flagVersion(const Json& stored, const Json& payload);  // like `flag`, but with a flag for each build
Json value(const Json& stored, const Json& payload);        // saves the payload

using Condition = Callback<bool(const Json& stored, const Json& usage)>;
Condition equals(const Json& target);
Condition greater(double target);   // met if the saved number is greater than or equal to `target`
Condition multiple(double target);  // met if the saved number is 0 or a multiple of `target`
// `target`: whether the flag must be set. Any saved value except false counts as a set flag.
Condition isFlag(bool target);

// For the flags of `flagVersion`. Met if the newest flag is set and belongs to the current build. If `target`
// is false, the newest flag must be set and belong to an earlier build.
Condition isFlagVersion(bool target);
// For the flags of `flagVersion`. `target`: whether the flag of the current build must be set.
Condition flagOnCurrentVersion(bool target);
// Met if the last event was at least `target` days ago, or if there was none. Use `value` as the `update`,
// and a wall time as the payload of the event.
Condition timeDiffInDays(double target);

// Met if the game was updated since the action last ran. Before the first run, met if the current build is
// newer than build `target`. The interaction needs `updateVersion` as its `afterAction`.
Condition versionUpdate(double target);
void updateVersion(Json& usage);

void clearEvent(Json& usage, const std::string& event);  // as if the event had never happened

}  // namespace Interactions

namespace ZBInteractionManager {

using Entries = std::map<std::string, Interaction, std::less<>>;

void start(Entries interactions);
void stop();

void addInteraction(std::string id, Interaction interaction);  // replaces an interaction with the same id

// Posts an event. Calls the `update` functions of all criteria for the event, and the event's listeners.
void notify(std::string_view event, const Json& payload = {});
Subscription listen(std::string_view event, Callback<void(const Json& payload)> listener);

// Runs the action of an interaction if all its criteria are met, and returns whether they are met. `params`
// are merged into the default parameters of the action.
bool perform(std::string_view id, const Json& params = Json::object());

void reset(std::string_view id);

}  // namespace ZBInteractionManager
