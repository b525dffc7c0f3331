// The achievements of a game, which are passed to ZBAchievementsManager.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "zblibrary/style/Image.h"

// Returns true if a condition is met. `value` is the value of the latest event. If the condition is
// `cumulative`, it is the sum of the values of all events.
using AchievementTest = bool (*)(double value, double goal);
inline bool evalEqual(double value, double goal) { return value == goal; }
inline bool evalNotEqual(double value, double goal) { return value != goal; }
inline bool evalGreater(double value, double goal) { return value > goal; }
inline bool evalGreaterOrEqual(double value, double goal) { return value >= goal; }
inline bool evalLower(double value, double goal) { return value < goal; }
inline bool evalLowerOrEqual(double value, double goal) { return value <= goal; }

struct AchievementCondition {
    double value = 0;         // the goal
    bool cumulative = false;  // true: compares the goal with the sum of the values of all events
    AchievementTest evalFunc = evalGreaterOrEqual;
    // If false, the progress is reset by `ZBAchievementsManager::clean`, and when a manager is created. In
    // `sequentialConditions`, it is also reset when an earlier step isn't met any more.
    bool persists = false;
};
using AchievementConditions = std::map<std::string, AchievementCondition, std::less<>>;  // key: event name

struct AchievementDefinition {
    std::string id;  // key of the saved progress; default: position in the list, from 1
    int level = 0;
    AchievementConditions conditions;  // can be met in any order
    // Steps that must be met one after the other. But one event can complete several steps.
    std::vector<AchievementConditions> sequentialConditions;

    std::string achievementID;  // id for ZBGameNetwork::unlockAchievement
    std::string facebookURL;    // URL that identifies the achievement on Facebook

    struct Info {
        std::string titleLabel;
        std::string descriptionLabel;
        std::optional<ImageParams> image;
    };
    Info info;
};
