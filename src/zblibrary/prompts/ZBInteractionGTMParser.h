// Interactions that the maker changes from afar. They name their criteria, and an action that the game has
// registered; nothing else can be run.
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

    // Go before the usual ones of the same name.
    std::map<std::string, Callback<Json(const Json& stored, const Json& payload)>> update{};
    std::map<std::string, Callback<Interactions::Condition(const Json& target)>> condition{};
};

namespace ZBInteractionGTMParser {

// By the name of the interaction: its table, or anything else when it is a remote value of that name. What is
// unknown or damaged is left out.
ZBInteractionManager::Entries newInteractionsConfig(const Json& gtmMacros, const InteractionActions& actions);

}  // namespace ZBInteractionGTMParser
