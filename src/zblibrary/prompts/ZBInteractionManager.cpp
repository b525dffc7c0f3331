#include "zblibrary/prompts/ZBInteractionManager.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <utility>

#include "platform/Clock.h"
#include "platform/Errors.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/device/ZBBuildSettingsInfo.h"
#include "zblibrary/storage/StoredMap.h"

namespace {

constexpr auto kVersion = "version";  // JSON key for the build in which the interaction last ran

int currentBuild() { return ZBBuildSettingsInfo::read().versionCode; }

// `stored` is null if no value was saved for the event yet. All other values except false count as set.
bool isSet(const Json& stored) { return !stored.is_null() && stored != false; }

double numberIn(const Json& stored) { return stored.is_number() ? stored.get<double>() : 0; }

bool isFlagSet(const Json& flags, int build) { return fieldIn(flags, std::to_string(build)) == true; }

int latestBuildIn(const Json& flags) {
    int latest = 0;
    if (flags.is_object())
        for (const auto& [build, isSetForBuild] : flags.items())
            latest = std::max(latest, std::atoi(build.c_str()));
    return latest;
}

}  // namespace

namespace Interactions {

Json incremental(const Json& stored, const Json&) { return numberIn(stored) + 1; }
Json flag(const Json&, const Json& payload) { return payload != false; }
Json value(const Json&, const Json& payload) { return payload; }

Json flagVersion(const Json& stored, const Json& payload) {
    Json flags = stored.is_object() ? stored : Json::object();
    flags[std::to_string(currentBuild())] = payload != false;
    return flags;
}

Condition equals(const Json& target) {
    return [target](const Json& stored, const Json&) { return (isSet(stored) ? stored : Json(0)) == target; };
}
Condition greater(double target) {
    return [target](const Json& stored, const Json&) { return numberIn(stored) >= target; };
}
Condition multiple(double target) {
    return [target](const Json& stored, const Json&) { return std::fmod(numberIn(stored), target) == 0; };
}
Condition isFlag(bool target) {
    return [target](const Json& stored, const Json&) { return isSet(stored) == target; };
}
Condition isFlagVersion(bool target) {
    return [target](const Json& stored, const Json&) {
        return isFlagSet(stored, latestBuildIn(stored)) && isFlagSet(stored, currentBuild()) == target;
    };
}
Condition flagOnCurrentVersion(bool target) {
    return [target](const Json& stored, const Json&) { return isFlagSet(stored, currentBuild()) == target; };
}
Condition timeDiffInDays(double target) {
    constexpr double kDay = 24 * 60 * 60;
    return [target](const Json& stored, const Json&) {
        return !stored.is_number() || (Clock::wallTime() - numberIn(stored)) / kDay >= target;
    };
}
Condition versionUpdate(double target) {
    return [target](const Json&, const Json& usage) {
        return (usage.contains(kVersion) ? numberIn(usage.at(kVersion)) : target) < currentBuild();
    };
}

void updateVersion(Json& usage) { usage[kVersion] = currentBuild(); }
void clearEvent(Json& usage, const std::string& event) { usage.erase(event); }

}  // namespace Interactions

namespace ZBInteractionManager {

namespace {

struct State {
    Entries interactions;
    StoredMap usage{"ZBInteractionsUsageDataFileName.json"};  // results of `update`, by interaction and event
    std::map<std::string, Listeners<const Json&>, std::less<>> listeners{};
};

Service<State> state{"ZBInteractionManager"};

Json& usageOf(const std::string& id) {
    Json& usage = state->usage.values[id];
    if (!usage.is_object()) usage = Json::object();
    return usage;
}

// Merges the caller's values into the defaults. Objects are merged field by field, other values are replaced.
void mergeParams(Json& defaults, const Json& params) {
    if (!params.is_object()) return;
    if (!defaults.is_object()) defaults = Json::object();
    for (const auto& [name, value] : params.items())
        if (Json& existing = defaults[name]; existing.is_object() && value.is_object())
            mergeParams(existing, value);
        else
            existing = value;
}

const Entries::value_type* find(std::string_view id) {
    const auto found = state->interactions.find(id);
    if (found != state->interactions.end()) return &*found;
    Errors::warn("ZBInteractionManager :: WARNING :: no such interaction \"" + std::string(id) + "\".");
    return nullptr;
}

}  // namespace

void start(Entries interactions) { state.emplace(std::move(interactions)); }
void stop() { state.reset(); }

void addInteraction(std::string id, Interaction interaction) {
    state->interactions.insert_or_assign(std::move(id), std::move(interaction));
}

void notify(std::string_view event, const Json& payload) {
    // Iterate over a copy, because the callbacks may add interactions or restart the library.
    for (const auto& [id, interaction] : Entries(state->interactions)) {
        const auto criterion = interaction.criteria.find(std::string(event));
        if (criterion == interaction.criteria.end() || !criterion->second.update) continue;
        Json stored = criterion->second.update(usageOf(id)[criterion->first], payload);
        usageOf(id)[criterion->first] = std::move(stored);
        state->usage.save(Saving::kLater);
    }
    if (const auto found = state->listeners.find(event); found != state->listeners.end())
        found->second.emit(payload);
}

Subscription listen(std::string_view event, Callback<void(const Json&)> listener) {
    return state->listeners[std::string(event)].add(std::move(listener));
}

bool perform(std::string_view id, const Json& params) {
    const auto* const found = find(id);
    if (!found) return false;
    const auto [name, interaction] = *found;  // a copy, because the action may replace the interaction
    const Json usage = usageOf(name);
    const bool isDue = std::ranges::all_of(interaction.criteria, [&](const auto& criterion) {
        const auto& condition = criterion.second.condition;
        return !condition || condition(usage.value(criterion.first, Json()), usage);
    });
    if (!isDue || !interaction.action) return isDue;
    interaction.beforeAction(usageOf(name));
    Json merged = interaction.params;
    mergeParams(merged, params);
    interaction.action(merged);
    interaction.afterAction(usageOf(name));
    state->usage.save(Saving::kLater);
    return true;
}

void reset(std::string_view id) {
    const auto* const found = find(id);
    if (!found) return;
    const auto [name, interaction] = *found;  // a copy, because a criterion may replace the interaction
    for (const auto& [event, criterion] : interaction.criteria) criterion.reset(usageOf(name), event);
    state->usage.save(Saving::kLater);
}

}  // namespace ZBInteractionManager
