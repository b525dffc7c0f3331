// The player's energy: every revealed cell and every dig costs some, and it comes back with time, also while
// the game is closed.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct EnergyNotificationInfo {
    int energyAmount;  // may lie above the maximum
    int energyMaxAmount;
    double timeToUpdate;  // seconds to the next unit
    double recoverTime;   // seconds from one unit to the next
    bool isMaxed;
};
// Told after every check of the energy, also when nothing has changed.
inline const Notification<EnergyNotificationInfo> kEnergyManagerNotification{"kEnergyManagerNotification"};

// Somebody has tried to act with too little energy.
inline const Notification<> kEnergyOfferNotification{"kEnergyOfferNotification"};

namespace EnergyManager {

void start();
void stop();

int getEnergy();

// The energy that it costs to lift the fog from a cell, or to hit a block. A setting: 0 during the lessons, 1
// after them.
int costOfAction();
void setCostOfAction(int cost);
bool canAct();

// Takes energy even from a player without any: whoever acts asks canAct first.
void useEnergy(int amount = 1);
void setEnergyUseEnabled(bool isEnabled);  // while it is off, acting costs nothing

// The energy may rise above its maximum. Displays follow with the next check.
void addEnergy(int amount = 1);

// Pays what has come back by now and announces the energy. Due after an upgrade.
void checkEnergy();

// The energy as it is, without a check.
EnergyNotificationInfo energyInfo();

// Seconds until the energy is full: 0 when it is, infinite when there is more.
double timeToFullEnergy();

// Checks again and again while a screen shows the energy.
void startAutoUpdate(double period = 500);  // ms
void stopAutoUpdate();

}  // namespace EnergyManager
