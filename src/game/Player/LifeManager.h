// The hero's health.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct LifeNotificationInfo {
    int lifeAmount;
    int lifeMaxAmount;
    int amount = 0;  // by which it changed: a strike tells its full force, also when less was left
    bool isCritical = false;
};
// Told after every change of the hero's health.
inline const Notification<LifeNotificationInfo> kLifeManagerNotication{"kLifeManagerNotication"};

namespace LifeManager {

void start();
void stop();

int getLife();
int getLifeMaxAmount();
bool isLifeMaxed();
bool isLifeLow();  // time for a potion

// The hero dies when nothing is left.
void removeLife(int amount, bool isCritical = false);
void addLife(int amount);

// For a hero who is dead already.
void setLifeToZero();

void restoreFullLife();

// Announces the health as it is; due after an upgrade.
void dispatchUpdatedEvent();

}  // namespace LifeManager
