// Prompts that wait until the player has done this or that. Each keeps what it must know of earlier events,
// over all starts of the program.
//
//     {"askForFriends", {.criteria = {{"acceptedRating", {.update = Interactions::flag,
//                                                         .condition = Interactions::isFlag(true)}}},
//                        .action = showFriends}}
#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/Json.h"

struct InteractionCriterion {
    // What is kept of an event, given what was kept before; left out: nothing.
    std::function<Json(const Json& kept, const Json& payload)> update{};
    std::function<bool(const Json& kept)> condition{};  // left out: holds always
};

struct Interaction {
    std::map<std::string, InteractionCriterion> criteria{};  // by the name of the event
    std::function<void()> action{};
};

// The usual criteria. What has never happened counts as 0, or as a flag that is down.
namespace Interactions {

Json incremental(const Json& kept, const Json& payload);  // counts
Json flag(const Json& kept, const Json& payload);         // up, unless the event says false
Json flagVersion(const Json& kept, const Json& payload);  // one for each build
Json value(const Json& kept, const Json& payload);        // what the event says

using Condition = std::function<bool(const Json& kept)>;
Condition equals(double target);
Condition greater(double target);  // or equal
Condition multiple(int target);
Condition isFlag(bool target);
Condition flagOnCurrentVersion(bool target);
Condition timeDiffInDays(double target);  // so long ago, or never

}  // namespace Interactions

namespace ZBInteractionManager {

using Entries = std::map<std::string, Interaction, std::less<>>;

void start(Entries interactions);
void stop();

// Tells of an event, such as "acceptedRating".
void notify(std::string_view event, const Json& payload = {});

// Runs the action if all criteria hold; answers whether they did.
bool perform(std::string_view id);

}  // namespace ZBInteractionManager
