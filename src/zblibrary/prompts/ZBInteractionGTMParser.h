// Reads interactions from remote values, which can change without an update of the game. An interaction is an
// action with conditions; see ZBInteractionManager.h. The game provides the code of the action in
// InteractionActions. Here, "askForFriends" only runs after the player has agreed to rate the game:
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

    // Additional functions for "update". They return the value to save after an event.
    std::map<std::string, Callback<Json(const Json& stored, const Json& payload)>> update{};
    // Additional functions for "condition". They return a function that checks the saved value.
    std::map<std::string, Callback<Interactions::Condition(const Json& target)>> condition{};
};

namespace ZBInteractionGTMParser {

// Creates an interaction for each member of `gtmMacros`. The key is the id of the interaction. The value
// describes the interaction, as in the example above. If the value is `true`, ZBTagsManager provides the
// description under the same key. An unknown function or a damaged field counts as missing.
ZBInteractionManager::Entries newInteractionsConfig(const Json& gtmMacros, const InteractionActions& actions);

}  // namespace ZBInteractionGTMParser
