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
// After every check, also when nothing has changed.
inline const Notification<EnergyNotificationInfo> kEnergyManagerNotification{"kEnergyManagerNotification"};

// Somebody has tried to act with too little energy.
inline const Notification<> kEnergyOfferNotification{"kEnergyOfferNotification"};

namespace EnergyManager {

void start();
void stop();

int getEnergy();

// Of lifting the fog from a cell, and of a hit in a dig site. It is kept for the player: learning costs
// nothing.
int costOfAction();
void setCostOfAction(int cost);
bool canAct();

// Asks for no balance: whoever acts tests first.
void useEnergy(int amount = 1);

// Above the maximum too. Shows with the next check.
void addEnergy(int amount = 1);

// Pays what has come back by now and announces the energy. Due after an upgrade.
void checkEnergy();

// The energy as it is, without a check.
EnergyNotificationInfo energyInfo();

// Seconds; 0 when it is full, infinite when it is more than full.
double timeToFullEnergy();

// Checks again and again while a screen shows the energy.
void startAutoUpdate();
void stopAutoUpdate();

}  // namespace EnergyManager
