#include "zblibrary/prompts/ZBInteractionGTMParser.h"

#include "platform/Errors.h"
#include "zblibrary/storage/ZBTagsManager.h"

namespace {

using namespace Interactions;

// Returns an empty function if `name` isn't a string or is in neither table.
template <class Function>
Function findFunction(const Json& name, const std::map<std::string, Function>& custom,
                      const std::map<std::string, Function>& standard) {
    if (!name.is_string()) return {};
    for (const auto* table : {&custom, &standard})
        if (const auto found = table->find(name.get<std::string>()); found != table->end())
            return found->second;
    return {};
}

template <Condition (*condition)(double)>
Condition withNumber(const Json& target) {
    return condition(target.is_number() ? target.get<double>() : 0);
}
template <Condition (*condition)(bool)>
Condition withFlag(const Json& target) {
    return condition(target == true);
}

InteractionCriterion criterionFrom(const Json& table, const InteractionActions& actions) {
    const decltype(actions.update) updates{
        {"incremental", incremental}, {"flag", flag}, {"flagVersion", flagVersion}, {"value", value}};
    const decltype(actions.condition) conditions{{"equals", equals},
                                                 {"greater", withNumber<greater>},
                                                 {"multiple", withNumber<multiple>},
                                                 {"flag", withFlag<isFlag>},
                                                 {"flagVersion", withFlag<isFlagVersion>},
                                                 {"flagOnCurrentVersion", withFlag<flagOnCurrentVersion>},
                                                 {"timeDiffInDays", withNumber<timeDiffInDays>},
                                                 {"versionUpdate", withNumber<versionUpdate>}};
    const auto condition = findFunction(fieldIn(table, "condition"), actions.condition, conditions);
    return {.update = findFunction(fieldIn(table, "update"), actions.update, updates),
            .condition = condition ? condition(fieldIn(table, "target")) : nullptr,
            .reset = fieldIn(table, "reset").is_string() ? clearEvent : nullptr};
}

Interaction interactionFrom(const Json& table, const InteractionActions& actions) {
    Interaction interaction;
    if (const Json& criteria = fieldIn(table, "criteria"); criteria.is_object())
        for (const auto& [event, criterion] : criteria.items())
            interaction.criteria.emplace(event, criterionFrom(criterion, actions));
    const Json& action = fieldIn(table, "action");
    interaction.action = findFunction(fieldIn(action, "config"), actions.action, {});
    if (const Json& params = fieldIn(action, "params"); params.is_object()) interaction.params = params;
    if (fieldIn(table, "afterAction") == "updateVersion") interaction.afterAction = updateVersion;
    return interaction;
}

}  // namespace

ZBInteractionManager::Entries ZBInteractionGTMParser::newInteractionsConfig(
    const Json& gtmMacros, const InteractionActions& actions) {
    ZBInteractionManager::Entries entries;
    for (const auto& [name, table] : gtmMacros.items())
        Errors::protect([&] {
            entries.emplace(
                name, interactionFrom(table.is_object() ? table : ZBTagsManager::getTable(name), actions));
        });
    return entries;
}
