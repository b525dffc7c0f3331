// Reads interactions for ZBInteractionManager from remote values, which can change without an update of the
// game. The interactions can only run actions that the game has registered. Here, the action "askForFriends"
// only runs after the player has agreed to rate the game:
//
//     {"criteria": {"acceptedRating": {"update": "flag", "condition": "flag", "target": true}},
//      "action": {"config": "askForFriends", "params": {"title": "Friends"}}}
#pragma once

#include <map>
#include <string>

#include "platform/Callback.h"
#include "zblibrary/prompts/ZBInteractionManager.h"

struct InteractionActions {
    std::map<std::string, Callback<void(const Json& params)>> action{};

    // Additional functions for "update" and "condition" in the criteria, by name; see InteractionCriterion.
    // They replace standard functions with the same name.
    std::map<std::string, Callback<Json(const Json& stored, const Json& payload)>> update{};
    std::map<std::string, Callback<Interactions::Condition(const Json& target)>> condition{};
};

namespace ZBInteractionGTMParser {

// Creates an interaction for each member of `gtmMacros`. The name of the member is the id of the interaction,
// and the value describes it, as in the example at the top of this file. If the value isn't an object, for
// example `true`, the description is read from ZBTagsManager under the same name. Damaged fields and
// names of unknown functions are ignored.
ZBInteractionManager::Entries newInteractionsConfig(const Json& gtmMacros, const InteractionActions& actions);

}  // namespace ZBInteractionGTMParser
