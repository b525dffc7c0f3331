// The hero's health. When it reaches 0, the hero dies. `ReviveManager` revives the hero later.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct LifeNotificationInfo {
    int lifeAmount;
    int lifeMaxAmount;
    // Gained health; negative for damage, which can be more than the health that was left. 0 if the health
    // was only set, for example by `restoreFullLife`.
    int amount = 0;
    bool isCritical = false;
};
// Sent after every change of the hero's health, and by `dispatchUpdatedEvent`.
inline const Notification<LifeNotificationInfo> kLifeManagerNotication{"kLifeManagerNotication"};

namespace LifeManager {

void start();
void stop();

int getLife();
int getLifeMaxAmount();
bool isLifeMaxed();
bool isLifeLow();  // at most 20 % of the maximum

// The hero dies if no health is left.
void removeLife(int amount, bool isCritical = false);
void addLife(int amount);

// Makes sure that the health of a dead hero is 0. The revive screen calls this when it opens. To kill the
// hero, use `removeLife`, which also starts the time until the revival.
void setLifeToZero();

void restoreFullLife();

// Sends kLifeManagerNotication with the current values. Call this after the player has upgraded the maximum.
void dispatchUpdatedEvent();

}  // namespace LifeManager
