// The player's experience. With enough experience, the player reaches the next level and gets a reward.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct ExperienceNotificationInfo {
    int initialLevel;
    int finalLevel;  // can be several levels above `initialLevel`
    // Progress within each of these two levels, in percent: 0 to below 100.
    double initialExperiencePercent;
    double finalExperiencePercent;
};
// Sent after every gain of experience.
inline const Notification<ExperienceNotificationInfo> kExperienceManagerNotication{
    "kExperienceManagerNotication"};

namespace ExperienceManager {

void start();
void stop();

int getCurrentLevel();
double getCurrentExpPercent();
double getTotalExpForCurrentLevel();  // experience needed from the start of this level to the next

// Also grants the rewards of all levels that the player reaches.
void increaseExp(int amount);

void reset();

}  // namespace ExperienceManager
