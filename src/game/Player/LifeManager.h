// The hero's health.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct LifeNotificationInfo {
    int lifeAmount;
    int lifeMaxAmount;
    int amount = 0;  // gained health; damage is negative and can be more than the health that was left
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

// Sets the health of a dead hero to 0. Doesn't kill a living hero: use `removeLife` for that.
void setLifeToZero();

void restoreFullLife();

// Sends kLifeManagerNotication with the current values. Call this after the player has upgraded the maximum.
void dispatchUpdatedEvent();

}  // namespace LifeManager
