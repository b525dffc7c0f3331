// The player's level, and how far he is within it.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct ExperienceNotificationInfo {
    int initialLevel;
    int finalLevel;  // one gain may raise the level more than once
    // Of what each of the two levels needs: 0 up to below 100.
    double initialExperiencePercent;
    double finalExperiencePercent;
};
// Told after every gain of experience.
inline const Notification<ExperienceNotificationInfo> kExperienceManagerNotication{
    "kExperienceManagerNotication"};

namespace ExperienceManager {

void start();
void stop();

int getCurrentLevel();
double getCurrentExpPercent();
double getTotalExpForCurrentLevel();  // what this level needs in all

// Pays the reward of every level that the player reaches.
void increaseExp(int amount);

void reset();

}  // namespace ExperienceManager
