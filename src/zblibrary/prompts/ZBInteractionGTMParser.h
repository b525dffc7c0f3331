// Reads interactions for ZBInteractionManager from remote values, which can change without an update of the
// game. The interactions can only run actions that the game has registered.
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

    // Additional functions for criteria. They replace standard functions with the same name.
    std::map<std::string, Callback<Json(const Json& stored, const Json& payload)>> update{};
    std::map<std::string, Callback<Interactions::Condition(const Json& target)>> condition{};
};

namespace ZBInteractionGTMParser {

// `gtmMacros` contains a table for each interaction, by name. If the value isn't a table, for example `true`,
// the table is read from ZBTagsManager with the name as the key. Unknown functions and damaged fields are
// ignored.
ZBInteractionManager::Entries newInteractionsConfig(const Json& gtmMacros, const InteractionActions& actions);

}  // namespace ZBInteractionGTMParser
