// What an achievement asks for, and how it is shown.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "zblibrary/style/Image.h"

// How the value of an event is held against the goal of a condition.
using AchievementTest = bool (*)(double value, double goal);
inline bool evalEqual(double value, double goal) { return value == goal; }
inline bool evalNotEqual(double value, double goal) { return value != goal; }
inline bool evalGreater(double value, double goal) { return value > goal; }
inline bool evalGreaterOrEqual(double value, double goal) { return value >= goal; }
inline bool evalLower(double value, double goal) { return value < goal; }
inline bool evalLowerOrEqual(double value, double goal) { return value <= goal; }

struct AchievementCondition {
    double value = 0;         // the goal
    bool cumulative = false;  // the values of all events together
    AchievementTest evalFunc = evalGreaterOrEqual;
    bool persists = false;  // goes on after a restart; else it must be met within one run
};
using AchievementConditions = std::map<std::string, AchievementCondition, std::less<>>;  // by event

struct AchievementDefinition {
    std::string id;  // of its progress; left out: its place in the list, from 1
    int level = 0;
    AchievementConditions conditions;                         // in any order
    std::vector<AchievementConditions> sequentialConditions;  // each after all those before it

    std::string achievementID;  // on the game network
    std::string facebookURL;    // on the social network

    struct Info {
        std::string titleLabel;
        std::string descriptionLabel;
        std::optional<ImageParams> image;
    };
    Info info;
};
