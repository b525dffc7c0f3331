// The player's level and experience.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct ExperienceNotificationInfo {
    int initialLevel;
    int finalLevel;  // can be several levels above `initialLevel`
    // Progress within these two levels, in percent (0 to below 100).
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
double getTotalExpForCurrentLevel();  // from the start of the level to its end

// Also grants the rewards of all levels that the player reaches.
void increaseExp(int amount);

void reset();

}  // namespace ExperienceManager
