// The player's energy. It costs energy to reveal a cell of a continent map, and to hit a block or an enemy in
// a dig site. The energy refills over time, also while the game is closed.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct EnergyNotificationInfo {
    int energyAmount;  // may be above the maximum
    int energyMaxAmount;
    double timeToUpdate;  // seconds until the next unit
    double recoverTime;   // seconds per unit
    bool isMaxed;
};
// Sent after every check or use of energy, also if nothing has changed.
inline const Notification<EnergyNotificationInfo> kEnergyManagerNotification{"kEnergyManagerNotification"};

// Sent when the player tries to act without enough energy.
inline const Notification<> kEnergyOfferNotification{"kEnergyOfferNotification"};

namespace EnergyManager {

void start();
void stop();

int getEnergy();

// The energy that it costs to reveal a cell, or to hit a block or an enemy. It is a setting: 0 during the
// first lessons of the tutorial, then 1.
int costOfAction();
void setCostOfAction(int cost);
bool canAct();

// Doesn't check whether the player has enough energy. Call `canAct` before.
void useEnergy(int amount = 1);
void setEnergyUseEnabled(bool isEnabled);

// The energy may rise above the maximum. Doesn't send kEnergyManagerNotification, so the displays show the
// new energy only after the next check or use of energy.
void addEnergy(int amount = 1);

// Adds the energy that has refilled since the last check, and sends kEnergyManagerNotification. Also call
// this after the player has bought an energy upgrade, so that the displays show the new maximum.
void checkEnergy();

// Returns the current values, without adding the energy that has refilled since the last check.
EnergyNotificationInfo energyInfo();

// Estimates the seconds until the energy has refilled to the maximum. Returns 0 at the maximum, and infinity
// above it.
double timeToFullEnergy();

// Calls `checkEnergy` periodically. For screens that show the energy.
void startAutoUpdate(double period = 500);  // ms
void stopAutoUpdate();

}  // namespace EnergyManager
