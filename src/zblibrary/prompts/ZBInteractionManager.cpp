#include "zblibrary/prompts/ZBInteractionManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"
#include "zblibrary/stores/StoredMap.h"

namespace {

std::string currentVersion() { return std::to_string(ZBBuildSettingsInfo::read().versionCode); }

double numberIn(const Json& kept) { return kept.is_number() ? kept.get<double>() : 0; }

}  // namespace

namespace Interactions {

Json incremental(const Json& kept, const Json&) { return numberIn(kept) + 1; }
Json flag(const Json&, const Json& payload) { return payload != false; }
Json value(const Json&, const Json& payload) { return payload; }

Json flagVersion(const Json& kept, const Json& payload) {
    Json flags = kept.is_object() ? kept : Json::object();
    flags[currentVersion()] = payload != false;
    return flags;
}

Condition equals(double target) {
    return [target](const Json& kept) { return numberIn(kept) == target; };
}
Condition greater(double target) {
    return [target](const Json& kept) { return numberIn(kept) >= target; };
}
Condition multiple(int target) {
    return [target](const Json& kept) { return std::fmod(numberIn(kept), target) == 0; };
}
Condition isFlag(bool target) {
    return [target](const Json& kept) { return (kept == true) == target; };
}
Condition flagOnCurrentVersion(bool target) {
    return [target](const Json& kept) {
        const bool isUp = kept.is_object() && kept.value(currentVersion(), Json()) == true;
        return isUp == target;
    };
}
Condition timeDiffInDays(double target) {
    constexpr double kDay = 24 * 60 * 60;
    return [target](const Json& kept) {
        return !kept.is_number() || (Clock::wallTime() - numberIn(kept)) / kDay >= target;
    };
}

}  // namespace Interactions

namespace ZBInteractionManager {

namespace {

struct State {
    Entries interactions;
    StoredMap usage{"ZBInteractionsUsageDataFileName.json"};  // by interaction, then by event
};

Service<State> state{"ZBInteractionManager"};

Json& usageOf(const std::string& id) {
    Json& usage = state->usage.values[id];
    if (!usage.is_object()) usage = Json::object();
    return usage;
}

}  // namespace

void start(Entries interactions) { state.emplace(std::move(interactions)); }
void stop() { state.reset(); }

void notify(std::string_view event, const Json& payload) {
    for (const auto& [id, interaction] : state->interactions) {
        const auto criterion = interaction.criteria.find(std::string(event));
        if (criterion == interaction.criteria.end() || !criterion->second.update) continue;
        Json& kept = usageOf(id)[criterion->first];
        kept = criterion->second.update(kept, payload);
        state->usage.save(Saving::kLater);
    }
}

bool perform(std::string_view id) {
    const auto found = state->interactions.find(id);
    if (found == state->interactions.end()) {
        Errors::warn("ZBInteractionManager :: WARNING :: no such interaction \"" + std::string(id) + "\".");
        return false;
    }
    const auto& [name, interaction] = *found;
    const Json& usage = usageOf(name);
    const bool isDue =
        std::all_of(interaction.criteria.begin(), interaction.criteria.end(), [&](const auto& criterion) {
            const auto& condition = criterion.second.condition;
            return !condition || condition(usage.value(criterion.first, Json()));
        });
    if (isDue && interaction.action) interaction.action();
    return isDue;
}

}  // namespace ZBInteractionManager
