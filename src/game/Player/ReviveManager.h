// Death is a rest: the hero comes back after a while, also while the game is closed. The higher his level,
// the longer it takes.
#pragma once

#include "zblibrary/core/ZBNotification.h"

struct ReviveNotificationInfo {
    enum class Phase {
        kDied,
        kUpdate,  // every second until the hero revives
        kRevived,
    };
    Phase phase;
    // Wall clock, whole seconds; only while the hero is dead.
    double deathTime = -1;
    double reviveTime = -1;
    double currentTime = -1;
};
inline const Notification<ReviveNotificationInfo> kReviveManagerNotication{"kReviveManagerNotication"};

namespace ReviveManager {

// Brings back a hero whose time has come while the game was closed.
void start();
void stop();

bool isHeroAlive();

void heroDied();
void heroRevived(bool restoreLife);

// Seconds at the player's level. A hero who gains one after his death rests no longer for it.
double getReviveDelay();
double timeToRevive();  // seconds; 0 when the hero is alive

}  // namespace ReviveManager
